// The first step to the glow: what is brighter than the threshold, at an eighth of the size. Of its texels, as of a
// chessboard's squares, the one half comes from this picture and the other from the one before.
uniform float u_threshold, kept;  // kept: 0 or 1, which half stays; 2: none
uniform vec2 texel_size;

vec4 shade() {
    if (mod(floor(gl_FragCoord.x) + floor(gl_FragCoord.y), 2.0) == kept) discard;
    vec3 c = vec3(0);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) {
            vec3 t = texel(uv + (vec2(x, y) * 2.0 - 3.0) * texel_size, 0.0).rgb;
            float over = smoothstep(u_threshold, 1.1, max(max(t.r, t.g), t.b));
            c += t * over * over;
        }
    return vec4(c / 16.0, 1.0);
}

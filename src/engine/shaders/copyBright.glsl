// A step on the way to the glow: what is brighter than the threshold, at a quarter of the size.
uniform float u_threshold;
uniform vec2 texel_size;

vec4 shade() {
    vec3 c = vec3(0);
    for (int i = 0; i < 4; ++i) {
        vec3 t = texel(uv + (vec2(i & 1, i >> 1) * 2.0 - 1.0) * texel_size).rgb;
        float over = smoothstep(u_threshold, 1.1, max(max(t.r, t.g), t.b));
        c += t * over * over;
    }
    return vec4(c * 0.25, 1.0);
}

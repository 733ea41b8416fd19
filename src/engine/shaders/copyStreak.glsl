// The last step to the glow: strong lights draw a faint streak to both sides.
uniform vec2 streak;  // length as a share of the picture, strength

vec4 shade() {
    vec3 c = texel(uv).rgb, side = vec3(0);
    for (int i = 1; i <= 6; ++i) {
        vec2 off = vec2(streak.x * float(i * i) / 72.0, 0.0);
        side += (texel(uv + off).rgb + texel(uv - off).rgb) * (7.0 - float(i)) / 42.0;
    }
    return vec4(c + side * streak.y, 1.0);
}

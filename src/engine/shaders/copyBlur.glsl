// The second step to the glow: it spreads, and strong lights draw a faint streak to both sides.
uniform vec2 way, streak;  // reach; of the streak: length as a share of the picture, strength

vec4 shade() {
    const float place[7] = float[](-5.368, -3.416, -1.464, 0.0, 1.464, 3.416, 5.368);
    const float share[7] = float[](0.0608, 0.1434, 0.2308, 0.1301, 0.2308, 0.1434, 0.0608);
    vec3 c = vec3(0);
    for (int y = 0; y < 7; ++y)
        for (int x = 0; x < 7; ++x) c += texel(uv + vec2(place[x], place[y]) * way).rgb * share[x] * share[y];
    for (int i = 1; i <= 6; ++i) {
        vec2 off = vec2(streak.x * float(i * i) / 72.0, 0.0);
        c += (texel(uv + off).rgb + texel(uv - off).rgb) * (7.0 - float(i)) / 42.0 * streak.y;
    }
    return vec4(c, 1.0);
}

// The most opaque texel of a block of 16 x 16.
uniform vec2 texel_size;

vec4 shade() {
    float ink = 0.0;
    for (int y = 0; y < 8; ++y)
        for (int x = 0; x < 8; ++x) ink = max(ink, texel(uv + (vec2(x, y) * 2.0 - 7.0) * texel_size).a);
    return vec4(1.0, 1.0, 1.0, ink);
}

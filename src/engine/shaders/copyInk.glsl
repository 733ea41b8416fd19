// The most opaque texel of a block of 8 x 8. Drawn once more, with half the steps, it reaches one block further.
uniform vec2 texel_size;

vec4 shade() {
    float ink = 0.0;
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) ink = max(ink, texel(uv + (vec2(x, y) * 2.0 - 3.0) * texel_size).a);
    return vec4(ink);
}

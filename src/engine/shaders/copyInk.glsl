// The most opaque texels of a block: a channel for each layer.
uniform vec2 texel_size;

vec4 shade() {
    vec3 ink = vec3(0);
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 4; ++x) ink = max(ink, texel(uv + (vec2(x, y) * 2.0 - 3.0) * texel_size).rgb);
    return vec4(ink, 1.0);
}

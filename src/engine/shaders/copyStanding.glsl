// How much of a place is covered. It is as long as the shadows' rays go in one stride: thin things would cast the teeth
// of a comb.
uniform vec2 way;  // of a shadow, for each pixel of height, as a share of the picture

vec4 shade() {
    vec2 aside = 0.75 * normalize(vec2(-way.y * 9.0, way.x * 16.0)) / vec2(textureSize(picture, 0).xy);
    return vec4(1.0, 1.0, 1.0, min(0.4 * (texel(uv - 1.5 * way + aside).a + texel(uv - 0.5 * way - aside).a +
                                          texel(uv + 0.5 * way + aside).a + texel(uv + 1.5 * way - aside).a), 1.0));
}

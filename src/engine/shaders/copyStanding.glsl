// How much of a block of 3 x 3 texels is covered.
vec4 shade() {
    vec2 off = 0.75 / vec2(textureSize(picture, 0).xy), other = vec2(off.x, -off.y);
    return vec4(1.0, 1.0, 1.0, (texel(uv + off).a + texel(uv - off).a + texel(uv + other).a + texel(uv - other).a) / 4.0);
}

// How much of a block of 2 x 2 texels is covered.
vec4 shade() { return vec4(1.0, 1.0, 1.0, texel(uv).a); }

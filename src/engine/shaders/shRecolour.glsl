// The default look, too: without a flash nothing is added.
vec4 shade() { return painted(texel(uv)); }

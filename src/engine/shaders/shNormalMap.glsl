// Bumps of the ground, as lamps find them.
vec4 shade() {
    vec4 t = texel(uv);
    return vec4(turned_slope(t.rg) * 0.5 + 0.498, t.b, t.a * tint.a);
}

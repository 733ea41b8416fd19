// What painted storeys show at night: their white panes shine like lamps. All else is black and hides what lies
// behind it.
vec4 shade() {
    vec4 t = texel(uv);
    float lit = smoothstep(0.95, 0.99, max(max(t.r, t.g), t.b));
    return vec4(vec3(1.0, 0.74, 0.36) * lit, t.a * tint.a);
}

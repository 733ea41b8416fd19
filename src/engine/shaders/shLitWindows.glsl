// What painted storeys show at night: their white panes shine like lamps, red lamps in their own colour. Of roofs only
// the red ones do. All else is black and hides what lies behind it.
uniform float roof;
vec4 shade() {
    vec4 t = texel(uv);
    float lit = smoothstep(0.95, 0.99, max(max(t.r, t.g), t.b)), red = step(t.g, 0.3) * step(t.b, 0.3);
    return vec4(mix(vec3(1.0, 0.74, 0.36) * (1.0 - roof), vec3(1.0, 0.16, 0.08), red) * lit, t.a * tint.a);
}

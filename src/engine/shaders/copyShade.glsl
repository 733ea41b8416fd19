// Soft shade round all that stands on the ground: the small copy that knows where ink may lie, drawn large again.
vec4 shade() {
    vec3 near = texture(picture, vec3(uv, 0)).rgb;
    return vec4(0.0, 0.0, 0.0, max(near.r, near.g) * tint.a);
}

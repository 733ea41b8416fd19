// A layer that holds smoke and the light of fire: that brightens, and hides nothing.
vec4 shade() {
    vec4 t = texture(picture, vec3(uv, layer));  // as it was painted, multiplied by alpha
    hides = t.a;
    return vec4(t.rgb, 1.0);
}

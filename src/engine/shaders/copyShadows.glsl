// The shadows of what stands on each layer: a channel for each. They run from its foot as far as it is high. Those of a
// low sun go on behind that, and grow softer and paler on their way: four rays part there.
uniform vec3 way;  // of a shadow, for each pixel of height, as a share of the picture; then how strongly it goes on

vec3 along(vec2 ray, float first, float last, float apart) {
    const vec3 height = vec3(12, 20, 32);
    vec3 most = vec3(0);
    for (float far = first; far <= last; far += apart) {
        vec3 past = max(far / height - 1.0, 0.0);
        vec3 share = mix(vec3(1), way.z * sqrt(max(1.0 - past / 4.2, 0.0)), step(0.01, past));
        most = max(most, share * texel(uv - far * ray).rgb);
    }
    return most;
}

vec4 shade() {
    if (way.z == 0.0) return vec4(along(way.xy, 4.0, 32.0, 4.0), 1.0);
    vec2 aside = vec2(-way.y * 9.0 / 16.0, way.x * 16.0 / 9.0);
    vec3 sum = vec3(0);
    for (float ray = 0.0; ray < 4.0; ++ray) sum += along(way.xy + (ray - 1.5) * 0.06 * aside, 3.0 + 4.0 * ray, 150.0, 16.0);
    return vec4(sum / 4.0, 1.0);
}

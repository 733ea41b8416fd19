// The shadows of what stands on each layer: a channel for each. They run from its foot as far as it is high. Those of a
// low sun go on behind that, and fade on their way.
uniform vec3 way;  // of a shadow, for each pixel of height, as a share of the picture; then how strongly it goes on

vec4 shade() {
    const vec3 height = vec3(12, 20, 32);
    const float apart = 4.0;
    vec3 cast_here = vec3(0);
    for (float far = apart; far <= (way.z > 0.0 ? 112.0 : 32.0); far += apart) {
        vec3 past = max(far / height - 1.0, 0.0);
        vec3 share = mix(vec3(1), way.z * max(1.0 - past / 2.6, 0.0), step(0.01, past));
        cast_here = max(cast_here, share * texel(uv - far * way.xy).rgb);
    }
    return vec4(cast_here, 1.0);
}

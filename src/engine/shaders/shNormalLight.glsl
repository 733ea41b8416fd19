// A lamp as it falls on flat ground. With `way` the direction to it, weighted by how bright it is there.
uniform float height, way;
uniform vec2 resolution;

vec4 shade() {
    vec4 c = painted(texel(uv));
    vec2 lamp = vec2(effect.x + effect.y * 256.0, effect.z + effect.w * 256.0) / 21845.0 - 1.0;
    vec2 to_lamp = (lamp - gl_FragCoord.xy / resolution) * vec2(1920, 1080);
    float up = -height * 60.0, distance = sqrt(dot(to_lamp, to_lamp) + up * up);
    if (way > 0.0) return vec4(0.5 + 0.5 * to_lamp / distance, 1.0, dot(c.rgb, vec3(1.0 / 3.0)) * c.a);
    return vec4(c.rgb, c.a * (0.45 + 0.55 * up / distance));
}

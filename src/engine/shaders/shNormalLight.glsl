// A lamp's picture, brighter where the ground leans toward the lamp. The bumps hold how light the ground's own paint
// is in blue, so that slabs and joints show under a lamp on any tint.
uniform sampler2DArray normalmap;
uniform float height;

vec4 shade() {
    vec4 c = painted(texel(uv));
    const vec2 screen = vec2(1920, 1080);
    vec2 here = gl_FragCoord.xy / screen;
    vec3 ground = texture(normalmap, vec3(here, 0)).rgb;
    vec2 lamp = vec2(effect.x + effect.y * 256.0, effect.z + effect.w * 256.0) / 21845.0 - 1.0;
    vec2 way = (lamp - here) * screen;
    float up = -height * 60.0, distance = sqrt(dot(way, way) + up * up);
    float toward = dot(ground.rg * 2.0 - 0.996, way) / distance;
    float light = (0.45 + 0.55 * up / distance + toward * 2.2) * (0.1 + ground.b);
    return vec4(c.rgb, c.a * clamp(light * 1.7, 0.0, 2.0));
}

// A light's picture, brighter where the ground leans toward the light. The bumps hold how light the ground's own
// paint is in blue, so that slabs and joints show under a lamp on any tint.
uniform sampler2DArray normalmap;
uniform vec3 lightpos;
uniform vec2 resolution, range;

vec4 shade() {
    vec4 c = painted(texel(uv));
    vec2 here = gl_FragCoord.xy / resolution;
    vec4 ground = texture(normalmap, vec3(here, 0));
    vec2 slope = (ground.rg - 0.498) * 2.0;
    vec2 way = (lightpos.xy - here) * resolution;
    float height = -lightpos.z * 60.0;
    float distance = sqrt(dot(way, way) + height * height);
    float toward = dot(slope, way) / distance;
    float lamp = (0.45 + 0.55 * height / distance + toward * 2.2) * (0.1 + ground.b);
    float sky = (0.55 + toward * 1.6) * (0.25 + 1.25 * ground.b);
    return vec4(c.rgb, c.a * clamp(lamp * range.x + sky * range.y, 0.0, 1.5));
}

// The ground and what is painted on it: graded, then lit by the sky and by lamps. The relief of a tile lies in the
// layer after it; half of its size is enough.
uniform float hour;  // 0: without the light of the hour, as water is
uniform float blackwhite, relief, contact, sky;
uniform sampler2DArray near;  // where low things and those as high as a person stand: red and green
uniform vec3 colorM, colorA, sun;
uniform vec2 sun_way;

vec4 shade() {
    vec4 t = texel(uv), c = painted(t);
    vec3 bump = relief > 0.0 ? texture(picture, vec3(uv, layer + 1.0), 1.6).rgb : vec3(0.5, 0.5, max(max(t.r, t.g), t.b));
    vec2 slope = turned_slope(bump.rg);
    vec3 own = c.rgb;
    if (hour > 0.0) {
        vec4 lamp = lamps_here();
        own = graded(own, blackwhite, colorM, colorA, lamp.a);
        own += lamp.rgb * lamplight * 0.7 * own;
        vec3 light = sun * clamp((sky + 1.6 * dot(slope, sun_way)) * (0.25 + 1.25 * bump.b), 0.0, 1.5);
        own += light * (1.0 - 0.75 * clamp(own, 0.0, 1.0));
    }
    if (contact > 0.0) {
        vec2 by = textureLod(near, vec3(gl_FragCoord.xy / picture_size, 0), 0.0).rg;
        own *= 1.0 - contact * max(by.r, by.g);
    }
    // Lamps that shine on the same place add up, but never to plain white.
    vec3 lit = lit_ground(slope, bump.b);
    lit /= 1.0 + 0.4 * lit;
    return vec4(own + lit * (1.0 - 0.5 * clamp(own, 0.0, 1.0)), c.a);
}

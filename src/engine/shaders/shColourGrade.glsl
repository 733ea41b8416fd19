// The ground and what is painted on it: graded, then lit by the sky and by lamps. The relief of a tile lies in the
// layer after it; half of its size is enough.
uniform float hour;  // 0: without the light of the hour, as water is
uniform float blackwhite, relief, contact, sky, keeps;
uniform sampler2DArray noise;  // says where puddles stand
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
        vec3 paint = mix(own, vec3(dot(own, vec3(0.333))), 0.3);
        light *= mix(vec3(1), 6.0 * paint / (1.0 + 5.0 * paint), keeps);
        own += light * (1.0 - 0.75 * clamp(own, 0.0, 1.0));
    }
    if (contact > 0.0) {
        vec2 by = textureLod(near, vec3(gl_FragCoord.xy / picture_size, 0), 0.0).rg;
        own *= 1.0 - contact * max(by.r, by.g);
    }
    // Lamps that shine on the same place add up, but never to plain white.
    vec3 lit = lit_ground(slope, bump.b);
    lit /= 1.0 + 0.4 * lit;
    own += lit * (1.0 - 0.5 * clamp(own, 0.0, 1.0));
    if (rain.x > 0.0 && contact > 0.0) {  // wet ground is dark and smooth, puddles mirror the sky and the lamps
        vec2 at = in_world();
        float low = 0.6 * textureLod(noise, vec3(at / 1400.0, 0), 3.0).r + 0.4 * textureLod(noise, vec3(at / 610.0, 0), 3.0).r -
                    0.1 * bump.b;
        float puddle = smoothstep(0.5, 0.52, low), shore = puddle * smoothstep(0.54, 0.52, low);
        vec3 mirrored = vec3(0.3, 0.38, 0.46) + 0.25 * low + 0.8 * lamps_here().rgb * lamplight + 0.8 * lit;
        own *= 1.0 - (0.1 + 0.2 * smoothstep(0.45, 0.5, low)) * rain.x;
        own = mix(own, mirrored, rain.x * puddle * 0.5);
        float drops = puddle > 0.5 ? splashes(40.0, 34.0, 14.0) : 0.6 * splashes(23.0, 15.0, 3.0);
        own += mirrored * rain.x * (0.2 * shore + 0.3 * max(dot(slope, vec2(0.6, -0.8)), 0.0) + drops);
    }
    return vec4(own, c.a);
}

// The ground and what is painted on it: graded, then lit by the sky and by lamps. The relief of a tile lies in the
// layer after it; half of its size is enough.
uniform float hour;  // 0: without the light of the hour, as water is
uniform float blackwhite, relief, contact, sky, keeps;
uniform float puddles;  // 0: none but the largest; 1 on soft ground, 1.2 on tracks, 2 on streets
uniform sampler2DArray noise;               // says where puddles stand
uniform sampler2DArray low_things, things;  // what they mirror
uniform sampler2DArray near;  // where low things and those as high as a person stand: red and green
uniform vec3 colorM, colorA, sun;
uniform vec2 sun_way, calm;

// 0 near the edge of a track, which is higher than its middle: does it reach `so_far` to all sides, in the same tile?
float inside_track(float so_far) {
    vec2 size = vec2(textureSize(picture, 0).xy), at = uv * size, tile = floor(at / 256.0) * 256.0;
    float inside = 1.0;
    for (int i = 0; i < 4; ++i) {
        vec2 side = so_far * vec2(i < 2 ? i * 2 - 1 : 0, i < 2 ? 0 : i * 2 - 5);
        inside *= textureLod(picture, vec3(clamp(at + side, tile + 8.0, tile + 248.0) / size, layer), 3.0).a;
    }
    return inside;
}

// Wet ground is dark, and its edges shine. Water stands on the lanes of streets, less on pavements and in few hollows
// of meadows, and never runs from one to the other. It mirrors the clouds, what stands behind it, and lamps.
vec3 rained_on(vec3 own, vec3 lit, vec2 slope) {
    vec2 at = in_world();
    vec3 bed = textureLod(picture, vec3(uv, layer), 3.0).rgb, paint = bed * tint.rgb;
    float grass = step(0.02, paint.g - max(paint.r, paint.b));
    float raised = step(1.5, puddles) * step(0.4, bed.b);  // yellow lines are no higher than their street
    vec2 spot = at + 700.0 * raised + 430.0 * grass;
    float low = 0.6 * textureLod(noise, vec3(spot / 1400.0, 0), 3.0).r + 0.4 * textureLod(noise, vec3(spot / 610.0, 0), 3.0).r;
    low -= 0.04 * raised + 0.13 * grass + 0.02 * step(puddles, 1.5) + 0.02;
    if (low > 0.42 && puddles > 1.1 && puddles < 1.5)
        low -= 0.16 * (1.0 - inside_track(60.0 * textureLod(noise, vec3(spot / 330.0, 0), 2.0).g - 6.0));
    low -= 0.09 * (1.0 - rain.x);  // they grow out of the deepest hollows, and dry up into them
    if (puddles == 0.0) low = min(low, 0.45);
    float puddle = smoothstep(0.5, 0.507, low), shore = puddle * smoothstep(0.522, 0.507, low);
    vec3 lamp = lamps_here().rgb * lamplight + 0.7 * lit;
    lamp /= 1.0 + 0.8 * lamp;
    vec3 sky = vec3(0.36, 0.45, 0.53);
    own *= 1.0 - (0.12 + 0.25 * smoothstep(0.42, 0.5, low)) * rain.x;
    if (puddle == 0.0) {
        float glints = 0.3 * rain.x * max(dot(slope, vec2(0.6, -0.8)), 0.0) + 0.6 * splashes(23.0, 15.0, 3.0);
        return own + (sky + lamp) * glints;
    }
    float full = smoothstep(0.0, 0.5, rain.x);
    float ripple = splashes(40.0, 34.0, 14.0), sway = 3.5 * sin(at.y * 0.35 + rain.y * 0.1) + 8.0 * ripple;
    vec2 here = gl_FragCoord.xy / picture_size, pixel = 1.0 / (picture_size * place.z);
    vec4 thing = vec4(0);
    vec3 streak = vec3(0);  // of lamps, towards who looks
    for (int i = 1; i <= 3; ++i) {
        streak += textureLod(ground_light, vec3(here - vec2(2.0 * sway, 50.0 * float(i)) * pixel, 0), 0.0).rgb;
        vec3 behind = vec3(here - vec2(sway, 13.0 * float(i)) * pixel, 0);
        vec4 below = textureLod(low_things, behind, 0.0), above = textureLod(things, behind, 0.0);
        thing += (above + below * (1.0 - above.a)) / 3.0;
        float crown = max(textureLod(standing, behind, 0.0).g - above.a, 0.0);  // of a tree, dark from below
        thing = mix(thing, vec4(0.05, 0.09, 0.06, 1.0), crown / 3.0);
    }
    float clouds = smoothstep(0.3, 0.7, textureLod(noise, vec3((at * vec2(1, 1.6) + rain.y * 0.3) / 700.0, 0), 3.0).g);
    vec3 seen = sky * (0.7 + 0.5 * clouds) * (1.0 - thing.a) + thing.rgb;
    own = mix(own, 0.2 * own + 0.7 * seen + 0.7 * lamp + 0.6 * streak / (1.0 + 1.5 * streak), 0.6 * puddle * full);
    return own + (sky + lamp) * (0.2 * full * shore + 0.5 * ripple);
}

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
        own.r -= calm.x * max(own.r - 1.4 * own.g, 0.0);
        own.b -= calm.y * max(own.b - max(own.r, own.g), 0.0);
    }
    if (contact > 0.0) {
        vec2 by = textureLod(near, vec3(gl_FragCoord.xy / picture_size, 0), 0.0).rg;
        own *= 1.0 - contact * max(by.r, by.g);
    }
    // Lamps that shine on the same place add up, but never to plain white.
    vec3 lit = lit_ground(slope, bump.b);
    lit /= 1.0 + 0.4 * lit;
    float warm = clamp(2.0 * max(lit.r, lit.g) - lit.b, 0.0, 0.6);
    own.b -= warm * max(own.b - max(own.r, own.g), 0.0);  // nothing is blue by warm light
    own += lit * (1.0 - 0.5 * clamp(own, 0.0, 1.0));
    float bright = max(max(own.r, own.g), max(own.b, 0.01)), glare = max(bright - 0.45, 0.0);
    float calmed = (bright - glare + glare / (1.0 + 2.8 * glare)) / bright;
    own *= mix(1.0, calmed, clamp(3.0 * max(max(lit.r, lit.g), lit.b), 0.0, 1.0));
    if (rain.x > 0.0 && contact > 0.0) own = rained_on(own, lit, slope);
    return vec4(own, c.a);
}

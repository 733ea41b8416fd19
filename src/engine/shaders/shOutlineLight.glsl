// An ink line round the shape, a lit edge toward the light, a dark one away from it, then the grade.
uniform sampler2DArray ink_near;  // a small copy of large pictures: empty where nothing is close by
uniform vec3 ink_of;              // the picture's channel there
uniform vec4 col_light, col_dark, outlCol;
uniform vec2 texel_size;
uniform float blackwhite;
uniform vec3 colorM, colorA, rim;
uniform vec2 wind;
uniform float leaves;

// The line is dense for half its width, then fades.
float ink_around(vec2 at, float width, float by) {
    float ink = 0.0;
    vec2 way = vec2(1, 0);
    const mat2 turn = mat2(0.866025, 0.5, -0.5, 0.866025);  // 30 degrees
    for (int i = 0; i < 12 && ink < 0.99; ++i) {
        ink = max(ink, texel(at + way * width * 0.48 * texel_size, by).a);
        ink = max(ink, texel(at + way * width * 0.85 * texel_size, by).a * 0.4);
        way = turn * way;
    }
    return ink;
}

vec4 shade() {
    float edge = effect.x / 16.0, outline = effect.y / 16.0;
    float by = multiplied ? 0.0 : smaller();  // what was painted at run time has one size only
    vec2 at = uv;
    if (wind.y > 0.0) at += wind.y * sin(in_world().yx * vec2(0.031, 0.037) + wind.x) / vec2(textureSize(picture, 0).xy);
    vec4 t = texel(at);
    if (t.a == 0.0 && (outline == 0.0 || dot(textureLod(ink_near, vec3(uv, 0), 0.0).rgb, ink_of) == 0.0)) discard;

    vec4 c = painted(t);
    float tone = 1.0;
    if (leaves > 0.0) {  // dark ones shine less. Of a crown that clears up its outlines stay, and those of its leaves
        tone = max(max(tint.r, tint.g), tint.b);
        c.a += 1.6 * smoothstep(0.3, 0.1, max(max(t.r, t.g), t.b)) * t.a * tint.a * (1.0 - tint.a);
    }
    float lit = 0.0, rises = 0.0, bright = max(max(t.r, t.g), t.b) * tone;
    if (edge > 0.0 && t.a > 0.0) {
        vec2 to_light = (effect.zw - 128.0) / 127.0 * edge * texel_size;
        vec4 toward = texel(at + to_light, by);
        lit = clamp(t.a - toward.a, 0.0, 1.0);
        rises = clamp(2.5 * (bright - max(max(toward.r, toward.g), toward.b) * tone), 0.0, 1.0) * toward.a;
        c.rgb = mix(c.rgb, col_light.rgb, lit * col_light.a);
        c.rgb = mix(c.rgb, col_dark.rgb, clamp(t.a - texel(at - to_light, by).a, 0.0, 1.0) * col_dark.a);
    }
    if (outline > 0.0 && t.a < 0.99) {
        float ink = ink_around(at, outline, by) * outlCol.a * tint.a * (1.0 - c.a);
        float whole = c.a + ink;
        c = vec4((c.rgb * c.a + outlCol.rgb * ink) / max(whole, 0.001), whole);
    }
    vec4 lamp = lamps_here();
    vec3 own = graded(c.rgb, blackwhite, colorM, colorA, lamp.a);
    vec3 pale = clamp(own, 0.0, 1.0);  // what is pale already keeps its drawing
    vec3 faces = 0.5 * rises + (0.2 + 1.6 * own) * (1.0 - 0.85 * pale) * smoothstep(0.1, 0.8, bright);
    own += rim * lamp.a * (mix(0.6, 0.75, leaves) * lit + mix(1.0, 0.2, leaves) * faces);  // the moon edges a crown
    if (rain.x > 0.0) {  // wet edges shine, and drops burst on whatever they hit
        float burst = splashes(23.0, 15.0, 3.5);
        own *= 1.0 - 0.05 * rain.x;
        own += vec3(0.5, 0.58, 0.64) * (rain.x * (0.5 * rises + 0.4 * lit) + 0.8 * burst * t.a);
    }
    shining = 0.8 * max(lit, 0.7 * rises) * mix(1.0, 0.25, leaves);  // no leaf shines as a car's edge does
    return vec4(own + lamp.rgb * lamplight * 0.7 * (own + 0.1), c.a);
}

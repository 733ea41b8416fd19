// The water's surface: two nets of light slide over each other, bent by a scrolling picture, whose red pushes sideways
// and green up and down. Lamps shine on it. To be drawn with Blend::add.
uniform sampler2DArray displacementMap;
uniform float time;
uniform vec3 second;  // the other net: what shows in the corner of the screen, and its share that a pixel takes

vec3 net(vec2 at) {
    vec2 push = texture(displacementMap, vec3(at + vec2(time, time * 0.6) * 0.1, 0)).rg - 0.5;
    vec4 light = painted(texel(at + push * 0.09));
    return light.rgb * light.a;
}

vec4 shade() {
    vec3 lamp = lamps_here().rgb * lamplight;
    vec3 nets = net(uv) + net(second.xy + gl_FragCoord.xy * second.z);
    shining = 0.8;
    vec3 light = lamp * 0.4 + 0.4 * lit_ground(vec2(0), 1.0);
    light += min(min(light.r, light.g), light.b) * vec3(0.6, -0.5, -1);  // white lamps stay warm on blue water
    light /= 1.0 + 2.0 * max(max(light.r, light.g), light.b);            // and make no glaring wedge before a bow
    return vec4(nets * (1.0 + 3.0 * lamp) + light, 1.0);
}

// The water's surface, bent by a scrolling picture: red pushes sideways, green up and down. Lamps shine on it. To be
// drawn with Blend::add.
uniform sampler2DArray displacementMap;
uniform float time;

vec4 shade() {
    vec2 push = texture(displacementMap, vec3(uv + vec2(time, time * 0.6) * 0.1, 0)).rg - 0.5;
    vec4 net = painted(texel(uv + push * 0.09));
    vec3 lamp = lamps_here().rgb * lamplight;
    return vec4(net.rgb * net.a * (1.0 + 3.0 * lamp) + lamp * 0.2 + 0.5 * lit_ground(vec2(0), 1.0), 1.0);
}

// The water's surface, bent by a scrolling picture: red pushes sideways, green up and down.
uniform sampler2DArray displacementMap;
uniform float time;

vec4 shade() {
    vec2 push = texture(displacementMap, vec3(uv + vec2(time, time * 0.6) * 0.1, 0)).rg - 0.5;
    return painted(texel(uv + push * 0.09));
}

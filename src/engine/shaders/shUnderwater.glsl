// Seen through moving water: bent by it, and coloured toward col by its fourth value.
uniform sampler2DArray sampler0;
uniform float time, thres;
uniform vec4 col;

vec4 shade() {
    vec4 c = painted(texel(swayed(sampler0, uv, time * 0.005, thres * 1000.0)));
    return vec4(mix(c.rgb, col.rgb * (0.35 + 0.65 * c.rgb), col.a), c.a);
}

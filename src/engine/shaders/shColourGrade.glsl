uniform float blackwhite;
uniform vec3 colorM, colorA;

vec4 shade() {
    vec4 c = painted(texel(uv));
    return vec4(graded(c.rgb, blackwhite, colorM, colorA), c.a);
}

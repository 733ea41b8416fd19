// A step on the way to the glow: blurred along one direction.
uniform vec2 way;

vec4 shade() {
    vec3 c = texel(uv).rgb * 0.2270;
    c += (texel(uv + way * 1.3846).rgb + texel(uv - way * 1.3846).rgb) * 0.3162;
    c += (texel(uv + way * 3.2308).rgb + texel(uv - way * 3.2308).rgb) * 0.0703;
    return vec4(c, 1.0);
}

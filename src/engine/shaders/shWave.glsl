// The preview of a building shivers a little.
uniform float u_amplitude, u_angle;

vec4 shade() {
    vec2 at = uv * vec2(textureSize(picture, 0).xy);
    return painted(texel(uv + sin(u_angle + at.yx * 0.08) * u_amplitude * 2.0));
}

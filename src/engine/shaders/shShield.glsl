// Lines of energy that run over a hull.
uniform float Time;
uniform vec4 Col;
uniform vec2 Sz;

vec4 shade() {
    vec4 t = texel(uv);
    vec2 at = uv * vec2(textureSize(picture, 0).xy) / max(Sz, vec2(1.0)) * 12.0;
    float lines = sin(at.x + Time + sin(at.y * 0.7 + Time * 0.6) * 2.0) * sin(at.y - Time * 0.8);
    float glow = pow(1.0 - abs(lines), 6.0) + 0.25;
    return vec4(Col.rgb * tint.rgb, t.a * tint.a * Col.a * min(glow, 1.0));
}

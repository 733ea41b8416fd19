// A line of two texels round the shape.
uniform vec2 texel_size;

vec4 shade() {
    vec4 c = painted(texel(uv));
    float line = 0.0;
    for (int x = -2; x <= 2; x += 2)
        for (int y = -2; y <= 2; y += 2) line = max(line, texel(uv + vec2(x, y) * texel_size).a * tint.a);
    float whole = max(c.a, line);
    return vec4(c.rgb * c.a / max(whole, 0.001), whole);
}

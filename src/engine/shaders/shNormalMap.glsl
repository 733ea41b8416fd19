// Bumps of the ground. A piece that is drawn mirrored or turned has its slopes mirrored and turned with it.
vec4 shade() {
    vec4 t = texel(uv);
    vec2 slope = t.rg * 2.0 - 1.0;
    vec2 across = vec2(dFdx(uv.x), dFdy(uv.x)), down = vec2(dFdx(uv.y), dFdy(uv.y));
    slope = across * inversesqrt(max(dot(across, across), 1e-20)) * slope.x +
            down * inversesqrt(max(dot(down, down), 1e-20)) * slope.y;
    return vec4(slope * 0.5 + 0.5, t.b, t.a * tint.a);
}

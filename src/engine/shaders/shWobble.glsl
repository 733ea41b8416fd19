// Sways in the wind. Each sprite brings its own phase and strength. Of a crown that clears up its outlines stay, and
// those of its leaves.
uniform sampler2DArray sampler0;

vec4 shade() {
    float phase = (effect.x + effect.y * 256.0) / 65536.0, pixels = (effect.z + effect.w * 256.0) / 4096.0;
    vec4 t = texel(swayed(sampler0, uv, phase, pixels)), c = painted(t);
    float line = smoothstep(0.3, 0.1, max(max(t.r, t.g), t.b)) * t.a;
    c.a += 1.6 * line * tint.a * (1.0 - tint.a);
    return c;
}

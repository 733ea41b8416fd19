// Sways in the wind. Each sprite brings its own phase and strength.
uniform sampler2DArray sampler0;

vec4 shade() {
    float phase = (effect.x + effect.y * 256.0) / 65536.0, pixels = (effect.z + effect.w * 256.0) / 4096.0;
    return painted(texel(swayed(sampler0, uv, phase, pixels)));
}

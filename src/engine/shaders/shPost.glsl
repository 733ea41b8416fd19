// The finished picture. Its glow was blurred before, at a fraction of the size.
uniform sampler2DArray glow;
uniform vec3 size;
uniform sampler2DArray clouds;
uniform float u_amount, clouded, gloom;
uniform vec2 u_amplitude, u_vlight, sun_way;
uniform vec3 low_sun;

float grain(vec2 at) {
    vec3 p = fract(at.xyx * 0.1031);
    p += dot(p, p.yzx + 33.33);
    return fract((p.x + p.y) * p.z) - 0.5;
}

vec4 shade() {
    vec3 c = painted(texel(uv)).rgb;
    if (clouded > 0.0) c *= 1.0 - clouded * texture(clouds, vec3(uv, 0)).a;
    vec3 light = texture(glow, vec3(uv, 0)).rgb * u_amount * 0.25;
    c += light * (1.0 - 0.6 * clamp(c, 0.0, 1.0));

    // Darks are calm and a little blue, brights full and warm, with a soft contrast between.
    float grey = dot(c, vec3(0.299, 0.587, 0.114));
    c = mix(vec3(grey), c, mix(0.7, 1.06, smoothstep(0.0, 0.45, grey)) * (1.0 - gloom));
    c += mix(vec3(-0.006, 0.0, 0.012), vec3(0.012, 0.004, -0.008), smoothstep(0.1, 0.8, grey));
    c = clamp(c, 0.0, 1.0);
    c = mix(c, c * c * (3.0 - 2.0 * c), 0.25);

    vec2 off = uv - 0.5;
    float sunny = clamp(0.5 + dot(off, sun_way), 0.0, 1.0);
    c += low_sun * sunny * sunny * (0.08 + 1.1 * c) * (1.0 - 0.8 * c);
    c *= 1.0 - 0.35 * dot(off, off);
    c += grain(floor(uv * size.xy)) * u_amplitude.x * u_amplitude.y * 0.1;
    return vec4(c, 1.0);
}

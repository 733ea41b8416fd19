#include "art/vehicle_frames.h"

#include "art/lib/noise.h"

Picture floor_pan(const Lit& lit) {
    constexpr Colour metal = hex(0x22262E);
    Picture pan = lit.picture;
    for (std::size_t i = 0; i < pan.texels.size(); ++i) {
        Texel& texel = pan.texels[i];
        texel.colour = mix(texel.colour, metal * texel.alpha, lit.tint[i]);
    }
    return pan;
}

Picture body(const Lit& lit, bool own_colours) {
    if (!own_colours) return tinted_part(lit);
    Picture part = lit.picture;
    for (std::size_t i = 0; i < part.texels.size(); ++i) part.texels[i] = part.texels[i] * lit.tint[i];
    return part;
}

Picture burnt_wreck(const Lit& lit, int seed) {
    constexpr Colour rust = hex(0x9A5B34), ash = hex(0x9C958E);
    Picture wreck = lit.picture;
    for (int y = 0; y < wreck.height; ++y)
        for (int x = 0; x < wreck.width; ++x) {
            Texel& texel = wreck.at(x, y);
            if (texel.alpha <= 0) continue;
            const float value = luminance(texel.colour) / texel.alpha, u = float(x), v = float(y);
            const float paint = lit.tint[std::size_t(y) * wreck.width + x];
            const float rusty = smoothstep(.50f, .62f, fractal_noise(u * .030f, v * .030f, seed, 4));
            const float sooty = smoothstep(.48f, .66f, fractal_noise(u * .022f, v * .022f, seed + 5, 3));
            const float ashen = smoothstep(.60f, .70f, fractal_noise(u * .07f, v * .07f, seed + 9, 3));
            Colour metal = mix(grey(.34f), rust * .62f, rusty * .8f);
            metal = mix(metal, ash * .55f, ashen * .5f) * mix(1, .42f, sooty);
            const Colour colour = mix(grey(.06f + .05f * value), metal * (.35f + .85f * value), paint);
            texel.colour = colour * texel.alpha;
        }
    return wreck;
}

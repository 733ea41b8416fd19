#include "art/vehicle_frames.h"

#include "art/lib/greenery.h"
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

namespace {

// Runs through the texels of a wreck: colour(value, paint, x, y) tells each one's, from how light it was and
// how much of it was painted.
template <class Colouring>
Picture weathered(const Lit& lit, const Colouring& colour) {
    Picture wreck = lit.picture;
    for (int y = 0; y < wreck.height; ++y)
        for (int x = 0; x < wreck.width; ++x) {
            Texel& texel = wreck.at(x, y);
            if (texel.alpha <= 0) continue;
            const float paint = lit.tint[std::size_t(y) * wreck.width + x];
            texel.colour =
                colour(luminance(texel.colour) / texel.alpha, paint, float(x), float(y)) * texel.alpha;
        }
    return wreck;
}

// Sharp patches, for about this share of the surface.
float patches(float x, float y, float size, int seed, float share) {
    return smoothstep(.66f - .32f * share, .70f - .32f * share, fractal_noise(x / size, y / size, seed, 4));
}

constexpr Colour rust = hex(0xA8623A), dark_rust = hex(0x6B3E2A);

}  // namespace

// Soot over everything, some ash, dents, and rust along the edges. The body in its own paint lies below, and
// shows where the wreck is thin: a few blisters that held.
Picture burnt_wreck(const Lit& lit, int seed) {
    const int width = lit.picture.width, height = lit.picture.height;
    // How much of what lies around a texel is painted.
    const auto painted_around = [&](int x, int y, int reach) {
        float sum = 0;
        for (int i = 0; i < 8; ++i) {
            const float angle = float(i) * pi / 4;
            const int to_x = x + int(std::lround(float(reach) * std::cos(angle))),
                      to_y = y + int(std::lround(float(reach) * std::sin(angle)));
            if (to_x >= 0 && to_y >= 0 && to_x < width && to_y < height)
                sum += lit.tint[std::size_t(to_y) * width + to_x];
        }
        return sum / 8;
    };
    struct Dent {
        float x, y, radius;
    };
    std::vector<Dent> dents;
    Random random(seed);
    for (int i = 0; i < 3 + width / 70; ++i)
        dents.push_back(
            {float(width) * random(.12f, .88f), float(height) * random(.25f, .75f), random(9, 17)});

    Picture wreck = weathered(lit, [&](float value, float paint, float x, float y) {
        const float grain = fractal_noise(x * .12f, y * .12f, seed + 7, 3),
                    ashen = smoothstep(.40f, .68f, fractal_noise(x * .016f, y * .016f, seed + 5, 3));
        Colour metal = mix(hex(0x2C2C2E), hex(0x66666A), ashen) * (.75f + .5f * grain);
        const float eaten = 1 - painted_around(int(x), int(y), 5) + 1.5f * (grain - .5f);
        metal = mix(metal, mix(dark_rust, rust, grain) * .8f, .8f * smoothstep(.40f, .62f, eaten));
        float light = 1;
        for (const Dent& dent : dents) {  // lit from above: dark on the upper side, light on the lower one
            const float dx = (x - dent.x) / dent.radius, dy = (y - dent.y) / dent.radius,
                        far = std::sqrt(dx * dx + dy * dy);
            light += .9f * (dx + dy) * .7f * smoothstep(1.05f, .8f, far);
        }
        metal = metal * std::clamp(light, .45f, 1.7f);
        // The panes are gone but for teeth in their frames, and the seats have burnt to their springs.
        const float rim = painted_around(int(x), int(y), 6);
        const float tooth =
            smoothstep(.36f, .42f, rim * (.35f + 1.1f * fractal_noise(x * .2f, y * .2f, seed + 4, 2)));
        const Colour inside =
            mix(grey(.08f + .14f * value), hex(0x8E9EA3) * (.2f + .8f * value), .7f * tooth);
        return mix(inside, metal * (.3f + .9f * value), paint);
    });
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            wreck.at(x, y) = wreck.at(x, y) * (1 - .45f * lit.tint[std::size_t(y) * width + x] *
                                                       patches(float(x), float(y), 34, seed + 2, .05f));
    return wreck;
}

Picture old_wreck(const SpriteRow& row, const Lit& lit) {
    const int seed = row.width + row.height;
    Picture wreck = weathered(lit, [seed](float value, float paint, float x, float y) {
        // Large fields of rust with a dark rim, and a few small ones.
        const float large = fractal_noise(x * .016f, y * .016f, seed + 3, 4),
                    small = fractal_noise(x * .07f, y * .07f, seed + 1, 3);
        const float eaten = std::max(large, small - .11f),
                    faded = .78f + .12f * fractal_noise(x * .03f, y * .03f, seed, 3);
        Colour metal = mix(grey(faded), dark_rust, smoothstep(.535f, .55f, eaten));
        metal = mix(metal, mix(dark_rust, rust, .4f + .6f * small), smoothstep(.56f, .585f, eaten));
        const Colour glass = mix(hex(0x1E2422), hex(0x8FA39B), .6f * patches(x, y, 24, seed + 4, .15f));
        return mix(glass * (.5f + .5f * value), metal * (.25f + .85f * value), paint);
    });
    // Weeds grow through it, most of them at one end.
    Canvas canvas(row);
    Random random(seed);
    const float end = random() < .5f ? -1.f : 1.f, half_length = float(row.width) / 2,
                half_width = float(row.height) / 2;
    for (int clump = 0; clump < 5; ++clump) {
        const Point at{end * half_length * random(clump < 4 ? .45f : -.7f, .95f),
                       half_width * (random() < .5f ? -1.f : 1.f) * random(.35f, .9f)};
        for (int i = 0; i < 9; ++i) {
            const float angle = random(0, 2 * pi), reach = random(0, 5.5f);
            leaf(canvas, {at.x + reach * std::cos(angle), at.y + reach * std::sin(angle)}, angle,
                 random(3, 5), random(1.5f, 2.4f), 20 + random(0, 4), random(.6f, 1));
        }
    }
    for (Sample& s : canvas.samples) s.colour = s.colour * hex(0x86A84A);
    lay(wreck, shade(canvas, looks::prop).picture, 0, 0);
    return wreck;
}

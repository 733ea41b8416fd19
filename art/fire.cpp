// Blasts: a ball of fire that bursts, rolls, darkens and goes off as smoke.
#include <array>

#include "art/lib/noise.h"
#include "art/lib/recipe.h"

namespace {

// What glows at this heat: white-hot at 1, at 0 the fire is out and smoke is left.
Colour glowing(float heat) {
    struct Step {
        float heat;
        Colour colour;
    };
    static constexpr std::array steps{
        Step{-.70f, hex(0x6E6A6C)}, Step{-.30f, hex(0x514C50)}, Step{0, hex(0x3A3034)},
        Step{.13f, hex(0x5A1D17)},  Step{.27f, hex(0xB5321A)},  Step{.43f, hex(0xF0701C)},
        Step{.62f, hex(0xFFAE2E)},  Step{.80f, hex(0xFFE07A)},  Step{1.f, hex(0xFFFBEA)}};
    if (heat <= steps.front().heat) return steps.front().colour;
    for (std::size_t i = 1; i < steps.size(); ++i) {
        const Step &cooler = steps[i - 1], &hotter = steps[i];
        if (heat < hotter.heat)
            return mix(cooler.colour, hotter.colour,
                       smoothstep(.15f, .85f, (heat - cooler.heat) / (hotter.heat - cooler.heat)));
    }
    return steps.back().colour;
}

// One billow of the ball.
struct Billow {
    float x, y, radius, heat;
    int seed;
};

constexpr int burst_frames = 24;

// They fly apart quickly, then hang, swell and cool, the outer ones first.
std::vector<Billow> billows(float time) {
    Random random(21);
    const float out = 1 - (1 - time) * (1 - time) * (1 - time), swollen = .42f + .50f * out + .16f * time;
    std::vector<Billow> all;
    constexpr int count = 22;
    for (int i = 0; i < count; ++i) {
        const float share = std::sqrt((float(i) + .5f) / count),
                    way = float(i) * 2.39996f + random(-.3f, .3f);
        const float reach = 62 * share * out * random(.85f, 1.1f);
        const float radius = (34 - 12 * share) * random(.85f, 1.15f) * swollen;
        const float heat = 1.55f - .38f * share - time * (2.05f + .35f * random(-1, 1));
        all.push_back({reach * std::cos(way), reach * std::sin(way), radius, heat, 40 + i});
    }
    return all;
}

void burst(Canvas& canvas, int frame) {
    const float time = (float(frame) + .3f) / burst_frames;
    const std::vector<Billow> all = billows(time);
    const float soft = mix(.90f, .30f, smoothstep(.30f, .75f, time)), fade = smoothstep(1, .55f, time);
    // Fire has edges. Smoke has none: the cooler, the more the billows run into each other.
    const float cooled = smoothstep(.22f, .62f, time), edge = mix(.9f, .11f, cooled),
                rough = mix(.9f, .62f, cooled);
    canvas.each([&](float x, float y, Sample& s) {
        float heat = 0, weights = 0, cover = 0;
        for (const Billow& b : all) {
            const float off_x = x - b.x, off_y = y - b.y, off = std::hypot(off_x, off_y);
            if (off > b.radius * 1.3f) continue;
            const float curl =
                fractal_noise(off_x * .085f + 30, off_y * .085f + 30 - time * 3, b.seed, 3) - .5f;
            const float out = off / b.radius / (1 + .55f * curl);
            if (out >= 1) continue;
            cover = std::max(cover, smoothstep(1, soft, out));
            const float height = b.radius * std::sqrt(1 - out * out) + b.heat * 14;
            const float weight = std::exp(edge * height) * smoothstep(1, .8f, out);
            heat += weight * (b.heat - .50f * out * out + rough * curl);
            weights += weight;
        }
        if (weights > 0) heat /= weights;
        s = {glowing(heat), 1, cover * fade, 0, 1};
    });
}

const Family fire("fire.cpp", [](Recipes& recipes) { recipes.paint("fx_burst", looks::flat, burst); });

}  // namespace

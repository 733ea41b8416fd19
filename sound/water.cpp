// Water: a slap, then bubbles. Each bubble is a small bell whose pitch rises as it comes up.
#include <algorithm>

#include "sound/lib/recipe.h"

// Mixes filtered noise, for the mass of the water, with hundreds of bubbles. Each sound starts as
// silence of a fixed length, adds its parts at their own times and gains, and is cut and faded
// last, so parts may overrun the end.
SOUND(water_splash) {
    const double length = 0.7;
    Signal out = silence(length);
    add(out,
        envelope(low_pass(noise(0.3, random), glide({{0, 6500}, {0.06, 2600}, {0.25, 1100}})),
                 strike(0.004, 0.24)),
        0);
    add(out, envelope(low_pass(noise(0.3, random, Noise::pink), 420), strike(0.008, 0.16)), 0, 0.9);
    add(out, bubble(random, random.between(140, 200)), 0.035, 0.45);
    for (int i = 0; i < 420; i++) {
        const double at = 0.015 + random.wait(0.15), pitch = random.octaves(500, 5200);
        // Late bubbles are dropped, not moved, so 420 is an upper limit and each one kept has at
        // least 0.1 to ring.
        if (at > length - 0.1) continue;
        // Low bubbles are louder: the pitch factor is 1.23 at 500 and 0.61 at 5200.
        add(out, bubble(random, pitch), at,
            random.rare(2) * 0.17 * std::pow(1000 / pitch, 0.3) * std::exp(-at * 3));
    }
    add(out,
        crumbs(random, length, 260, 2200, 15000, [&] { return 0.05 + std::fabs(random.normal()) * 0.17; }), 0,
        0.3);
    add(out, envelope(band(noise(length, random), glide({{0, 3000}, {0.6, 5200}}), 0.5), strike(0.05, 0.5)),
        0.01, 0.16);
    return fade_ends(cut(std::move(out), length), 0.001, 0.15);
}

SOUND(vehicle_sink) {
    const double length = 2;
    Signal out = silence(length);
    // The limit is checked between bunches only, so one begun just before 1.75 is finished and can
    // pass the end.
    for (double at = 0.002; at < 1.75; at += random.wait(0.06)) {  // air leaves in bunches
        const int bunch = 2 + random.below(7);
        for (int i = 0; i < bunch; i++) {
            const double pitch = random.octaves(95, 620);
            add(out, bubble(random, pitch), at, std::pow(150 / pitch, 0.3) * random.between(0.3, 1));
            at += random.between(0.012, 0.045);
        }
    }
    for (int i = 0; i < 240; i++)
        add(out, bubble(random, random.octaves(700, 3200)), random.between(0, 1.85), random.rare(2) * 0.12);
    const Wander swirl(random, 9);
    layer(out,
          envelope(low_pass(noise(length, random, Noise::pink), glide({{0, 1800}, {2, 350}})),
                   [&](double t) { return (1 + 0.5 * swirl(t)) * std::exp(-t * 1.2); }),
          0, 0.4);
    // Full until 1.2, then down to about 0.09 at the end. The start is ramped here, so the fade
    // below leaves it alone.
    out = envelope(cut(std::move(out), length), [](double t) {
        return std::min(1.0, t / 0.008) * (t > 1.2 ? std::exp(-(t - 1.2) * 3) : 1);
    });
    return fade_ends(std::move(out), 0, 0.25);
}

// Played at up to 2.7 times this pitch.
SOUND(water_gush) {
    const double length = 1.5;
    Signal out = silence(length);
    add(out, struck(sheet(random, 240, 3400, 30, 0.25, 0.4, 0.4), 0.5, 0.8, random, 0.4), 0,
        0.7);  // the cap flies off
    const Wander press(random, 14), surge(random, 4);
    // Surge also moves the filter below, so the water brightens as it swells.
    const Curve flow = [&](double t) {
        return std::min(1.0, t / 0.05) * (1 + 0.3 * press(t) + 0.25 * surge(t)) * std::exp(-t * 1.1);
    };
    layer(out,
          envelope(low_pass(high_pass(noise(length, random), 350),
                            [&](double t) { return 3600 + 1500 * surge(t); }),
                   flow),
          0, 1);
    layer(out, envelope(low_pass(noise(length, random, Noise::pink), 260), flow), 0, 0.5);
    for (int i = 0; i < 700; i++) {
        // The last bubble starts at 1.38, before the end at 1.5.
        const double at = 0.03 + random.between(0, length - 0.15);
        add(out, bubble(random, random.octaves(350, 3400)), at, random.rare(2) * 0.4 * std::exp(-at * 0.9));
    }
    // At 2.7 times the pitch, 6200 becomes 16740, so the top is taken off beforehand.
    out = low_pass_steep(low_pass_steep(cut(std::move(out), length), 6200), 6800);
    return fade_ends(std::move(out), 0, 0.35);
}

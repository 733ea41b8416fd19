// Rain and wind. Rain is thousands of drops with very unequal weight; without the few heavy ones it is only
// static.
#include <algorithm>

#include "sound/lib/recipe.h"

// What tells one rain from another. The bed is the steady rush, with its band and its power; light
// drops are mere ticks, near ones have a body and may drip.
struct Rain {
    double bed_low, bed_high, bed_level;
    double light, near;          // drops a second
    double drop_low, drop_high;  // what a near drop falls on
    double drop_time;
    double drips;  // share of near drops that land in a puddle
};

static Sound rain(Dice& random, const Rain& r) {
    const double length = 15;
    Stereo out(length);
    // Each side draws its own noise and its own wander. The same bed on both would shrink to a
    // point in the middle.
    for (Signal* side : {&out.left, &out.right}) {
        const Wander slow(random, 0.8, length), quick(random, 3, length);
        Signal bed =
            envelope(noise(length, random), [&](double t) { return 1 + 0.2 * slow(t) + 0.1 * quick(t); });
        // The filters run around the loop's ends, so that the end meets the beginning without a
        // seam.
        bed = around(bed, [&](Signal x) {
            return boost_high(
                boost(high_pass(low_pass(std::move(x), r.bed_high, 0.5), r.bed_low, 0.5), 2400, 3, 0.7), 3000,
                -7);
        });
        // The power is set after filtering; otherwise bed_level would mean something else for each
        // pair of cut-offs.
        add(*side, to_power(std::move(bed), r.bed_level));
        const Signal ground = around(noise(length, random, Noise::brown),
                                     [](Signal x) { return low_pass(high_pass(std::move(x), 120), 420); });
        add(*side, to_power(ground, 0.006));
    }
    const auto weight = [&](double spread) {  // none so loud that it is known again in the next round
        // Subtracting half the squared spread keeps the mean near 1, so a wider spread changes the
        // contrast and not the loudness. At 0.85 a middling drop weighs about 0.7, and roughly one
        // in fifty reaches the cap of 4.
        return std::min(4.0, std::exp(spread * random.normal() - spread * spread / 2));
    };
    // At 650 a second that makes 9750 drops for the 15 s.
    for (int i = 0; i < int(length * r.light); i++) {
        const double pitch = random.octaves(1500, 9000), time = random.between(0.0025, 0.009);
        // Higher drops are made quieter: the last factor is 1 at 2500 and about 0.64 at 9000.
        // add_round carries a drop near the end over into the beginning.
        out.add_round(puff(random, time * 1.3, pitch, 1.1, strike(0.0003, time)), random.between(0, length),
                      0.034 * weight(0.85) * std::pow(2500 / pitch, 0.35), random.side());
    }
    for (int i = 0; i < int(length * r.near); i++) {
        // Time, level and place are drawn once, for splashes and drip must come from where the
        // drop fell.
        const double level = 0.075 * weight(0.7), at = random.between(0, length), place = random.side();
        Signal drop = struck(
            wood(random, random.octaves(r.drop_low, r.drop_high), random.between(0.4, 1.1) * r.drop_time, 7),
            random.between(0.2, 0.8), 0.8, random, r.drop_time * 1.5);
        add(drop,
            puff(random, 0.02, random.octaves(2200, 6000), 0.8, strike(0.0004, random.between(0.008, 0.018))),
            0, 0.8);
        out.add_round(drop, at, level, place);
        for (int splash = 0; splash < 3; splash++)
            out.add_round(puff(random, 0.006, random.octaves(3000, 9000), 1.5, fall(0.004)),
                          at + random.wait(0.012), level * 0.35 * random.unit(),
                          place + random.between(-0.2, 0.2));
        if (random.chance(r.drips))
            out.add_round(bubble(random, random.octaves(900, 3200)), at + random.between(0.004, 0.02),
                          level * 0.45, place);
    }
    // Steps and words live between the low rush and the bright patter.
    out.around([](Signal x) { return boost(std::move(x), 1100, -6, 0.5); }, 1);
    return out;
}

SOUND(rain_open) { return rain(random, {600, 8000, 0.03, 650, 34, 520, 1700, 0.02, 0.25}); }
SOUND(rain_soft) {
    return rain(random, {450, 4800, 0.02, 420, 46, 240, 950, 0.04, 0.12});
}  // leaves, and a roof

SOUND(wind_loop) {
    const double length = 20;
    Stereo out(length);
    // These three are common to both sides, so it is one wind; low and high below are drawn for
    // each side and keep the whistling wide.
    const Wander gust(random, 0.55, length), rise(random, 0.2, length), flaw(random, 0.8, length);
    for (int side = 0; side < 2; side++) {
        const Wander low(random, 0.9, length), high(random, 0.5, length);
        // The right side hears the gust 0.12 s later, so it passes across. The sine makes three
        // whole turns per loop and meets itself again. The clamp keeps the result between about
        // 0.17 and 1.29: never still, never roaring.
        const auto strength = [&](double t) {
            return std::pow(
                std::clamp(0.6 + 0.22 * gust(t - 0.12 * side) +
                               0.2 * std::sin(turn * 3 * t / length + 1.5 * rise(t)) + 0.16 * flaw(t),
                           0.28, 1.2),
                1.4);
        };
        // Two whistling edges whose pitch rises with the gust.
        const Signal air = around(noise(length, random, Noise::pink), [&](const Signal& x) {
            // around may ask for times past the end; they are folded back so that the filters
            // follow the same gust there.
            const auto round = [&](double t) { return std::fmod(t, length); };
            return mix({{band(
                             x,
                             [&](double t) {
                                 // At strength 1 and low at 0 this edge whistles at about 557.
                                 return 260 * std::pow(2, 1.1 * strength(round(t)) + 0.5 * low(round(t)));
                             },
                             1.1),
                         1},
                        {band(
                             x,
                             [&](double t) {
                                 return 720 * std::pow(2, 0.9 * strength(round(t)) + 0.4 * high(round(t)));
                             },
                             2.2),
                         0.55},
                        {band(
                             high_pass(x, 1500), [&](double t) { return 2600 + 900 * low(round(t)); }, 0.7),
                         0.25}});
        });
        (side ? out.right : out.left) = envelope(air, strength);
    }
    return out;
}

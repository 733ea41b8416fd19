// Things that go into a pocket, and work with a spade.
#include <algorithm>

#include "sound/lib/recipe.h"

SOUND(item_pickup) {
    Signal out = silence(0.25);
    add(out, cloth(random, 0.13, 1400), 0.0, 0.7);
    add(out, struck(wood(random, 380, 0.03, 10), 1, 0.4, random, 0.06), 0.004, 0.7);
    add(out, thud(random, 210, 3, 0.045), 0.1, 0.8);
    add(out, clack(random, 1800, 0.025, 4500, 2), 0.115, 0.25);
    return fade_ends(cut(std::move(out), 0.25), 0, 0.05);
}

SOUND(key_pickup) {
    Signal out = silence(0.4);
    for (int i = 0; i < 15; i++) {
        // The first three clinks are an even run at 2, 16 and 30 ms. The other twelve fall
        // anywhere from 52 to 262 ms and in no order, which is fine because every clink is mixed
        // in at its own time.
        const double at = 0.002 + (i < 3 ? i * 0.014 : 0.05 + random.between(0, 0.21));
        // The level falls with the start time and not with the index, since the times are
        // unordered. A clink at 0.262 s gets a factor of exp(-0.524), about 0.59.
        add(out, clink(random, random.octaves(2700, 5600), random.between(0.04, 0.13)), at,
            random.between(0.25, 1) * std::exp(-at * 2));
    }
    add(out, clack(random, 2300, 0.04, 5000, 3), 0, 0.35);
    add(out, cloth(random, 0.2, 1500), 0.1, 0.06);
    return fade_ends(cut(std::move(out), 0.4), 0, 0.06);
}

SOUND(cash_pickup) {  // eight notes under a thumb
    Signal out = silence(0.3);
    double at = 0.002;
    for (int i = 0; i < 8; i++) {
        // One pitch steers the whole flap: at 3000 Hz the band runs from 2400 up to 3900 in 12 ms
        // and back down to 2100 at 50 ms, as a note bends and springs back.
        const double pitch = random.between(2300, 3900);
        const Signal flap = band(noise(0.07, random),
                                 glide({{0, pitch * 0.8}, {0.012, pitch * 1.3}, {0.05, pitch * 0.7}}), 0.55);
        layer(out, envelope(flap, strike(0.005, random.between(0.035, 0.06))), at,
              random.between(0.45, 1) * (i == 7 ? 1.1 : 0.8));
        add(out, puff(random, 0.04, random.between(420, 800), 0.7, strike(0.003, 0.03)), at, 0.5);
        // Moved on after both the flap and its puff, so these share a start. The gaps shrink from
        // about 30 ms to 12 ms and the eighth note starts near 0.14 s, at the latest 0.17 s. With
        // 70 ms of flap it still ends inside the 0.3 s.
        at += 0.03 * std::pow(0.86, i) * random.between(0.8, 1.2);
    }
    add(out, clink(random, 4180, 0.16), 0.075, 0.16);
    return fade_ends(in_room(out, {0.15, 0.5, 0.25, 0.002, 7000, 400}, 0.2, 0.3), 0, 0.07);
}

SOUND(wood_pickup) {
    Signal out = silence(0.3);
    for (double at : {0.001, 0.11}) {
        // The start time also tells the two knocks apart: 0.001 gives 320 Hz at full level, 0.11
        // gives 410 Hz at 0.7. Moving the second knock to 0.1 or earlier would turn it into a copy
        // of the first.
        add(out, struck(wood(random, at > 0.1 ? 410 : 320, 0.08, 16), 0.6, 0.6, random, 0.15), at,
            at > 0.1 ? 0.7 : 1);
        add(out, puff(random, 0.02, random.between(1600, 2600), 0.7, fall(0.012)), at, 0.35);
    }
    add(out, scrape(random, 0.06, 700, 1200), 0.03, 0.15);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.07);
}

SOUND(stone_pickup) {
    Signal out = silence(0.3);
    for (double at : {0.001, 0.052, 0.135}) {
        // Here too the time picks the level: the knocks at 0.001 and 0.052 stay at 1, and the one
        // at 0.135 drops to 0.6. A new body is made in each pass, so the three stones differ in
        // pitch.
        add(out, struck(wood(random, random.between(1050, 1700), 0.025, 16), 0.2, 1, random, 0.05), at,
            at > 0.1 ? 0.6 : 1);
        add(out, puff(random, 0.012, random.between(2800, 4800), 0.8, fall(0.007)), at, 0.5);
    }
    add(out, crumbs(random, 0.3, 26, 1500, 7000, [&] { return 0.01 + random.wait(0.06); }), 0, 0.35);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.06);
}

static Sound tools(Dice& random, double pitch) {
    Signal out = silence(0.3);
    for (int i = 0; i < 5; i++) {
        // The first bar hits at 1 ms and full level, to give the sound a clear start. The other
        // four scatter between 21 and 171 ms at 0.3 to 0.7. With a pitch of 980 the bars lie
        // between 735 and 1568 Hz.
        const double at = 0.001 + (i ? 0.02 + random.between(0, 0.15) : 0);
        add(out,
            struck(bar(random, pitch * random.between(0.75, 1.6), random.between(0.08, 0.18)), 0.25, 0.8,
                   random, 0.2),
            at, i ? random.between(0.3, 0.7) : 1);
    }
    add(out, thud(random, 260, 1.5, 0.04), 0, 0.4);
    add(out, cloth(random, 0.12, 1200), 0.12, 0.12);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.08);
}
SOUND(tools_pickup_1) { return tools(random, 980); }
SOUND(tools_pickup_2) { return tools(random, 1240); }

// Played nine times as fast: half a second of a cell that fills itself. Nothing above 2.2 kHz here.
SOUND(cell_pickup) {
    // Times and pitches in here are for the slow sound: 5 s is heard as 0.56 s, and 262 Hz as 2358
    // Hz. A limit of 2.2 kHz comes out at 19.8 kHz.
    const double length = 5;
    // Three layers follow this one curve and so climb together. At 3.4 s the tone is at 235 Hz,
    // the sine at 3.02 times that, about 710 Hz, and the noise band at 1175 Hz. The 3.02 keeps the
    // sine slightly off a true third harmonic.
    const Curve rises = glide({{0, 76}, {3.4, 235}, {5, 262}});
    Signal out = silence(length);
    add(out, bent_sine(length, rises, 2.01, [](double t) { return 1.6 * std::exp(-t * 0.35); }));
    add(out,
        envelope(sine(length, [&](double t) { return rises(t) * 3.02; }),
                 [](double t) { return 0.3 + 0.3 * std::sin(turn * 3.1 * t); }),
        0, 0.35);
    add(out,
        band(
            noise(length, random), [&](double t) { return rises(t) * 5; }, 2.5),
        0, 0.3);
    for (int i = 0; i < 26; i++)
        add(out, thud(random, random.between(180, 420), 3, 0.2), random.between(0, 3.6),
            0.12);  // becomes crackle
    // The level reaches full at 0.25 s, where min holds it, and falls from 2.6 s on. At 3.6 s it
    // is down to 0.18 while the pitch still climbs, so the rise seems to slip away.
    out = envelope(cut(std::move(out), length), [](double t) {
        return std::pow(std::min(1.0, t / 0.25), 1.5) * (t > 2.6 ? std::exp(-(t - 2.6) * 1.7) : 1);
    });
    return fade_ends(low_pass_steep(low_pass_steep(std::move(out), 1700), 1900), 0, 0.4);
}

SOUND(dig) {
    Signal out = silence(0.4);
    add(out, clack(random, random.between(1500, 1950), 0.05, 4200, 2), 0.001, 0.3);
    // One curve weighs all the grains, so the grit grows and fades as a single push. It spans 0.18
    // s to cover the latest grain start, 0.17 s. If one changes, change the other.
    const Curve push = swell(0.18);
    Signal grit = silence(0.2);
    for (int i = 0; i < 260; i++) {
        const double at = random.between(0, 0.17);
        add(grit, puff(random, 0.006, random.octaves(900, 6500), 1.6, fall(0.005)), at,
            random.rare(2) * push(at));
    }
    layer(out, grit, 0.003, 0.9);
    // The blade comes to rest while the grit is still running: the thud falls at 0.11 to 0.15 s,
    // before the last grains.
    add(out, thud(random, random.between(115, 150), 4, 0.07), random.between(0.11, 0.15), 0.8);
    add(out, crumbs(random, 0.4, 40, 400, 2600, [&] { return 0.2 + random.wait(0.05); }), 0, 0.2);
    return fade_ends(cut(std::move(out), 0.4), 0.0005, 0.06);
}

SOUND(dirt_throw) {
    Signal out = silence(0.4);
    add(out, thud(random, random.between(95, 125), 4, 0.08), 0.001, 0.9);
    add(out, thud(random, random.between(140, 180), 4, 0.06), random.between(0.03, 0.06), 0.5);
    add(out, crumbs(random, 0.4, 260, 450, 4200, [&] { return 0.001 + random.wait(0.06); }), 0, 0.8);
    for (int i = 0; i < 5; i++)
        add(out, struck(wood(random, random.octaves(500, 1400), 0.015, 10), 0.4, 0.9, random, 0.03),
            0.05 + random.between(0, 0.2), random.between(0.1, 0.3));  // pebbles
    return fade_ends(cut(std::move(out), 0.4), 0, 0.08);
}

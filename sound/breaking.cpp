// What is struck, cracks and breaks: wood, stone, glass, sheet metal, plants.
#include <algorithm>

#include "sound/lib/recipe.h"

// Shared by recipes from wood to stone and metal, so a change here is heard in many of them.
// tree_falls(), trunk_land and pane_breaks() bring a space of their own.
static const Space street{0.3, 0.45, 0.6, 0.006, 5000, 180};

// ---- wood

SOUND(wood_hit) {
    Signal out = silence(0.25);
    add(out, struck(wood(random, random.between(230, 330), 0.07, 18), 0.5, 0.8, random, 0.18), 0);
    add(out, wood_crack(random, random.octaves(600, 1100), 0.02), 0.001, 0.6);
    add(out, thud(random, random.between(120, 160), 2, 0.05), 0, 0.5);
    add(out, crumbs(random, 0.25, 18, 1500, 6000, [&] { return 0.003 + random.wait(0.025); }), 0, 0.5);
    return fade_ends(in_room(out, street, 0.2, 0.25), 0, 0.06);
}

SOUND(crate_hit) {
    Signal out = silence(0.25);
    add(out, struck(wood(random, random.between(160, 220), 0.09, 16), 1, 0.5, random, 0.2),
        0);  // a hollow box
    add(out, struck(wood(random, random.between(420, 600), 0.03, 12), 0.5, 0.8, random, 0.08), 0, 0.6);
    for (int i = 0; i < 3; i++)
        add(out, thud(random, random.between(260, 420), 1, 0.035), 0.03 + random.wait(0.03),
            random.between(0.1, 0.3));
    return fade_ends(in_room(out, street, 0.2, 0.25), 0, 0.06);
}

// random.wait(mean) crowds the splinters near the start and lets a few trail. The times count from
// zero, so the caller's offset decides where the burst sits.
static Signal splinters(Dice& random, double length, int count, double mean) {
    return crumbs(
        random, length, count, 900, 6500, [&] { return random.wait(mean); }, 2.5);
}

SOUND(crate_break) {
    Signal out = silence(0.7);
    add(out, thud(random, 140, 1.5, 0.09), 0.001);
    // Each crack follows the one before by a random wait, about 0.028 s on average, so the
    // sixteenth comes near 0.42 s. The level runs on the same clock: by then the exponential is
    // below 0.2.
    double at = 0.002;
    for (int i = 0; i < 16; i++, at += random.wait(0.028))
        add(out, wood_crack(random, random.octaves(280, 1300), random.between(0.02, 0.07)), at,
            random.between(0.25, 0.9) * std::exp(-at * 4));
    add(out, splinters(random, 0.7, 420, 0.075), 0.003, 0.9);
    for (int i = 0; i < 7; i++)
        add(out, thud(random, random.between(260, 520), 1, 0.06), 0.16 + random.between(0, 0.36),
            random.between(0.08, 0.25));
    return fade_ends(in_room(out, street, 0.2, 0.7), 0, 0.1);
}

SOUND(fence_hit) {
    Signal out = silence(0.3);
    // Drawn once, because the slats that rattle below take their pitch from it: 400 here gives
    // neighbours between 320 and 520.
    const double slat = random.between(330, 470);
    add(out, struck(wood(random, slat, 0.05, 14), 0.6, 0.7, random, 0.1), 0);
    add(out, thud(random, random.between(120, 170), 2, 0.08), 0.004, 0.5);  // the post
    // Even with the longest gaps the sixth rattle starts at 0.172 s, well inside the 0.3 s, and
    // its level is then down to about 0.11.
    double at = 0.012;
    for (int i = 0; i < 6; i++, at += random.between(0.014, 0.032)) {  // the slats beside it rattle
        add(out, struck(wood(random, slat * random.between(0.8, 1.3), 0.03, 10), 0.7, 0.6, random, 0.06), at,
            0.5 * std::exp(-at * 9));
        add(out, clack(random, random.octaves(1500, 2600), 0.02, 4500, 2), at, 0.15 * std::exp(-at * 9));
    }
    return fade_ends(in_room(out, street, 0.15, 0.3), 0, 0.06);
}

SOUND(fence_break) {
    Signal out = silence(0.7);
    double at = 0.001;
    for (int i = 0; i < 9; i++, at += random.wait(0.02))
        add(out, wood_crack(random, random.octaves(420, 1700), random.between(0.015, 0.05)), at,
            i ? random.between(0.3, 0.8) : 1);
    add(out, splinters(random, 0.7, 260, 0.06), 0.002, 0.8);
    // The random shift is at most 0.015 s against a bounce of 0.055 s, so a bounce starts at least
    // 0.04 s after its own fall. Its level is drawn afresh, but the factor 0.4 caps it at 0.2, the
    // least a fall can have.
    for (double fall : {0.24, 0.31, 0.36, 0.45, 0.5})  // slats on the ground, each bounces once
        for (double bounce : {0.0, 0.055})
            add(out, struck(wood(random, random.between(380, 760), 0.05, 12), 0.7, 0.5, random, 0.1),
                fall + bounce + random.between(0, 0.015), random.between(0.2, 0.5) * (bounce > 0 ? 0.4 : 1));
    return fade_ends(in_room(out, street, 0.2, 0.7), 0, 0.1);
}

// ---- trees

static Signal leaves(Dice& random, double length, int count, const Curve& level) {
    Signal out = silence(length);
    for (int i = 0; i < count; i++) {
        // The longest leaf lasts 0.011 * 1.4 = 0.0154 s, so starting no later than 0.02 s before
        // the end lets each one finish; length must be greater than that. level is read once per
        // leaf, at its start, so it shapes the crowd and not the single leaf.
        const double at = random.between(0, length - 0.02), time = random.between(0.004, 0.011);
        add(out, puff(random, time * 1.4, random.octaves(1800, 8500), 1.4, strike(time * 0.2, time)), at,
            random.rare(2) * level(at));
    }
    return cut(std::move(out), length);
}

static Sound tree_falls(Dice& random) {
    const double length = 1.5;
    Signal out = silence(length);
    double at = 0.003;
    for (int i = 0; i < 13; i++) {  // fibres give way, faster and faster
        add(out, wood_crack(random, random.octaves(240, 900), random.between(0.03, 0.07)), at,
            random.between(0.35, 1) * (i < 2 ? 1 : 0.7));
        // The fixed part of the gap shrinks from 0.11 s to about 0.018 s before the last crack,
        // which comes near 0.78 s on average. The random part keeps the row uneven.
        at += 0.11 * std::pow(0.85, i) + random.wait(0.012);
    }
    // The fall gathers speed: a quarter of the level at 0.4 s, full from 0.8 s. The leaves start
    // at 0.45 s and so reach full level at 1.25 s, in the middle of the range drawn for the thud
    // below.
    const Curve rush = [](double t) { return std::pow(std::min(1.0, t / 0.8), 2); };
    layer(out, leaves(random, 0.95, 1300, rush), 0.45, 0.65);
    const Signal air = band(noise(0.82, random, Noise::pink), glide({{0, 500}, {0.8, 1700}}), 0.5);
    // rush is still at full level when the 0.82 s of air run out; without the short fade the noise
    // would stop with a click.
    layer(out, fade_ends(envelope(air, rush), 0, 0.03), 0.5, 0.3);
    add(out, thud(random, 90, 3, 0.16), random.between(1.22, 1.28), 0.7);
    return fade_ends(in_room(out, {0.6, 0.4, 0.9, 0.01, 4000, 150}, 0.2, length), 0, 0.12);
}

// Both names run one recipe, so only the draws from random can set them apart.
SOUND(tree_fall_1) { return tree_falls(random); }
SOUND(tree_fall_2) { return tree_falls(random); }

SOUND(trunk_land) {
    Signal out = silence(0.8);
    add(out, thud(random, 72, 4, 0.2), 0.001, 1);
    add(out, struck(wood(random, 125, 0.11, 22), 2, 0.5, random, 0.3), 0.002, 0.8);
    for (double at : {0.16, 0.27, 0.33})
        add(out, thud(random, random.between(90, 130), 3, 0.1), at, 0.45 * std::exp(-at * 3));
    add(out, crumbs(random, 0.8, 120, 500, 4500, [&] { return 0.01 + random.wait(0.13); }), 0, 0.5);
    add(out, leaves(random, 0.5, 220, fall(0.5)), 0.02, 0.2);
    return fade_ends(in_room(out, {0.5, 0.35, 0.9, 0.01, 3500, 80}, 0.25, 0.8), 0, 0.12);
}

SOUND(trunk_break) {
    Signal out = silence(0.7);
    double at = 0.001;
    for (int i = 0; i < 7; i++, at += random.wait(0.022))
        add(out, wood_crack(random, random.octaves(170, 620), random.between(0.05, 0.1)), at,
            i ? random.between(0.35, 0.8) : 1);
    add(out, thud(random, 105, 2, 0.12), 0.002, 0.8);
    add(out, splinters(random, 0.7, 340, 0.09), 0.002, 0.7);
    // The last fibres tear.
    Signal tear = silence(0.25);
    // One pulse every 2 to 9 ms, some 44 in all, makes up the force alone. The ring below sends
    // the whole row through a single body, so it is one piece of wood that tears and not a string
    // of separate knocks.
    for (double t = 0; t < 0.24; t += random.between(0.002, 0.009))
        add(tear, force(0.3, 0.8, random), t, random.between(0.3, 1));
    layer(out, ring(wood(random, 520, 0.02, 14), envelope(tear, swell(0.25)), 0.27), 0.12, 0.4);
    return fade_ends(in_room(out, street, 0.2, 0.7), 0, 0.1);
}

static Sound rustles(Dice& random) {
    // A branch gives way and swings back.
    Signal out = silence(0.4);
    // The leaves that swing back start here and last 0.22 s, so they can reach 0.42 s; the cut at
    // the end trims them to 0.4.
    const double back = random.between(0.15, 0.2);
    add(out, leaves(random, 0.22, 260, swell(0.2, 0.8)), 0);
    layer(out, cloth(random, 0.2, random.between(900, 1400)), 0, 0.3);
    add(out, high_pass(leaves(random, 0.22, 200, swell(0.2, 1.5)), 3000), back, random.between(0.5, 0.8));
    for (int i = 0; i < 4; i++)
        add(out, wood_crack(random, random.octaves(700, 2200), 0.015), random.between(0.02, 0.3),
            random.between(0.15, 0.45));
    return fade_ends(cut(std::move(out), 0.4), 0, 0.08);
}

SOUND(rustle_1) { return rustles(random); }
SOUND(rustle_2) { return rustles(random); }

// ---- soft things

SOUND(eat) {
    Signal out = silence(0.6);
    add(out,
        crumbs(
            random, 0.6, 40, 900, 5200, [&] { return 0.002 + random.wait(0.022); }, 1.5),
        0);
    add(out, thud(random, 300, 1.2, 0.035), 0.002, 0.5);
    for (double chew : {0.19, 0.33, 0.47}) {
        // fabs folds the spread to one side, so no bubble starts before its chew.
        for (int i = 0; i < 16; i++)
            add(out, bubble(random, random.octaves(380, 1900)), chew + std::fabs(random.normal()) * 0.022,
                random.rare(2) * 0.5);
        add(out, puff(random, 0.06, random.between(700, 1300), 0.7, strike(0.012, 0.045)), chew, 0.3);
    }
    return fade_ends(cut(std::move(out), 0.6), 0, 0.06);
}

static Sound mushroom_bursts(Dice& random) {
    Signal out = silence(0.5);
    add(out, punch(0.09, random.between(380, 480), random.between(110, 160)), 0, 0.9);
    layer(out, envelope(low_pass(noise(0.12, random), glide({{0, 4200}, {0.05, 900}})), strike(0.0008, 0.07)),
          0, 0.8);
    for (int i = 0; i < 60; i++)
        add(out, bubble(random, random.octaves(350, 2400)), 0.004 + random.wait(0.05), random.rare(2) * 0.4);
    // The spores blow out.
    const Curve blow = swell(0.34, 1.3);
    layer(out, envelope(band(noise(0.36, random), glide({{0, 3800}, {0.3, 1900}}), 0.6), blow), 0.05, 0.13);
    add(out, crumbs(random, 0.5, 60, 1800, 7000, [&] { return 0.06 + random.wait(0.1); }), 0, 0.2);
    return fade_ends(cut(std::move(out), 0.5), 0, 0.1);
}

SOUND(shroom_burst_1) { return mushroom_bursts(random); }
SOUND(shroom_burst_2) { return mushroom_bursts(random); }

// ---- stone and pottery

static Signal stone(Dice& random, double pitch, double time) {
    // Stone is the wood body with a very short ring: callers ask for 0.015 to 0.05 s. The extra
    // 0.03 s gives that ring time to die away.
    Signal out = struck(wood(random, pitch, time, 16), 0.25, 1, random, time + 0.03);
    add(out, puff(random, 0.02, random.between(2200, 4200), 0.7, fall(0.012)), 0, 0.7);
    // With the peak set here, callers can weigh stones against each other by gain alone, whatever
    // pitch and time were drawn.
    return to_peak(std::move(out));
}

SOUND(rock_hit) {
    Signal out = silence(0.25);
    add(out, stone(random, random.between(640, 980), 0.03), 0);
    add(out, stone(random, random.between(1500, 2200), 0.015), 0.0015, 0.5);
    add(out, thud(random, 240, 1, 0.03), 0, 0.4);
    add(out, crumbs(random, 0.25, 34, 1600, 8000, [&] { return 0.002 + random.wait(0.03); }), 0, 0.6);
    return fade_ends(in_room(out, street, 0.2, 0.25), 0, 0.06);
}

SOUND(rock_break) {
    Signal out = silence(1);
    add(out, stone(random, 420, 0.05), 0);
    add(out, thud(random, 80, 2, 0.16), 0, 0.9);
    add(out, envelope(low_pass(noise(0.2, random), glide({{0, 8000}, {0.1, 1200}})), strike(0.0006, 0.12)), 0,
        0.7);
    double at = 0.008;
    for (int i = 0; i < 22; i++, at += random.wait(0.022))
        add(out, stone(random, random.octaves(260, 1500), random.between(0.02, 0.05)), at,
            random.between(0.2, 0.7) * std::exp(-at * 3));
    add(out, debris(random, 1, 0.1, 0.22, 120, false), 0, 0.6);
    add(out, crumbs(random, 1, 260, 900, 7000, [&] { return 0.01 + random.wait(0.18); }), 0, 0.4);
    // The drive comes before the room, so the street answers the driven sound and its answer is
    // not driven in turn. pane_breaks() keeps the same order.
    return fade_ends(in_room(drive(to_peak(std::move(out)), 1.5), street, 0.2, 1), 0, 0.15);
}

static Sound shot_in_masonry(Dice& random) {
    Signal out = silence(0.4);
    add(out, stone(random, random.between(520, 900), 0.025), 0);
    add(out, envelope(low_pass(noise(0.1, random), glide({{0, 9000}, {0.03, 1500}})), strike(0.0004, 0.05)),
        0, 0.7);
    add(out, punch(0.06, 360, 140), 0, 0.5);
    // A coin toss picks the wait: half of the crumbs burst off with a mean of 0.02 s, the others
    // straggle with a mean of 0.1 s.
    add(out,
        crumbs(random, 0.4, 60, 1100, 7500,
               [&] { return 0.003 + random.wait(random.chance(0.5) ? 0.02 : 0.1); }),
        0, 0.6);
    for (int i = 0; i < 5; i++)  // plaster reaches the ground
        add(out, stone(random, random.octaves(700, 2200), 0.015), 0.12 + random.between(0, 0.2),
            random.between(0.06, 0.2));
    return fade_ends(in_room(out, street, 0.22, 0.4), 0, 0.1);
}

SOUND(building_hit_1) { return shot_in_masonry(random); }
SOUND(building_hit_2) { return shot_in_masonry(random); }
SOUND(building_hit_3) { return shot_in_masonry(random); }

SOUND(ornament_break) {
    Signal out = silence(0.5);
    // The ranges of the partials do not overlap, so their order holds: a pitch of 1000 gives 1500
    // to 1800, 2200 to 2800 and 3200 to 4000, each shorter and weaker than the one below it. The
    // ratios are drawn again on each call, which gives each sherd a tuning of its own.
    const auto sherd = [&](double pitch, double time) {
        return struck({{pitch, time, 1},
                       {pitch * random.between(1.5, 1.8), time * 0.8, 0.8},
                       {pitch * random.between(2.2, 2.8), time * 0.6, 0.6},
                       {pitch * random.between(3.2, 4), time * 0.4, 0.4}},
                      0.15, 0.8, random, time * 1.2);
    };
    add(out, thud(random, 230, 1, 0.06), 0, 0.7);
    add(out, puff(random, 0.04, 2600, 0.5, fall(0.025)), 0, 0.8);
    for (int i = 0; i < 44; i++) {
        // About six in ten sherds belong to the first burst; the others start from 0.09 s on. One
        // that is due at 0.45 s or later is dropped and not moved, so fewer than 44 may sound and
        // none pile up at the end.
        const double at = 0.001 + (random.chance(0.6) ? random.wait(0.025) : 0.09 + random.wait(0.09));
        if (at < 0.45)
            add(out, sherd(random.octaves(750, 3600), random.between(0.012, 0.045)), at,
                random.between(0.1, 0.7) * std::exp(-at * 4));
    }
    return fade_ends(in_room(out, street, 0.18, 0.5), 0, 0.1);
}

// ---- glass

static Signal pane_breaks(Dice& random, double length, double body, int shards, double low, double high) {
    // The room and the closing fade are already in what this returns, so lamp_break can mix it in
    // without giving the glass a room again.
    Signal out = silence(length);
    add(out, envelope(low_pass(noise(0.05, random), 9000), fall(0.03)), 0);
    add(out, struck(sheet(random, body, 4000, 24, 0.05), 0.4, 1, random, 0.1), 0, 0.8);
    add(out, punch(0.06, 300, 120), 0, 0.5);
    add(out, glass_shards(random, length, shards, low, high, 0.09, 0.05, 0.16), 0, 0.55);
    add(out, envelope(high_pass(noise(length, random), 4500), strike(0.004, 0.45)), 0.002, 0.16);
    out = drive(to_peak(std::move(out)), 1.7);
    return fade_ends(in_room(out, {0.3, 0.6, 0.5, 0.005, 8000, 400}, 0.2, length), 0, 0.2);
}

SOUND(glass_break_1) { return pane_breaks(random, 0.7, 240, 420, 2300, 11500); }
SOUND(glass_break_2) { return pane_breaks(random, 0.7, 300, 380, 2000, 10500); }

SOUND(lamp_break) {
    Signal out = silence(0.7);
    add(out, pane_breaks(random, 0.6, 620, 160, 3000, 11500), 0, 0.8);
    // The tube under it hums out.
    const Body tube = sheet(random, 310, 5200, 18, 0.45, 0.4, 0.7);
    add(out, struck(tube, 0.5, 0.6, random, 0.6), 0, 0.6);
    for (int i = 0; i < 26; i++)
        add(out, force(0.1, 1, random), 0.01 + random.wait(0.05), random.between(1, 5));  // sparks
    return fade_ends(cut(std::move(out), 0.7), 0, 0.15);
}

// ---- metal

SOUND(metal_hit) {
    // Two blows 0.8 to 2 ms apart go into one signal and ring the same plate. Adding two finished
    // hits instead would draw two different plates.
    Signal blows = force(0.15, 1.2, random);
    add(blows, force(0.3, 1, random), random.between(0.0008, 0.002), 0.5);
    Signal out =
        to_peak(ring(sheet(random, random.between(320, 460), 10500, 70, 0.2, 0.22, -0.05), blows, 0.3));
    add(out, envelope(high_pass(noise(0.03, random), 1800), fall(0.014)), 0, 0.9);
    add(out, punch(0.04, 420, 210), 0, 0.35);
    // The plate is rung for 0.3 s but only 0.2 s is kept; the fade over the last 0.07 s hides the
    // cut.
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.6), 0.2), 0, 0.07);
}

SOUND(metal_clank) {
    Signal out = silence(0.4);
    // One pitch ties the parts together: at 250 the dull knock lies at 400 and the rebound at 325.
    // The rebound also rings for only about a third of the time.
    const double pitch = random.between(210, 300);
    add(out, struck(sheet(random, pitch, 5200, 34, 0.34, 0.4, 0.35), 0.4, 0.8, random, 0.4), 0);
    add(out, struck(wood(random, pitch * 1.6, 0.05, 10), 0.5, 0.6, random, 0.1), 0, 0.4);
    const double rebound = random.between(0.07, 0.12);
    add(out, struck(sheet(random, pitch * 1.3, 5600, 24, 0.12, 0.4, 0.3), 0.4, 0.8, random, 0.2), rebound,
        0.3);
    return fade_ends(in_room(out, street, 0.15, 0.4), 0, 0.1);
}

// A drum full of petrol: it hardly rings, it gulps.
SOUND(tank_hit) {
    Signal out = silence(0.4);
    // The thud follows this pitch and lies just below it, at 120 for a pitch of 150. The sheet
    // rings for less than half as long as the one in metal_clank, which leaves room for the
    // bubbles that start between 0.05 and 0.25 s.
    const double pitch = random.between(125, 165);
    add(out, struck(sheet(random, pitch, 3400, 34, 0.16, 0.7, 0.4), 0.3, 0.9, random, 0.3), 0);
    add(out, puff(random, 0.03, 3200, 0.6, fall(0.012)), 0, 0.6);
    add(out, thud(random, pitch * 0.8, 2, 0.1), 0, 0.7);
    for (int i = 0; i < 9; i++)
        add(out, bubble(random, random.octaves(140, 420)), 0.05 + random.between(0, 0.2),
            random.between(0.1, 0.35));
    return fade_ends(in_room(out, street, 0.2, 0.4), 0, 0.1);
}

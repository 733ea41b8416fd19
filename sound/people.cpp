// What people do with their feet, their clothes and their bodies.
#include <algorithm>

#include "sound/lib/recipe.h"

// ---- steps: heel, then sole

static Signal hard_step(Dice& random, double heel_low, double heel_high, double body, double grit) {
    Signal out = silence(0.2);
    // One contact of shoe and ground: a knock, a short thump of noise around body, and sixteen
    // grains strewn after it. grit scales the grains alone; asphalt asks for 0.4, concrete for
    // 0.16.
    const auto land = [&](double at, double level, double pitch) {
        add(out, struck(wood(random, pitch, 0.03), 0.9, 0.6, random, 0.08), at, level * 0.8);
        layer(out, envelope(band(noise(0.06, random), body, 0.45), strike(0.0008, 0.035)), at, level * 0.6);
        for (int i = 0; i < 16; i++)
            add(out, puff(random, 0.006, random.octaves(1500, 7000), 2, fall(0.005)), at + random.wait(0.016),
                level * random.rare(1.6) * grit);
    };
    land(0.002, 1, random.between(heel_low, heel_high));
    // The sole follows the heel by 45 to 90 milliseconds, weaker and half as high again: on
    // asphalt the heel is drawn from 190 to 300, the sole from 285 to 450.
    land(random.between(0.045, 0.09), random.between(0.3, 0.7), random.between(heel_low, heel_high) * 1.5);
    layer(out, envelope(band(noise(0.08, random), 3200, 0.6), swell(0.08, 2)), 0.05, 0.05);
    // The cut comes first, so that the fade lies on the last 0.05 seconds that remain. The other
    // way round the cut could take the fade away and leave a click.
    return fade_ends(cut(std::move(out), 0.2), 0, 0.05);
}

static Sound asphalt(Dice& random) { return hard_step(random, 190, 300, 950, 0.4); }
// Harder, cleaner, with a small room around it.
static Sound concrete(Dice& random) {
    const Signal step = hard_step(random, 270, 430, random.between(1200, 1900), 0.16);
    // hard_step has already faded its end, but the room adds a tail of its own, so the ends are
    // faded again. The room is drawn anew for each step, within narrow limits.
    return fade_ends(
        in_room(step, {random.between(0.2, 0.35), 0.6, random.between(0.25, 0.45), 0.003, 7000, 250}, 0.5,
                0.2),
        0, 0.05);
}

static Sound grass(Dice& random) {
    Signal out = silence(0.2);
    layer(out,
          envelope(band(noise(0.1, random, Noise::pink), random.between(260, 350), 0.5), strike(0.005, 0.06)),
          0.002, 0.55);
    layer(out, envelope(band(noise(0.12, random), random.between(1200, 1800), 0.5), strike(0.012, 0.08)),
          0.008, 0.25);
    for (int i = 0; i < 46; i++) {  // stalks
        // The absolute value of a bell curve crowds the stalks around the moment of contact and
        // thins them out afterwards.
        const double at = 0.002 + std::fabs(random.normal()) * 0.045, time = random.between(0.002, 0.009);
        // A stalk this late would run into the end of the 0.2 seconds, so it is dropped and not
        // drawn again. A step may therefore have fewer than 46.
        if (at > 0.17) continue;
        add(out,
            puff(random, time * 2, random.octaves(1900, 7500), random.between(0.8, 2.5),
                 strike(time * 0.3, time * 1.4)),
            at, random.rare(1.6) * 0.4);
    }
    return fade_ends(cut(std::move(out), 0.2), 0.001, 0.05);
}

static Sound shallow_water(Dice& random) {
    Signal out = silence(0.2);
    // The filter closes from 4200 to 1500 within 0.04 seconds, so the splash opens bright and
    // dulls while it dies away.
    layer(out, envelope(low_pass(noise(0.12, random), glide({{0, 4200}, {0.04, 1500}})), strike(0.003, 0.08)),
          0.001, 0.7);
    layer(out, envelope(low_pass(noise(0.1, random, Noise::pink), 380), strike(0.004, 0.06)), 0.001, 0.5);
    for (int i = 0; i < 60; i++) {
        const double pitch = random.octaves(450, 4200);
        add(out, bubble(random, pitch), 0.006 + random.wait(0.045), random.rare(2) * 0.3);
    }
    // The function gives the crumbs their times, none before 0.02, so the drops fall back after
    // the splash. That is why the layer itself is added at 0.
    add(out, crumbs(random, 0.2, 40, 2500, 9000, [&] { return 0.02 + std::fabs(random.normal()) * 0.05; }), 0,
        0.35);
    return fade_ends(cut(std::move(out), 0.2), 0.0005, 0.05);
}

// Both takes of each ground come from one recipe and differ only in what random gives them, so a
// change to the recipe reaches both.
SOUND(step_asphalt_1) { return asphalt(random); }
SOUND(step_asphalt_2) { return asphalt(random); }
SOUND(step_concrete_1) { return concrete(random); }
SOUND(step_concrete_2) { return concrete(random); }
SOUND(step_grass_1) { return grass(random); }
SOUND(step_grass_2) { return grass(random); }
SOUND(step_ocean_1) { return shallow_water(random); }
SOUND(step_ocean_2) { return shallow_water(random); }

// ---- bodies

static Sound falls(Dice& random) {
    Signal out = silence(0.4);
    // The second blow and its cloth both hang on this time. Drawn twice, they would drift apart
    // and sound like two separate things.
    const double second = random.between(0.055, 0.1);
    add(out, thud(random, random.between(92, 120), 3, 0.09), 0.003);
    add(out, thud(random, random.between(150, 195), 2, 0.06), second, random.between(0.4, 0.65));
    add(out, cloth(random, 0.16, 1100), 0, 0.3);
    add(out, cloth(random, 0.12, 1700), second + 0.015, 0.22);
    add(out, crumbs(random, 0.4, 24, 1500, 5500, [&] { return 0.01 + random.wait(0.05); }), 0, 0.2);
    return fade_ends(cut(std::move(out), 0.4), 0, 0.08);
}

SOUND(body_fall_1) { return falls(random); }
SOUND(body_fall_2) { return falls(random); }

// Heard from inside: two soft blows on a skin, twice.
SOUND(heartbeat) {
    Signal out = silence(1.6);
    // The beats are 0.77 seconds apart, about 78 a minute. In each, the second blow comes 0.24
    // later, lower and at 0.75. The last one falls at 1.02 and has more than half a second left to
    // die away.
    for (const double at : {0.01, 0.78}) {
        add(out, thud(random, random.between(74, 80), 9, 0.13), at, 1);
        add(out, puff(random, 0.08, 260, 0.6, fall(0.05)), at, 0.12);
        add(out, thud(random, random.between(58, 64), 12, 0.16), at + 0.24, 0.75);
    }
    return fade_ends(in_room(out, {.time = 0.4, .top = 700}, 0.2, 0.3), 0.002, 0.2);
}

SOUND(body_hit_wall) {
    // A flat slap, and the wall answers like a large drum.
    Signal out = silence(0.4);
    // The first three layers start within 2 milliseconds and so are heard as one blow. They go
    // from high and short to low and long: 1100 to 1700 for the slap, 170 to 220 for the body, 62
    // to 80 for the wall.
    add(out, puff(random, 0.05, random.between(1100, 1700), 0.5, fall(0.03)), 0, 0.8);
    add(out, thud(random, random.between(170, 220), 1, 0.05), 0.001, 0.7);
    add(out, struck(wood(random, random.between(62, 80), 0.2, 24), 2, 0.4, random, 0.35), 0.002, 0.8);
    add(out, cloth(random, 0.14, 1500), 0.06, 0.15);
    add(out, debris(random, 0.4, 0.05, 0.07, 12, false), 0, 0.35);
    return fade_ends(in_room(out, {0.4, 0.4, 0.5, 0.004, 3000, 120}, 0.35, 0.4), 0, 0.1);
}

SOUND(body_hit_by_car) {
    Signal out = silence(0.5);
    add(out, thud(random, random.between(85, 110), 3, 0.12), 0.001);
    add(out, struck(sheet(random, random.between(110, 150), 3200, 36, 0.2, 0.5, 0.4), 2.5, 0.5, random, 0.4),
        0.001, 0.8);
    add(out, cloth(random, 0.15, 1200), 0.0, 0.3);
    // The body meets the metal a second time, 0.13 to 0.19 seconds later. Thud and sheet share the
    // time so that they stay one contact.
    const double roll = random.between(0.13, 0.19);
    add(out, thud(random, random.between(140, 190), 2, 0.06), roll, 0.4);
    add(out, struck(sheet(random, 190, 3500, 24, 0.12), 2, 0.5, random, 0.2), roll, 0.25);
    // The sum is brought to a fixed peak before it is driven. How hard drive bites would otherwise
    // depend on how the random layers happened to add up.
    return fade_ends(
        in_room(drive(to_peak(std::move(out)), 1.4), {0.3, 0.4, 0.6, 0.006, 4000, 120}, 0.2, 0.5), 0, 0.12);
}

// ---- weapons in the hand, doors that stay shut

SOUND(weapon_draw) {
    Signal out = silence(0.3);
    add(out, cloth(random, 0.14, 1500), 0.001, 0.55);
    add(out, scrape(random, 0.07, 1500, 3000), 0.05, 0.3);
    add(out, clack(random, 1300, 0.05, 3800, 3), 0.13, 1);
    add(out, clack(random, 2100, 0.04, 5000, 2), 0.175, 0.4);
    return fade_ends(in_room(out, {0.2, 0.5, 0.3, 0.003, 5000, 250}, 0.2, 0.3), 0, 0.06);
}

SOUND(weapon_holster) {
    Signal out = silence(0.3);
    add(out, clack(random, 1000, 0.04, 3200, 2), 0.001, 0.5);
    add(out, cloth(random, 0.2, 1000), 0.01, 0.6);
    // The scrape falls from 2200 to 1100 here, while in weapon_draw it rises from 1500 to 3000.
    // The direction tells putting away from pulling out.
    add(out, scrape(random, 0.08, 2200, 1100), 0.06, 0.25);
    add(out, thud(random, 240, 2, 0.05), 0.15, 0.8);
    add(out, clack(random, 1700, 0.03, 4200, 3), 0.16, 0.3);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.06);
}

SOUND(door_locked) {
    Signal out = silence(0.4);
    // The gaps are uneven, 0.104 and 0.125 seconds, as a hand would rattle. In each try the handle
    // clacks first, and 22 milliseconds later the door thuds and its sheet rings.
    for (double at : {0.001, 0.105, 0.23}) {
        add(out, clack(random, random.between(1100, 1500), 0.05, 3500, 3, 0.008), at, random.between(0.7, 1));
        add(out, thud(random, random.between(170, 220), 1.5, 0.05), at + 0.022, 0.6);
        add(out, struck(sheet(random, 260, 4500, 24, 0.08), 1, 0.6, random, 0.12), at + 0.022, 0.25);
    }
    return fade_ends(in_room(out, {0.2, 0.5, 0.4, 0.004, 4000, 200}, 0.2, 0.4), 0, 0.08);
}

// ---- being served

SOUND(serve_restaurant) {
    Signal out = silence(1);
    const auto plate = [&](double pitch) {
        Body china;
        // Each partial comes twice, the second a little sharp, so the pair beats: 1500 against
        // 1500 * 1.004 = 1506 throbs six times a second. Higher partials start weaker and die
        // sooner; at ratio 3.83 the time is 0.09 / 1.96 = 0.046.
        for (double ratio : {1.0, 1.94, 2.71, 3.83, 5.2, 6.6})
            for (double beat : {1.0, random.between(1.002, 1.007)})
                china.push_back({pitch * ratio * beat, 0.09 * std::pow(ratio, -0.5), std::pow(ratio, -0.3)});
        return struck(china, 0.2, 0.6, random, 0.14);
    };
    for (double at : {0.002, 0.06, 0.075, 0.17})
        add(out, plate(random.between(1350, 2100)), at, random.between(0.4, 1));
    add(out, thud(random, 210, 1.5, 0.05), 0.004, 0.5);
    for (double chew : {0.34, 0.5}) {
        // chew is already in the times the function gives, so the layer is added at 0. Adding it
        // at chew would shift the crumbs twice.
        add(out,
            crumbs(
                random, 1, 26, 900, 5200, [&] { return chew + random.wait(0.018); }, 1.5),
            0, 0.5);
        for (int i = 0; i < 9; i++)
            add(out, bubble(random, random.octaves(380, 1500)), chew + std::fabs(random.normal()) * 0.025,
                0.12);
    }
    add(out, clack(random, 900, 0.06, 3200, 3), 0.66, 0.6);
    for (double at : {0.7, 0.705}) add(out, clink(random, random.between(2100, 2500), 0.22), at, 0.4);
    add(out, thud(random, 170, 2, 0.07), 0.83, 0.5);
    return fade_ends(in_room(out, {0.35, 0.5, 0.4, 0.004, 6000, 250}, 0.25, 1), 0, 0.1);
}

// A strip of plaster comes off its roll in jerks, is torn, laid on and patted down, while a monitor counts
// two beats of a heart.
SOUND(serve_hospital) {
    Signal out = silence(1);
    for (const double at : {0.002, 0.62}) {  // through its own little box
        const Signal tone = mix({{sine(0.07, 985), 1}, {sine(0.07, 1970), 0.35}, {sine(0.07, 2958), 0.15}});
        const Signal beep = envelope(tone, line({{0, 0}, {0.004, 1}, {0.05, 0.7}, {0.07, 0}}));
        layer(out, beep, at, 0.14);
        layer(out, ring(wood(random, 420, 0.04, 12), beep, 0.16), at, 0.14);
    }
    // Runs along with the jerks and ends where the strip tears. Four jerks with their pauses take
    // 0.168 to 0.4 seconds, so the tear starts between 0.258 and 0.49, before the cloth at 0.5.
    // Longer or more jerks would push it into the patting.
    double at = 0.09;
    for (int jerk = 0; jerk < 4; jerk++) {  // each a run of small cracks that grows tighter and higher
        const double long_for = random.between(0.03, 0.06), pitch = random.between(1100, 1500) + 260 * jerk;
        // The factor sinks from 1.3 towards 0.3 but never reaches zero, so the steps shrink and
        // the loop still ends.
        for (double in = 0; in < long_for; in += random.between(0.0015, 0.005) * (1.3 - in / long_for))
            add(out,
                struck(wood(random, pitch * random.between(0.8, 1.3), 0.008, 6), 0.15, 0.8, random, 0.02),
                at + in, random.between(0.15, 0.6) * (0.5 + in / long_for));
        at += long_for + random.between(0.012, 0.04);
    }
    add(out,
        crumbs(
            random, 0.1, 30, 2200, 7500, [&] { return random.wait(0.014); }, 1.5),
        at, 0.9);  // torn
    add(out, cloth(random, 0.14, 900), 0.5, 0.4);
    for (const double pat : {0.6, 0.72, 0.82}) {
        add(out, thud(random, random.between(190, 260), 3, 0.05), pat, random.between(0.6, 0.9));
        add(out, cloth(random, 0.06, 1500), pat, 0.25);
    }
    return fade_ends(in_room(out, {0.4, 0.5, 0.45, 0.004, 6000, 250}, 0.2, 1), 0, 0.1);
}

// Leaves brush past with every stride; stalks bend, and now and then a twig gives way.
SOUND(rustle_loop) {
    const double length = 4;
    Signal ring = silence(length), stalks = silence(length);
    const int strides = 11;
    for (int stride = 0; stride < strides; stride++) {
        // Strides are about 0.36 seconds apart, each shifted by up to 12 percent of that. The
        // first can start at -0.044, and the scatter below reaches further still, past either end,
        // hence add_round in place of add.
        const double at = (stride + random.between(-0.12, 0.12)) * length / strides,
                     weight = random.between(0.5, 1), wide = random.between(0.05, 0.1);
        for (int i = 0; i < 75; i++) {
            const double time = random.between(0.004, 0.02);
            add_round(ring,
                      puff(random, time * 1.4, random.octaves(1100, 7000), 1.4, strike(time * 0.25, time)),
                      at + wide * random.normal(), random.rare(2.5) * weight);
        }
        for (int i = 0; i < 5; i++)
            add_round(stalks,
                      struck(wood(random, random.octaves(260, 900), 0.03, 8), random.between(0.6, 2), 0.8,
                             random, 0.06),
                      at + wide * random.normal(), weight * random.rare(1.5));
        if (random.chance(0.35))
            add_round(stalks, wood_crack(random, random.octaves(600, 1600), 0.02),
                      at + random.between(0, 0.08), weight);
    }
    for (int i = 0; i < 130; i++)  // what swings back
        add_round(ring, puff(random, 0.02, random.octaves(1500, 6000), 1.2, strike(0.004, 0.015)),
                  random.between(0, length), 0.3 * random.rare(2));
    // Leaves and stalks are brought to the same power one by one, so the balance of 1 to 0.5 holds
    // whatever random gave. There is no fade at the ends, since in a loop it would be heard as a
    // gap at each return.
    return mix({{to_power(ring, 0.2), 1}, {to_power(stalks, 0.2), 0.5}});
}

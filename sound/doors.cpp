// Doors of houses and cars.
#include "sound/lib/recipe.h"

static const Space hallway{0.35, 0.4, 0.55, 0.006, 2600, 90};

SOUND(door_close) {
    Signal out = silence(0.5);
    add(out, clack(random, 1400, 0.05, 3800, 3, 0.007), 0.001, 0.3);  // latch
    add(out, struck(wood(random, 96, 0.12, 26), 1.6, 0.6, random, 0.4), 0.016);
    layer(out, envelope(low_pass(noise(0.15, random, Noise::pink), 1400), strike(0.002, 0.07)), 0.015, 0.55);
    add(out, clack(random, 1050, 0.06, 3000, 3, 0.011), 0.04, 0.22);
    for (int i = 0; i < 4; i++)
        add(out, struck(wood(random, random.between(220, 420), 0.03, 7), 1, 0.5, random, 0.06),
            0.05 + random.wait(0.03), random.between(0.05, 0.16));
    return fade_ends(in_room(out, hallway, 0.35, 0.5), 0, 0.15);
}

SOUND(door_open) {
    Signal out = silence(0.5);
    add(out, clack(random, 1250, 0.05, 3600, 3, 0.008), 0.001, 0.9);  // handle
    add(out, clack(random, 800, 0.06, 2600, 2), 0.05, 0.6);
    add(out, struck(wood(random, 140, 0.07, 20), 2, 0.4, random, 0.2), 0.075, 0.8);
    // The hinge: dry wood that sticks and lets go, ever faster.
    Signal hinge = silence(0.3);
    // The pulses must outrun 0.28 s or the loop below never ends. Shrinking by 0.975 a step, the
    // gaps add up to 0.011 / 0.025 = 0.44 s, and still to 0.374 s if every random factor were
    // 0.85. With a factor of 0.96 the sum would be about 0.275 s, too short. As it stands some 40
    // pulses fit, the last gaps near 4 ms.
    double gap = 0.011;
    for (double at = 0; at < 0.28; at += gap * random.between(0.85, 1.15), gap *= 0.975)
        add(hinge, force(0.3, 0.6, random), at, random.between(0.5, 1));
    // The pulses alone have no pitch. They set a wood body ringing, and the swell shapes them
    // before that, so the body answers the shaped pulses.
    layer(out, ring(wood(random, 480, 0.03, 16), envelope(hinge, swell(0.3)), 0.33), 0.11, 0.4);
    add(out, cloth(random, 0.25, 500), 0.1, 0.2);  // air
    return fade_ends(in_room(out, hallway, 0.3, 0.5), 0, 0.12);
}

SOUND(car_door_open) {
    Signal out = silence(0.4);
    add(out, clack(random, 1350, 0.05, 3800, 3, 0.006), 0.001, 0.7);
    add(out, thud(random, 210, 1.5, 0.05), 0.045, 0.9);
    // The sheet starts at 0.045 like the thud above, so the two are heard as one blow. Move them
    // together.
    add(out, struck(sheet(random, 230, 4200, 26, 0.09), 1, 0.6, random, 0.15), 0.045, 0.35);
    add(out, scrape(random, 0.13, 500, 900), 0.09, 0.22);
    add(out, clack(random, 620, 0.06, 2200, 2), 0.23, 0.5);  // the stop of the hinge
    return fade_ends(in_room(out, {0.2, 0.4, 0.4, 0.004, 4000, 150}, 0.2, 0.4), 0, 0.08);
}

SOUND(car_door_close) {
    // Drawn once, because thud, sheet metal and air must land at the same moment; a draw for each
    // would smear the blow. The latch stays at 1 ms and so comes 21 to 29 ms earlier, and the
    // rattle starts 12 ms after the slam.
    const double slam = random.between(0.022, 0.03);
    Signal out = silence(0.4);
    add(out, clack(random, random.between(900, 1300), 0.04, 3600, 3, 0.006), 0.001,
        0.45);  // the latch catches
    add(out, thud(random, random.between(80, 98), 2.5, 0.14), slam, 1);
    add(out,
        struck(sheet(random, random.between(135, 190), 3800, 40, 0.26, 0.45, 0.35), 1.2, 0.6, random, 0.32),
        slam, 0.8);
    layer(out, envelope(low_pass(noise(0.14, random, Noise::pink), 1100), strike(0.003, 0.1)), slam,
          0.45);  // rubber, air
    // The window rattles in its door.
    for (double at = slam + 0.012; at < 0.2; at += random.between(0.011, 0.024))
        add(out, clack(random, random.octaves(1300, 3200), 0.03, 5200, 2, 0.004), at,
            0.3 * std::exp(-at * 9) * random.between(0.5, 1));
    return fade_ends(in_room(out, {0.25, 0.4, 0.5, 0.005, 4000, 120}, 0.2, 0.4), 0, 0.1);
}

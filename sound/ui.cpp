// Menus are small mechanics of wood and metal, not tones. Only what the player has earned may sing.
#include "sound/lib/instruments.h"
#include "sound/lib/recipe.h"

// Shared by opening and closing a menu and by buying in a store, so a change here is heard in all
// three.
static const Space small_box{0.2, 0.5, 0.3, 0.003, 6000, 250};

SOUND(ui_move) {
    Signal out = struck(wood(random, random.between(700, 880), random.between(0.013, 0.019), 8), 0.25, 0.3,
                        random, 0.05);
    // A few milliseconds of high noise give the contact its edge; the wood alone would start too
    // softly for a click.
    add(out, envelope(high_pass(noise(0.004, random), 3500), fall(0.0025)), 0, 0.25);
    return fade_ends(cut(std::move(out), 0.05), 0, 0.015);
}

SOUND(item_switch) {
    Signal out = silence(0.08);
    add(out, clack(random, 1500, 0.03, 4200, 2, 0.003), 0.001, 0.7);
    add(out, struck(wood(random, 430, 0.025, 8), 0.6, 0.3, random, 0.05), 0.014, 1);
    add(out, cloth(random, 0.05, 2000), 0.01, 0.2);
    return fade_ends(cut(std::move(out), 0.08), 0, 0.02);
}

// A drawer with a panel on it: it runs, and stops at its catch.
SOUND(ui_menu_open) {
    Signal out = silence(0.3);
    add(out, clack(random, 1300, 0.03, 4000, 2), 0.001, 0.5);
    // The scrape runs from 0.008 for 0.16 seconds and so ends at 0.168, just where the wood stops
    // it. In ui_menu_close the stop at 0.12 is tied to the scrape in the same way, so lengths and
    // stops must be changed together.
    add(out, scrape(random, 0.16, 900, 2600), 0.008, 0.3);
    add(out, cloth(random, 0.17, 1800), 0.005, 0.08);
    add(out, struck(wood(random, 310, 0.05, 12), 1.2, 0.3, random, 0.1), 0.168, 1);
    add(out, clack(random, 1900, 0.05, 4800, 3), 0.17, 0.4);
    return fade_ends(in_room(out, small_box, 0.25, 0.3), 0, 0.07);
}

SOUND(ui_menu_close) {
    Signal out = silence(0.3);
    add(out, scrape(random, 0.12, 2400, 800), 0.001, 0.5);
    add(out, cloth(random, 0.13, 1200), 0.001, 0.3);
    add(out, struck(wood(random, 210, 0.06, 12), 1.6, 0.3, random, 0.12), 0.12, 1);
    add(out, clack(random, 950, 0.05, 3200, 3), 0.122, 0.45);
    return fade_ends(in_room(out, small_box, 0.25, 0.3), 0, 0.07);
}

// A ratchet winds up, something heavy falls into place, two bars ring.
SOUND(ui_build_buy) {
    Signal out = silence(0.6);
    double at = 0;
    // Each tooth is 13 percent higher, a little louder, and comes sooner than the last: the pitch
    // climbs from 900 to about 1658 and the gaps shrink from 0.042. The six gaps add up to 0.197,
    // so with the pause the heavy part falls at about 0.217.
    for (int i = 0; i < 6; i++) {
        add(out, clack(random, 900 * std::pow(1.13, i), 0.025, 3800, 2, 0.003), at, 0.28 + 0.05 * i);
        at += 0.042 * std::pow(0.9, i);
    }
    at += 0.02;
    add(out, clack(random, 620, 0.09, 3000, 3, 0.004), at, 0.8);
    add(out, struck(wood(random, 150, 0.09), 3, 0.2, random, 0.12), at, 0.7);
    // Two notes a fifth apart, the upper one 0.055 later. Within each bar the second partial lies
    // 0.2 percent sharp, which makes 523.25 throb about once a second, and the high partials die
    // first, as in struck metal.
    for (double pitch : {523.25, 784.0}) {
        const Body metal{{pitch, 0.5, 1},
                         {pitch * 1.002, 0.45, 0.4},
                         {pitch * 3.93, 0.16, 0.25},
                         {pitch * 9.2, 0.05, 0.1}};
        add(out, struck(metal, 0.9, 0.05, random, 0.4), at + (pitch > 600 ? 0.055 : 0), 0.3);
    }
    return fade_ends(in_room(out, {0.3, 0.5, 0.4, 0.004, 6000, 250}, 0.25, 0.6), 0, 0.15);
}

SOUND(ui_store_buy) {
    Signal out = silence(0.5);
    add(out, clack(random, 1100, 0.05, 3600, 3, 0.005), 0.001, 0.8);  // key of the till
    add(out, clack(random, 700, 0.06, 2800, 3), 0.05, 0.6);
    for (double at : {0.085, 0.09}) add(out, clink(random, random.between(2050, 2300), 0.26), at, 0.45);
    add(out, scrape(random, 0.1, 700, 1500), 0.11, 0.3);  // drawer
    // The drawer scrapes from 0.11 to 0.21 and hits its stop here. The coins are thrown about from
    // 0.212 on, so they seem shaken by the blow.
    add(out, thud(random, 170, 2, 0.07), 0.21, 0.7);
    for (int i = 0; i < 6; i++)
        add(out, clink(random, random.octaves(3000, 5200), 0.05), 0.212 + random.wait(0.03),
            random.between(0.05, 0.2));
    add(out, cloth(random, 0.2, 1200), 0.27, 0.25);
    return fade_ends(in_room(out, small_box, 0.25, 0.5), 0, 0.1);
}

// Two short buzzes in a wooden box.
SOUND(refuse) {
    Signal out = silence(0.25);
    for (double at : {0.0, 0.11}) {
        // The second buzz is about two semitones lower, and falling reads as a no. Each also sags
        // by some 2 percent over its 0.085 seconds.
        const double pitch = at > 0 ? 139 : 156;
        Signal buzz =
            low_pass(oscillator(
                         Wave::pulse, 0.085, [=](double t) { return pitch * (1 - 0.25 * t); }, 0, 0.3),
                     2400);
        add(buzz, noise(0.085, random), 0, 0.08);
        // The noise is mixed in before this, so it opens and closes with the tone. The last point
        // matches the length of the buzz, which thus ends at zero.
        buzz = envelope(buzz, line({{0, 0}, {0.003, 1}, {0.073, 1}, {0.085, 0}}));
        // Ringing can change the level a great deal. Bringing it to a fixed peak first keeps the
        // 0.8 of the dry buzz in proportion.
        Signal boxed = to_peak(ring(wood(random, 310, 0.03, 12), buzz, 0.11));
        layer(boxed, buzz, 0, 0.8);
        layer(out, boxed, at, at > 0 ? 1 : 0.85);
    }
    return fade_ends(drive(cut(std::move(out), 0.25), 1.4), 0, 0.02);
}

// A glockenspiel bar with its mallet.
static Signal chime(Dice& random, double pitch, double time) {
    // Partials far from whole multiples, each with a shorter life than the one before, make this a
    // bar and not a string. The mallet's knock stays at 620 whatever the pitch.
    Signal out = struck({{pitch, time, 1},
                         {pitch * 1.0018, time * 0.9, 0.5},
                         {pitch * 2.71, time * 0.5, 0.35},
                         {pitch * 5.2, time * 0.25, 0.2},
                         {pitch * 8.4, time * 0.1, 0.12}},
                        0.5, 0.2, random, time);
    add(out, struck(wood(random, 620, 0.02, 8), 0.5, 0.4, random, 0.04), 0, 0.3);
    return out;
}

SOUND(ui_skill_learned) {
    Signal out = silence(0.8);
    const struct { double at, pitch; } steps[] = {{0.002, 523.25}, {0.16, 783.99}};
    // The first note is a short pickup, the second, a fifth higher, is held for 0.34. Brass plays
    // it with the octave below, and chimes add one and two octaves above.
    for (const auto& [at, pitch] : steps) {
        add(out, brass(random, pitch, at > 0.1 ? 0.34 : 0.1, 0.55), at, 0.4);
        add(out, brass(random, pitch / 2, at > 0.1 ? 0.34 : 0.1, 0.45), at, 0.3);
        add(out, chime(random, pitch * 2, 0.6), at, 0.35);
        add(out, chime(random, pitch * 4, 0.35), at + 0.01, 0.12);
    }
    add(out, shaker(random, 0.12), 0.05, 0.12);
    add(out, drum(random, 131, 0.3, 0.4), 0.16, 0.4);
    return fade_ends(in_room(out, {0.7, 0.5, 0.8, 0.01, 7000, 200}, 0.25, 0.8), 0, 0.2);
}

// The first yelp of a siren, through its horn and off the houses.
SOUND(wanted_alert) {
    Signal out = silence(0.9);
    for (double at : {0.0, 0.34}) {
        const double length = at > 0 ? 0.4 : 0.28;
        // Each yelp climbs for three quarters of its length and then drops to 1050. The second
        // starts and peaks higher and lasts longer. They end at 0.28 and 0.74, which leaves a gap
        // between them and room for the echoes.
        const Curve rises =
            glide({{0, at > 0 ? 640.0 : 560.0}, {length * 0.75, at > 0 ? 1420.0 : 1180.0}, {length, 1050}});
        Signal x = mix({{oscillator(Wave::pulse, length, rises), 0.7},
                        {oscillator(Wave::saw, length, rises, 0.3), 0.5}});
        x = drive(x, 2);
        // The driving comes first because it creates the overtones that these three bands then
        // shape into a horn. Filtered before, the sound would be roughened again afterwards.
        x = mix({{band(x, 950, 0.9), 1}, {band(x, 1750, 2.2), 0.6}, {band(x, 2900, 2), 0.5}});
        x = high_pass(low_pass_steep(std::move(x), 6500), 350);
        layer(out, fade_ends(std::move(x), 0.012, 0.05), at, at > 0 ? 1 : 0.8);
    }
    add(out, clack(random, 900, 0.04, 3200, 2), 0, 0.3);  // the relay
    // The echoes are made from all that out holds so far, so what should be thrown back by the
    // houses has to be added before this.
    add(out, echoes(out, random, 0.03, 0.25, 7, 0.2, 0.9));
    return fade_ends(cut(std::move(out), 0.9), 0, 0.2);
}

SOUND(respawn_set) {
    Signal out = silence(0.7);
    add(out, thud(random, 120, 3, 0.09), 0.001, 1);  // the stamp
    add(out, struck(wood(random, 260, 0.05), 1.2, 0.5, random, 0.1), 0.002, 0.7);
    add(out, cloth(random, 0.09, 2200), 0.02, 0.2);
    // A fifth, the lower note first, set after the stamp so that its blow doesn't cover them.
    for (double pitch : {659.26, 987.77}) add(out, chime(random, pitch, 0.6), pitch > 700 ? 0.15 : 0.09, 0.5);
    return fade_ends(in_room(out, {0.5, 0.5, 0.6, 0.008, 6000, 200}, 0.25, 0.7), 0, 0.2);
}

// Hands at a weapon. Always several small events in the order in which hands do them, never one click alone.
#include <algorithm>

#include "sound/lib/recipe.h"

// Shared by finished and crate_pushed, so a change here shifts the room around almost everything
// handled at the body. hit_repeater brings a space of its own.
static const Space at_the_body{0.22, 0.5, 0.3, 0.003, 5000, 250};

// The fade is 0 at the front on purpose: most events start at 0.001, and a fade-in would blunt the
// first click. length should match the silence the caller began with, and a long tail asks for a
// longer fade, as vest_on does with 0.1.
static Sound finished(const Signal& x, double length, double fade = 0.06) {
    // Close to the ear metal is bright, and that is what gets through a siren.
    return fade_ends(in_room(boost_high(x, 2800, 7), at_the_body, 0.25, length), 0, fade);
}

// The magazine or whatever goes in with force: the loudest moment of a reload.
static void thunk(Signal& out, Dice& random, double at, double pitch, double body, double level = 1) {
    // Both layers start at the same instant so that the ear joins them into one blow: pitch is the
    // metal on top, body the wooden weight below. level scales both, so their balance of 1 to 0.55
    // holds at any loudness.
    add(out, clack(random, pitch, 0.07, 3300, 4, 0.004), at, level);
    add(out, struck(wood(random, body, 0.05), 1.2, 0.4, random, 0.1), at, level * 0.55);
}

// ---- ready to fire

SOUND(wep_cock) {
    // The scrapes are timed to run into the next event. The return starts at 0.115 and lasts
    // 0.035, so it ends at 0.15, just where the thunk lands. Move one and the other has to follow.
    Signal out = silence(0.3);
    add(out, clack(random, 1700, 0.04, 4600, 2), 0.001, 0.6);
    add(out, scrape(random, 0.07, 1800, 3200), 0.008, 0.4);
    add(out, clack(random, 1300, 0.05, 3900, 3), 0.085, 0.7);
    add(out, scrape(random, 0.035, 3200, 1900), 0.115, 0.35);
    thunk(out, random, 0.15, 1050, 330);
    return finished(out, 0.3);
}
SOUND(cock_revolver) {
    Signal out = silence(0.4);
    add(out, clack(random, 2400, 0.035, 5600, 2, 0.002), 0.001, 0.7);
    // Two light ticks sit in the gap between the first click and the heavy one at 0.125, which at
    // level 1 has to stay the loudest.
    for (double at : {0.06, 0.085}) add(out, clack(random, 3000, 0.02, 6000, 1), at, 0.3);  // the drum turns
    add(out, clack(random, 1750, 0.08, 4600, 2, 0.003), 0.125, 1);
    add(out, struck(wood(random, 420, 0.03), 0.8, 0.3, random, 0.06), 0.126, 0.4);
    add(out, cloth(random, 0.12, 1100), 0.16, 0.12);
    return finished(out, 0.4);
}
SOUND(cock_blaster) {
    Signal out = silence(0.4);
    add(out, clack(random, 760, 0.05, 2600, 2), 0.001, 0.7);
    // The coil's lambda reads this wander by reference, so it must exist before bent_sine is
    // called and outlive that call.
    const Wander unrest(random, 30);
    // The pitch climbs from 95 to 520 in 0.27 s and then nearly levels off. Laid in at 0.02 it
    // gets there at 0.29, just before the click at 0.3 that says the weapon is charged.
    const Signal coil = bent_sine(
        0.32, glide({{0, 95}, {0.27, 520}, {0.32, 540}}), 2.02,
        [&](double t) { return 1.6 + 0.8 * unrest(t); }, 0.3);
    // The envelope returns to 0 at 0.32, the full length of the coil, so the tone does not break
    // off with a click of its own.
    layer(out, band(envelope(coil, line({{0, 0}, {0.02, 0.4}, {0.26, 1}, {0.32, 0}})), 900, 0.5), 0.02, 0.7);
    // Crackle falls only between 0.03 and 0.3, while the coil is climbing; after the last click it
    // is quiet.
    for (int i = 0; i < 24; i++)
        add(out, force(0.1, 1, random), random.between(0.03, 0.3), random.between(0.3, 1.6));
    add(out, clack(random, 1250, 0.06, 3800, 3), 0.3, 0.8);
    return finished(out, 0.4);
}
SOUND(cock_assault) {
    Signal out = silence(0.4);
    add(out, clack(random, 1350, 0.05, 4200, 2), 0.001, 0.5);
    add(out, scrape(random, 0.1, 2600, 4200), 0.004, 0.6);
    add(out, clack(random, 1650, 0.06, 4800, 3), 0.11, 0.6);
    // The ring of sheet metal below starts at the same 0.195 as this thunk. It belongs to the same
    // blow, and both times have to move together.
    thunk(out, random, 0.195, 1450, 390);
    add(out, struck(sheet(random, 2350, 9000, 9, 0.08, 0.3, 0.3), 0.2, 1, random, 0.1), 0.195, 0.3);
    return finished(out, 0.4);
}
SOUND(cock_repeater) {
    Signal out = silence(0.4);
    // Here the heavy moment comes first: the cell is seated, and only then do the hum and the
    // sparks answer it.
    thunk(out, random, 0.001, 2100, 560, 0.9);
    const Signal cell = bent_sine(0.22, glide({{0, 330}, {0.2, 345}}), 3.01, fall(0.2));
    layer(out, envelope(cell, strike(0.02, 0.25)), 0.05, 0.3);
    Signal sparks = silence(0.2);
    // Steps of 2 to 12 ms, 7 on average, give some 26 sparks in 0.18 s. Uneven gaps keep them from
    // fusing into a tone, and stopping at 0.18 leaves the last one room in the 0.2 s track.
    for (double at = 0; at < 0.18; at += random.between(0.002, 0.012))
        add(sparks, force(0.1, 1, random), at, random.between(0.2, 1));
    // The sparks are gathered on their own track so that one filter can colour them all at once;
    // bare impulses would have no pitch.
    layer(out, band(sparks, 5200, 0.8), 0.06, 0.3);
    add(out, clack(random, 2700, 0.04, 6000, 2), 0.235, 0.5);
    return finished(out, 0.4);
}
SOUND(cock_ak) {
    Signal out = silence(0.4);
    // Three loose knocks instead of one clean click. The test on at makes the first twice as loud,
    // 0.8 against 0.4, so the other two are heard as its rattle.
    for (double at : {0.001, 0.022, 0.037})
        add(out, clack(random, random.between(700, 1000), 0.05, 2900, 4, 0.007), at, at > 0.01 ? 0.4 : 0.8);
    add(out, scrape(random, 0.06, 900, 1700), 0.04, 0.55);
    thunk(out, random, 0.13, 620, 210);
    // Loose parts go on rattling after the thunk at 0.13. They start from 0.15 on, so none of them
    // blurs the blow itself.
    for (int i = 0; i < 4; i++)
        add(out, clack(random, random.octaves(900, 1700), 0.03, 3600, 2), 0.15 + random.wait(0.03),
            random.between(0.1, 0.3));
    return finished(out, 0.4);
}
SOUND(cock_shotgun) {
    Signal out = silence(0.4);
    // Both strokes share this body, and at > 0.1 tells them apart. Back scrapes upward from 700 to
    // 1500, forward downward again. The thunk follows 78 ms after the start, just past the 75 ms
    // scrape: at 0.079 for the back stroke and at 0.243, higher in pitch, for the forward one.
    for (double at : {0.001, 0.165}) {  // back, and forward
        add(out, scrape(random, 0.075, at > 0.1 ? 1500 : 700, at > 0.1 ? 700 : 1500), at, 0.9);
        // Pink noise swells under the scrape and gives the slide its weight; the scrape alone
        // would be thin.
        layer(out, envelope(band(noise(0.08, random, Noise::pink), 480, 0.7), swell(0.08)), at, 0.6);
        thunk(out, random, at + 0.078, at > 0.1 ? 820 : 540, at > 0.1 ? 240 : 180);
    }
    return finished(out, 0.4);
}
SOUND(cock_grenlauncher) {
    Signal out = silence(0.4);
    // A ratchet: pitch goes 430, 455, 480, 505, 530 while the level rises from 0.35 to 0.67. The
    // last tick is at 0.105 and leaves a short gap before the thunk.
    for (int i = 0; i < 5; i++)
        add(out, clack(random, 430 + 25 * i, 0.03, 1900, 1), 0.001 + i * 0.026, 0.35 + 0.08 * i);
    thunk(out, random, 0.145, 330, 120);
    // The partials lie near 1, 3 and 5 times 150, the odd series of a pipe closed at one end. Even
    // multiples would make it sound like an open pipe.
    add(out, struck({{150, 0.12, 1}, {440, 0.07, 0.6}, {735, 0.05, 0.4}}, 2, 0.2, random, 0.2), 0.147,
        0.5);  // the empty tube
    return finished(out, 0.4);
}

SOUND(wep_dry) {
    // This does not go through finished: no room and no added brightness, only a cut to 0.1 s and
    // a short fade, so it stays small and close.
    Signal out = silence(0.1);
    add(out, clack(random, 2200, 0.025, 5200, 2, 0.002), 0.0005, 1);
    add(out, struck(wood(random, 520, 0.02, 8), 0.6, 0.3, random, 0.04), 0.001, 0.5);
    add(out, clack(random, 1500, 0.02, 4000, 1), 0.026, 0.3);
    return fade_ends(cut(std::move(out), 0.1), 0, 0.02);
}
SOUND(wep_dry_energy) {
    Signal out = silence(0.15);
    add(out, clack(random, 1300, 0.03, 3600, 2), 0.0005, 0.9);
    // The reverse of the coil in cock_blaster: the tone falls from 420 to 130 within 0.1 s, so an
    // empty energy weapon is heard to sink instead of to charge.
    const Signal dies = bent_sine(0.11, glide({{0, 420}, {0.1, 130}}), 1.41, fall(0.1));
    layer(out, envelope(dies, strike(0.004, 0.1)), 0.012, 0.5);
    for (int i = 0; i < 9; i++)
        add(out, force(0.1, 1, random), 0.01 + random.wait(0.03), random.between(0.5, 2));
    return fade_ends(cut(std::move(out), 0.15), 0, 0.03);
}

// ---- reloading

SOUND(wep_reload) {
    // Two halves with the hand's way between them. The old magazine scrapes out from 0.03 to 0.16,
    // where the next click takes over. Cloth fills the pause until 0.49, then the new one finds
    // its place at 0.52, slides in and is driven home at 0.655.
    Signal out = silence(1);
    add(out, clack(random, 1900, 0.04, 4800, 2), 0.002, 0.45);
    add(out, scrape(random, 0.13, 1500, 2600), 0.03, 0.3);
    add(out, clack(random, 900, 0.05, 3000, 2), 0.16, 0.35);
    add(out, cloth(random, 0.25, 900), 0.24, 0.25);
    add(out, clack(random, 1200, 0.04, 3500, 2, 0.01), 0.52, 0.35);
    add(out, scrape(random, 0.09, 2400, 1500), 0.55, 0.4);
    thunk(out, random, 0.655, 750, 260);
    add(out, clack(random, 1500, 0.05, 4200, 2), 0.8, 0.3);
    return finished(out, 1);
}
SOUND(reload_revolver) {
    Signal out = silence(1.2);
    add(out, clack(random, 1850, 0.06, 4700, 2), 0.001, 0.7);  // the drum swings out
    // The empty cases fall together, so their times are drawn freely between 0.07 and 0.2 and may
    // overlap. The loading below keeps a beat instead.
    for (int i = 0; i < 6; i++)
        add(out, clink(random, random.octaves(2500, 3900), 0.1), 0.07 + random.between(0, 0.13),
            random.between(0.2, 0.5));
    for (int i = 0; i < 6; i++) {  // six rounds drop in
        // The beat of 85 ms is far longer than the 20 ms of chance on top, so the rounds stay in
        // order. The last drops at 0.805 at the latest, clear of the drum's ticks from 0.9 on.
        const double at = 0.36 + i * 0.085 + random.between(0, 0.02);
        add(out, clink(random, random.between(2100, 2500), 0.06), at, 0.35);
        // 12 ms after the clink the round meets the bottom of its chamber, which makes two events
        // of each round.
        add(out, struck(wood(random, 610, 0.02, 8), 0.7, 0.4, random, 0.04), at + 0.012, 0.35);
    }
    for (int i = 0; i < 7; i++) add(out, clack(random, 2900, 0.015, 6000, 1), 0.9 + i * 0.016, 0.2);
    thunk(out, random, 1.04, 1400, 420);
    return finished(out, 1.2);
}
SOUND(reload_assault) {
    Signal out = silence(1.2);
    add(out, clack(random, 2300, 0.03, 5400, 2), 0.001, 0.6);
    add(out, scrape(random, 0.09, 2600, 3900), 0.02, 0.5);
    add(out, thud(random, 330, 1.5, 0.04), 0.16, 0.4);  // the empty one lands
    add(out, cloth(random, 0.2, 1300), 0.22, 0.25);
    // From 0.5 to 0.58 the new magazine slides in, and the thunk at 0.585 stops it.
    add(out, scrape(random, 0.08, 3400, 2000), 0.5, 0.4);
    thunk(out, random, 0.585, 1150, 330);
    add(out, thud(random, 260, 2.5, 0.04), 0.72, 0.5);  // slap of the hand
    thunk(out, random, 0.95, 1550, 400, 0.8);           // the bolt flies home
    return finished(out, 1.2);
}
SOUND(reload_repeater) {
    Signal out = silence(1.2);
    add(out, clack(random, 1500, 0.04, 4200, 3), 0.001, 0.6);
    // down and up share the ratio 2.01 so that they are heard as the same machine, once losing its
    // charge and once gaining it. The new cell must thunk in at 0.66, between the two, or the rise
    // would have no cause.
    const Signal down = bent_sine(0.26, glide({{0, 390}, {0.25, 82}}), 2.01, 1.8);
    layer(out, envelope(down, strike(0.01, 0.4)), 0.01, 0.45);
    add(out, scrape(random, 0.12, 900, 1900), 0.27, 0.35);
    add(out, cloth(random, 0.2, 1000), 0.38, 0.2);
    thunk(out, random, 0.66, 880, 300);
    const Signal up = bent_sine(0.36, glide({{0, 90}, {0.3, 460}, {0.36, 470}}), 2.01, 1.6);
    layer(out, envelope(up, line({{0, 0}, {0.05, 0.6}, {0.3, 1}, {0.36, 0}})), 0.72, 0.4);
    // The crackle keeps to 0.7 to 1.06, about the time the rising tone sounds, and ends before the
    // closing click at 1.07.
    for (int i = 0; i < 20; i++)
        add(out, force(0.1, 1, random), random.between(0.7, 1.06), random.between(0.3, 1.5));
    add(out, clack(random, 2500, 0.04, 5800, 2), 1.07, 0.5);
    return finished(out, 1.2);
}
SOUND(reload_ak) {
    Signal out = silence(1.2);
    thunk(out, random, 0.001, 640, 230, 0.7);  // the magazine is knocked out, not released
    add(out, clack(random, 480, 0.08, 1900, 4, 0.012), 0.05, 0.5);
    add(out, scrape(random, 0.1, 600, 1100), 0.08, 0.35);
    add(out, cloth(random, 0.25, 800), 0.2, 0.25);
    add(out, clack(random, 740, 0.06, 2500, 3, 0.009), 0.52, 0.6);  // hooked in at the front
    thunk(out, random, 0.62, 520, 190);
    // The bolt is drawn until 0.96 and strikes at 1.0; the small gap is the moment at which the
    // hand lets go.
    add(out, scrape(random, 0.1, 900, 1800), 0.86, 0.5);
    thunk(out, random, 1.0, 690, 240, 0.9);
    return finished(out, 1.2);
}
SOUND(reload_sniper) {
    Signal out = silence(1.2);
    add(out, clack(random, 1100, 0.07, 3500, 2), 0.001, 0.7);  // bolt up
    add(out, scrape(random, 0.2, 1100, 2300), 0.05, 0.55);     // and back
    add(out, clack(random, 900, 0.06, 3000, 2), 0.25, 0.6);
    add(out, clink(random, 2350, 0.16), 0.34, 0.35);  // the case flies
    thunk(out, random, 0.56, 800, 250, 0.9);
    // The way forward mirrors the way back: that one rose from 1100 to 2300, this one falls from
    // 2200 to 1100. It ends at 0.97, right before the thunk at 0.975.
    add(out, scrape(random, 0.17, 2200, 1100), 0.8, 0.5);
    thunk(out, random, 0.975, 980, 300);
    add(out, clack(random, 1350, 0.06, 3900, 2), 1.05, 0.5);
    return finished(out, 1.2);
}
SOUND(reload_shotgun) {
    Signal out = silence(1.2);
    for (int i = 0; i < 4; i++) {  // shell after shell against the spring
        // The first shell gets no random shift: 0.001 - 0.015 would lie before the sound begins.
        // The others may stray by 15 ms either way around a beat of 215 ms.
        const double at = 0.001 + i * 0.215 + (i ? random.between(-0.015, 0.015) : 0);
        add(out, thud(random, random.between(340, 420), 1.8, 0.03), at, 0.5);
        add(out, scrape(random, 0.07, 700, 1500), at + 0.012, 0.5);
        add(out, clack(random, random.between(1050, 1250), 0.04, 3400, 2), at + 0.088, 0.6);
    }
    // The pump follows once the last shell has clicked, at 0.749 at the latest. It is the stroke
    // of cock_shotgun, shortened.
    add(out, scrape(random, 0.05, 1500, 700), 0.9, 0.6);
    thunk(out, random, 0.955, 560, 180);
    thunk(out, random, 1.06, 800, 230, 0.9);
    return finished(out, 1.2);
}
SOUND(reload_grenlauncher) {
    Signal out = silence(1.2);
    thunk(out, random, 0.001, 390, 140, 0.8);
    // Built once outside the loop, so the three grenades ring the same tube. The partials again
    // lie near 1, 3, 5 and 7 times the lowest.
    const Body tube{{165, 0.1, 1}, {480, 0.06, 0.6}, {800, 0.045, 0.4}, {1130, 0.03, 0.25}};
    for (int i = 0; i < 3; i++) {  // each finds its tube
        const double at = 0.23 + i * 0.2 + random.between(0, 0.02);
        add(out, clack(random, 950, 0.04, 2800, 2), at, 0.3);
        // 45 ms after the rim is touched the grenade reaches the bottom, and only then does the
        // tube ring.
        add(out, struck(tube, 2.5, 0.4, random, 0.18), at + 0.045, 0.7);
        add(out, scrape(random, 0.04, 1500, 900), at, 0.2);
    }
    for (int i = 0; i < 5; i++) add(out, clack(random, 520, 0.03, 2000, 1), 0.85 + i * 0.024, 0.3);
    thunk(out, random, 1.0, 350, 125);
    return finished(out, 1.2);
}

// ---- taken, worn, thrown, opened

SOUND(pickup_weapon) {
    Signal out = silence(0.3);
    add(out, clack(random, 1150, 0.05, 3600, 3, 0.008), 0.001, 0.8);
    add(out, scrape(random, 0.05, 900, 1600), 0.02, 0.3);
    add(out, cloth(random, 0.12, 1200), 0.06, 0.25);
    // The other sounds are the grip and the strap; this one, at a slightly lower level, is the
    // weight arriving in the hands.
    thunk(out, random, 0.14, 900, 300, 0.8);
    return finished(out, 0.3);
}
SOUND(ammo_refill) {
    Signal out = silence(0.7);
    for (int i = 0; i < 26; i++) {
        // The first 8 pour out at once from the start; the other 18 are spread evenly from 0.122
        // to 0.482. Evenly spread from the beginning, it would have no onset.
        const double at = 0.002 + (i < 8 ? random.wait(0.03) : 0.12 + random.between(0, 0.36));
        add(out, clink(random, random.octaves(1900, 4300), random.between(0.03, 0.1)), at,
            random.between(0.15, 0.7));
    }
    add(out, cloth(random, 0.25, 900), 0.02, 0.3);
    // Clinks alone weigh nothing. Three dull thuds put a full pouch beneath them.
    for (double at : {0.1, 0.3, 0.47}) add(out, thud(random, random.between(260, 380), 2, 0.04), at, 0.4);
    return finished(out, 0.7, 0.1);
}
SOUND(vest_on) {
    Signal out = silence(0.6);
    add(out, cloth(random, 0.22, 800), 0.0, 0.6);
    // 35 ms apart is just enough for the ear to hear two plates and not one.
    for (double at : {0.1, 0.135})
        add(out, struck(sheet(random, 320, 3000, 20, 0.05, 0.6, 0.4), 2, 0.4, random, 0.1), at,
            0.6);                  // plates
    Signal hooks = silence(0.16);  // the strap tears open and holds
    // Gaps of 0.6 to 2.5 ms put nearly a hundred hooks into 0.15 s, so dense that they run
    // together into one tearing noise.
    for (double at = 0; at < 0.15; at += random.between(0.0006, 0.0025))
        add(hooks, force(0.15, 1, random), at, random.between(0.2, 1));
    // The band slides up from 2200 to 4200 as the strap comes free. Laid in at 0.26, the tear is
    // over at 0.42, just before the thud that presses it down.
    layer(out, band(hooks, glide({{0, 2200}, {0.15, 4200}}), 0.7), 0.26, 0.6);
    add(out, thud(random, 180, 3, 0.05), 0.43, 0.6);
    add(out, clack(random, 1600, 0.04, 4200, 2), 0.47, 0.4);
    return finished(out, 0.6, 0.1);
}
SOUND(arm_swing) {
    Signal out = silence(0.3);
    // Drawn once and used for the filter, the loudness and the thud, so that all of them peak in
    // the same swing. It has to stay below 0.17, the next point of the loudness line.
    const double peak_at = random.between(0.09, 0.13);
    const Signal air =
        band(noise(0.24, random), glide({{0, 420}, {peak_at, random.between(1100, 1500)}, {0.24, 500}}), 1.4);
    layer(out, envelope(air, line({{0, 0.05}, {peak_at, 1}, {0.17, 0.35}, {0.24, 0}})), 0, 1);
    add(out, cloth(random, 0.16, random.between(1300, 2000)), 0.0, 0.6);
    add(out, thud(random, 170, 4, 0.05), peak_at - 0.02, 0.35);
    // One of the few sounds here with a fade at the front: air and cloth begin at time 0 with some
    // level already, and without that millisecond they would click.
    return fade_ends(cut(std::move(out), 0.3), 0.001, 0.06);
}

static Sound crate_pushed(Dice& random) {
    // Both knocks use this one recipe and differ only in what the dice give: pitch of the wood, of
    // the fittings and of the rattle.
    Signal out = silence(0.3);
    add(out, struck(wood(random, random.between(170, 240), 0.08, 18), 1.2, 0.5, random, 0.2), 0.001);
    add(out, clack(random, random.between(800, 1250), 0.05, 3000, 3), 0.003, 0.35);  // fittings
    add(out, scrape(random, 0.09, 500, 900), 0.03, 0.3);
    for (int i = 0; i < 3; i++)
        add(out, clack(random, random.octaves(700, 1600), 0.03, 2800, 2), 0.05 + random.between(0, 0.1),
            random.between(0.1, 0.25));
    return fade_ends(in_room(out, at_the_body, 0.2, 0.3), 0, 0.06);
}
SOUND(box_knock_1) { return crate_pushed(random); }
SOUND(box_knock_2) { return crate_pushed(random); }

SOUND(box_open) {
    Signal out = silence(0.6);
    add(out, clack(random, 1500, 0.05, 4300, 2), 0.001, 0.7);
    add(out, clack(random, 1350, 0.05, 4000, 2), 0.07, 0.7);
    // The lid springs up, creaks, and hits its stop.
    Signal creak = silence(0.16);
    // Each gap is 4 percent shorter than the last, from 8 ms down to about 2, so the creak climbs.
    // All gaps together come to 0.008 / 0.04 = 0.2 s at most, which is why the loop gets past
    // 0.15, after 34 pulses. With a first gap of 0.006 or less it would never arrive there.
    double gap = 0.008;
    for (double at = 0; at < 0.15; at += gap, gap *= 0.96)
        add(creak, force(0.3, 0.7, random), at, random.between(0.5, 1));
    // The pulses are not heard as such: they excite the wood of the lid, which gives the creak its
    // voice. They end at 0.26, just before the lid hits its stop at 0.27.
    layer(out, ring(wood(random, 540, 0.03, 14), envelope(creak, swell(0.16)), 0.19), 0.1, 0.5);
    add(out, thud(random, 135, 2, 0.09), 0.27, 1);
    add(out, struck(wood(random, 230, 0.08, 16), 1, 0.5, random, 0.15), 0.27, 0.7);
    for (int i = 0; i < 5; i++)
        add(out, clack(random, random.octaves(800, 2000), 0.03, 3600, 2), 0.3 + random.wait(0.04),
            random.between(0.08, 0.25));
    return finished(out, 0.6, 0.1);
}

// ---- what a shot does where it ends

// A smack, what it hits, and what flies off it until long after.
static Sound bullet_strikes(Dice& random, const Signal& body, double low, double high, int bits) {
    // body is what was hit; low, high and bits are the pitch range and the number of crumbs, so
    // the three materials differ only in what they pass in.
    const double length = 0.2;
    // The smack opens bright, at 6000 to 9000, and closes to 1200 within 20 ms, which leaves the
    // low end free for the body half a millisecond later.
    Signal out =
        envelope(low_pass(noise(0.08, random), glide({{0, random.between(6000, 9000)}, {0.02, 1200}})),
                 strike(0.0004, 0.03));
    layer(out, body, 0.0005, 1);
    layer(out, crumbs(random, length, bits, low, high, [&] { return 0.004 + random.wait(0.045); }), 0, 0.8);
    // Brought to full peak before the drive, so that it bites equally hard however the random
    // layers have added up.
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.4), length), 0, 0.04);
}
SOUND(hit_bullet_1) {  // earth and stones
    return bullet_strikes(random, thud(random, random.between(150, 260), 1.2, 0.05), 1100, 7500, 90);
}
SOUND(hit_bullet_2) {  // wood, then flesh
    // Even takes are wood, odd ones flesh, so both kinds stay in the set whatever the dice say.
    if (take % 2 == 0)
        return bullet_strikes(random,
                              struck(wood(random, random.between(260, 480), 0.07, 18), 0.3, 1, random, 0.12),
                              1600, 8000, 45);
    // A punch that drops to 110, with 60 small bubbles over its first moments for the wetness. Its
    // crumbs reach only to 3800, against 8000 for wood, as nothing hard flies off.
    Signal flesh = punch(0.06, random.between(230, 300), 110);
    for (int i = 0; i < 60; i++)
        add(flesh, bubble(random, random.octaves(400, 2800)), 0.002 + random.wait(0.03),
            random.rare(2) * 0.6);
    return bullet_strikes(random, flesh, 700, 3800, 40);
}

// Each spark has its own pitch; they thin out.
static Signal dying_sparks(Dice& random, double length, double mean, int count) {
    // mean sets how fast the sparks thin out: 0.035 for the repeater, 0.05 for hit_energy and 0.09
    // for the slow end of a bolt. It is copied into the lambda.
    return scatter(
        random, length, count, 1.5, [=](Dice& r) { return r.wait(mean); },
        [](Dice& r) {
            const double time = r.octaves(0.001, 0.009);
            // The puff lasts 1.4 times its own strike, so the short tail is not chopped off.
            return puff(r, time * 1.4, r.octaves(800, 8500), 1.5, strike(0.0002, time));
        });
}

SOUND(hit_energy) {
    Signal out = silence(0.25);
    // The bend starts at 4 and is down to about 2 after 50 ms, while the pitch tumbles: harsh at
    // the impact, then ever purer and lower.
    const Signal fizz = bent_sine(
        0.2, glide({{0, random.octaves(560, 1050)}, {0.05, random.octaves(200, 330)}, {0.2, 90}}), 1.53,
        [](double t) { return 4 * std::exp(-t * 14); }, 0.6);
    add(out, envelope(fizz, strike(0.0008, 0.13)), 0, 0.7);
    layer(out,
          envelope(band(noise(0.2, random), glide({{0, 5000}, {0.15, 1300}}), 0.6), strike(0.0006, 0.14)), 0,
          0.7);
    add(out, dying_sparks(random, 0.25, 0.05, 60), 0, 0.4);
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.7), 0.25), 0, 0.07);
}
SOUND(hit_repeater) {
    Signal out = silence(0.25);
    add(out, puff(random, 0.04, random.between(1500, 2100), 0.5, fall(0.02)), 0, 1);  // the slap
    add(out, punch(0.05, 460, 190), 0, 0.6);
    add(out, dying_sparks(random, 0.25, 0.035, 90), 0.002, 0.9);
    return fade_ends(in_room(out, {0.2, 0.6, 0.4, 0.004, 7000, 400}, 0.2, 0.25), 0, 0.07);
}
SOUND(bolt_end) {
    Signal out = silence(0.3);
    // Nothing is struck here, so there is no burst of noise as in hit_energy. The bend starts
    // lower, at 3, and dies more slowly, and the tone simply sinks to 70.
    const Signal fizz = bent_sine(
        0.26, glide({{0, 330}, {0.25, 70}}), 1.9, [](double t) { return 3 * std::exp(-t * 8); }, 0.5);
    add(out, envelope(fizz, strike(0.001, 0.22)), 0, 0.6);
    add(out, dying_sparks(random, 0.3, 0.09, 70), 0, 0.8);
    for (int i = 0; i < 14; i++)
        add(out, bubble(random, random.octaves(400, 1600)), random.wait(0.06), random.between(0.05, 0.2));
    return fade_ends(cut(std::move(out), 0.3), 0, 0.08);
}
SOUND(grenade_bounce) {
    Signal out = silence(0.15);
    // Kept for the second touch, which rings a tenth higher, 1000 and then 1100 for example: still
    // the same grenade, but held less by the ground.
    const double pitch = random.between(820, 1150);
    add(out, struck(sheet(random, pitch, 8500, 22, 0.07, 0.4, 0.2), 0.25, 0.8, random, 0.12), 0);
    add(out, struck(wood(random, 480, 0.02, 10), 0.4, 0.8, random, 0.05), 0, 0.6);
    add(out, crumbs(random, 0.15, 12, 2000, 7000, [&] { return 0.002 + random.wait(0.012); }), 0, 0.4);
    const double again = random.between(0.045, 0.07);
    add(out, struck(sheet(random, pitch * 1.1, 8500, 16, 0.04, 0.4, 0.2), 0.25, 0.8, random, 0.06), again,
        0.3);
    return fade_ends(cut(std::move(out), 0.15), 0, 0.04);
}

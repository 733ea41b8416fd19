// Machines that walk, charge, weld and wake up; armour and shields; the ship.
#include <algorithm>

#include "sound/lib/recipe.h"

// Shared by every sound here that names it, so a change moves them all into another place
// together.
static const Space yard{0.4, 0.4, 0.7, 0.01, 3500, 120};

// A small motor with its gears: a bent sine that never runs quite evenly.
static Signal servo(Dice& random, double length, const Curve& pitch, double load = 1.6) {
    // One wandering curve moves the pitch by about a hundredth and the load by about four tenths,
    // so the motor shifts its note and its strain at the same instants.
    const Wander gears(random, 35);
    const Signal x = bent_sine(
        length, [&](double t) { return pitch(t) * (1 + 0.01 * gears(t)); }, 2.01,
        [&](double t) { return load * (1 + 0.4 * gears(t)); }, 0.3);
    // The band sits at three times the pitch half way through, so the curve has to mean something
    // there. The fades are capped as shares of the length: a servo of 0.05 s gets 0.01 and 0.015
    // s, never more than half of itself.
    return to_peak(fade_ends(band(drive(x, 1.4), pitch(length / 2) * 3, 0.5), std::min(0.015, length * 0.2),
                             std::min(0.03, length * 0.3)));
}

// ---- mechs

SOUND(mech_step) {
    Signal out = silence(0.4);
    add(out, clack(random, 620, 0.05, 2600, 2), 0.001, 0.3);
    // The weight lands 15 ms after the first clack. Punch, sheet and noise all start at 0.016 and
    // have to move together, or one step is heard as several.
    add(out, punch(0.14, 150, 58, 0.002), 0.016, 0.7);
    add(out,
        struck(sheet(random, random.between(120, 165), 6500, 70, 0.34, 0.3, 0.05), 0.5, 0.9, random, 0.35),
        0.016, 1);
    layer(out, envelope(low_pass(noise(0.12, random), 2600), strike(0.001, 0.06)), 0.016, 0.6);
    add(out, clack(random, random.between(420, 540), 0.1, 2600, 4, 0.012), random.between(0.055, 0.08), 0.4);
    add(out, servo(random, 0.14, glide({{0, 240}, {0.14, 420}})), random.between(0.1, 0.16), 0.15);
    add(out, debris(random, 0.4, 0.04, 0.05, 14, false), 0, 0.25);
    // to_peak comes before drive so that the bending is equally strong however the random parts
    // have added up. The other sounds with this chain need the same order.
    return fade_ends(in_room(drive(to_peak(std::move(out)), 1.8), yard, 0.25, 0.4), 0, 0.1);
}
SOUND(mech_online) {
    Signal out = silence(1);
    for (double at : {0.001, 0.09, 0.17})
        add(out, clack(random, random.octaves(900, 1900), 0.04, 4000, 2), at, 0.7);  // relays
    add(out, servo(random, 0.26, glide({{0, 90}, {0.24, 300}})), 0.02, 0.5);
    add(out, servo(random, 0.2, glide({{0, 390}, {0.18, 230}})), 0.24, 0.4);
    // The second servo runs from 0.24 for 0.2 s, so the thud falls exactly where it stops.
    add(out, thud(random, 95, 3, 0.12), 0.44, 0.7);
    for (double at : {0.5, 0.64}) {  // it is ready, and says so through a cheap speaker
        // The second beep is a fourth above the first. The test on the time picks the pitch, so a
        // beep moved across 0.6 changes its note.
        const double pitch = at > 0.6 ? 784 : 587.3;
        const Signal tone =
            mix({{sine(0.28, pitch), 1}, {oscillator(Wave::pulse, 0.28, pitch, 0, 0.25), 0.25}});
        layer(out, envelope(band(tone, 1000, 0.6), line({{0, 0}, {0.008, 1}, {0.1, 0.7}, {0.28, 0}})), at,
              0.5);
    }
    return fade_ends(in_room(out, yard, 0.2, 1), 0, 0.15);
}
SOUND(mech_powerup) {  // as long as the mech needs to start: the clunk at its end is the moment it can walk
    const double length = 1.5;
    Signal out = silence(length);
    add(out, thud(random, 80, 4, 0.15), 0.001, 0.7);
    add(out, clack(random, 520, 0.08, 2400, 3), 0.004, 0.5);
    // One curve drives both motors and the noise at nine times its pitch, so all climb as one
    // machine. It is nearly level from 1.3 on, before the clunk.
    const Curve winds = glide({{0, 42}, {0.5, 110}, {1.3, 226}, {1.5, 232}});
    // The second motor runs at 1.502 times the first, a hair above a pure fifth, so the two never
    // quite lock together.
    const Signal turbine = servo(random, length - 0.05, winds, 2.2),
                 second = servo(
                     random, length - 0.05, [&](double t) { return winds(t) * 1.502; }, 1.2);
    // Starts at a quarter and is full after 0.75 / 0.65, about 1.15 s, well before the clunk at
    // 1.4.
    const Curve grows = [](double t) { return std::min(1.0, 0.25 + t * 0.65); };
    add(out, envelope(turbine, grows), 0, 0.8);
    add(out, envelope(second, grows), 0, 0.45);
    layer(out,
          envelope(band(
                       noise(length - 0.1, random), [&](double t) { return winds(t) * 9; }, 1),
                   grows),
          0, 0.25);
    for (double at : {0.34, 0.71, 0.98})
        add(out, clack(random, random.octaves(700, 1500), 0.05, 3400, 3), at, 0.45);
    // Clack and thud make the clunk together. Their 1.4 is tied to the length of 1.5 and to the
    // servos, which run on to 1.45: whoever changes the length has to move both.
    add(out, clack(random, 340, 0.09, 1900, 3, 0.004), 1.4, 0.9);
    add(out, thud(random, 120, 2, 0.08), 1.4, 0.8);
    return fade_ends(cut(std::move(out), length), 0, 0.03);
}
SOUND(mech_dash) {
    const double length = 0.8;
    Signal out = silence(length);
    const Wander burn(random, 55), surge(random, 12);
    // Full after 12 ms, held until 0.22 s, then dying: at 0.5 s it is down to about 0.19. The high
    // and the low noise share this curve, so the flicker of the flame is the same in both.
    const Curve jet = [&](double t) {
        return std::min(1.0, t / 0.012) * (1 + 0.5 * burn(t) + 0.2 * surge(t)) *
               std::exp(-std::max(0.0, t - 0.22) * 6);
    };
    add(out, punch(0.18, 240, 60), 0, 0.9);
    layer(out, envelope(band(noise(length, random), glide({{0, 900}, {0.08, 2400}, {0.7, 700}}), 0.45), jet),
          0, 1);
    layer(out, envelope(low_pass(noise(length, random, Noise::pink), 320), jet), 0, 0.8);
    add(out, servo(random, 0.5, glide({{0, 180}, {0.1, 520}, {0.5, 240}})), 0.01, 0.25);
    add(out, clack(random, 450, 0.1, 2200, 4, 0.01), 0.42, 0.25);
    return fade_ends(in_room(drive(to_peak(cut(std::move(out), length)), 2), yard, 0.2, length), 0, 0.2);
}
SOUND(mech_breakup) {
    const double length = 1.8;
    Signal out = silence(length);
    for (double at : {0.001, 0.21, 0.38, 0.72}) {  // joints tear one after the other
        Signal tear = silence(0.2);
        // The strikes come faster and faster, each gap 12 percent shorter, down to 2 ms. The loop
        // needs that floor: without it the gaps would add up to only 0.013 / 0.12, about 0.108 s,
        // and t would never reach 0.18.
        double gap = 0.013;
        for (double t = 0; t < 0.18; t += gap, gap = std::max(0.002, gap * 0.88))
            add(tear, force(0.5, 1, random), t, random.between(0.4, 1));
        // The strikes are not heard as such but set a sheet ringing, a new one with its own pitch
        // for each joint. The thud comes 0.16 s later, as the tear runs out.
        layer(out, ring(sheet(random, random.octaves(170, 420), 6500, 40, 0.2, 0.35, 0.1), tear, 0.4), at,
              0.7);
        add(out, thud(random, random.between(70, 110), 3, 0.14), at + 0.16, 0.7);
    }
    add(out, servo(random, 0.8, glide({{0, 420}, {0.8, 48}}), 2.5), 0.05, 0.3);
    // Each bolt keeps its pitch for both hits. The 0.0 in the list marks the first; the second
    // comes 0.06 to 0.11 s later at 0.4 of the strength range. The last can fall at 1.56, still
    // inside the 1.8 s.
    for (int i = 0; i < 24; i++) {  // bolts fall and bounce
        const double at = 0.5 + random.between(0, 0.95), pitch = random.octaves(1100, 3600);
        for (double bounce : {0.0, random.between(0.06, 0.11)})
            add(out, struck(bar(random, pitch, 0.08), 0.25, 0.7, random, 0.1), at + bounce,
                random.between(0.08, 0.3) * (bounce > 0 ? 0.4 : 1));
    }
    // At 95 hertz this sheet lies below the joints, which start at 170. The thud on the next line
    // shares its 1.05 and belongs to the same blow.
    add(out, struck(sheet(random, 95, 5200, 60, 0.6, 0.35, 0.15), 1, 1.2, random, 0.7), 1.05,
        0.9);  // the trunk comes down
    add(out, thud(random, 62, 4, 0.25), 1.05, 0.9);
    return fade_ends(in_room(drive(to_peak(cut(std::move(out), length)), 1.6), yard, 0.22, length), 0, 0.3);
}

SOUND(hook_launch) {
    Signal out = silence(0.4);
    add(out, punch(0.1, 360, 105), 0, 1);
    layer(out, envelope(low_pass(noise(0.1, random), glide({{0, 8000}, {0.04, 1400}})), strike(0.0006, 0.06)),
          0, 0.8);
    add(out, clack(random, 900, 0.05, 3400, 3), 0, 0.5);
    Signal cable = silence(0.36);  // the drum lets go of it, faster and faster
    // From about 110 strikes a second up to about 360. As in mech_breakup the floor also ends the
    // loop: gaps that shrank for ever would add up to 0.18 s and never reach 0.34.
    double gap = 0.009;
    for (double at = 0; at < 0.34; at += gap, gap = std::max(0.0028, gap * 0.95))
        add(cable, force(0.3, 0.8, random), at, random.between(0.5, 1));
    // Until here cable holds only the strikes; now it becomes the sheet they set ringing.
    cable = ring(sheet(random, 820, 8500, 30, 0.03, 0.3, 0.2), cable, 0.36);
    layer(out, envelope(cable, swell(0.36, 0.6)), 0.02, 0.6);
    return fade_ends(in_room(out, yard, 0.2, 0.4), 0, 0.08);
}
SOUND(hook_catch) {
    Signal out = silence(0.3);
    add(out, clack(random, 700, 0.08, 3000, 3, 0.004), 0.001, 0.8);
    // The hook touches at 0.001, and the metal takes the pull 21 ms later, with the thud at the
    // same moment.
    add(out, struck(sheet(random, 360, 7500, 46, 0.16, 0.35, 0.1), 0.3, 1, random, 0.25), 0.022, 1);
    add(out, thud(random, 140, 2, 0.06), 0.022, 0.7);
    // The gaps shrink from 25 to 20 ms, so the ratchet runs tight instead of ticking evenly.
    for (double at : {0.06, 0.085, 0.105})
        add(out, clack(random, 1250, 0.03, 4200, 1), at, 0.35);  // the ratchet holds
    return fade_ends(in_room(out, yard, 0.2, 0.3), 0, 0.07);
}

// ---- tools, droids, doors

SOUND(construct_zap) {
    Signal out = silence(0.4);
    add(out, electric_arc(random, 0.38, fall(2.3)), 0, 1);
    const Signal hum = band(oscillator(Wave::pulse, 0.36, 100, 0.1, 0.2), 500, 0.6);
    layer(out, envelope(hum, strike(0.002, 0.3)), 0, 0.16);
    for (int i = 0; i < 14; i++)
        add(out, clink(random, random.octaves(3000, 7500), 0.02), 0.06 + random.wait(0.09),
            0.07);  // drops of metal
    return fade_ends(cut(std::move(out), 0.4), 0, 0.07);
}
SOUND(droid_arrive) {
    Signal out = silence(1);
    add(out, thud(random, 190, 2, 0.07), 0.001, 0.8);
    add(out, clack(random, 1100, 0.05, 3600, 3), 0.003, 0.6);
    add(out, servo(random, 0.22, glide({{0, 260}, {0.2, 640}})), 0.1, 0.55);
    add(out, servo(random, 0.16, glide({{0, 700}, {0.15, 480}})), 0.36, 0.45);
    // The second servo ends at 0.52, so this clack is its stop. The voice waits until 0.58 and is
    // over by 0.92, inside the second.
    add(out, clack(random, 1700, 0.03, 4800, 2), 0.53, 0.5);
    // It has a voice, but no words.
    const Talker droid{460, 1.5, 0.05, 0.6, 0.002};
    // The pitch line ends at 1.7 * 460, or 782 hertz. That is far above the first formant of the
    // last i, about 480 for this mouth and effort, so say() lifts the formant along with the
    // voice.
    const Signal hello =
        say("wi2o2i3", droid, random, line({{0, 0.8}, {0.3, 1.5}, {0.55, 1.05}, {1, 1.7}}), 0.34, 0.05);
    layer(out, comb(through_radio(hello, 500, 4200), 0.0021, 0.5, 0.2), 0.58, 0.5);
    return fade_ends(in_room(out, yard, 0.2, 1), 0, 0.12);
}
SOUND(door_unlock) {
    Signal out = silence(0.7);
    add(out, scrape(random, 0.06, 2600, 3600), 0.0, 0.4);  // the card
    // The later beep is a fourth higher, and each has its octave on top at a fifth of the
    // strength. The test against 0.1 tells the two apart.
    for (double at : {0.085, 0.155}) {
        const Signal beep =
            mix({{sine(0.05, at > 0.1 ? 1568 : 1175), 1}, {sine(0.05, at > 0.1 ? 3136 : 2350), 0.2}});
        layer(out, fade_ends(beep, 0.003, 0.01), at, 0.18);
    }
    add(out, clack(random, 950, 0.05, 3200, 2), 0.22, 0.6);
    for (double at : {0.27, 0.36}) {  // two heavy bolts
        // Each bolt slides for 0.07 s and hits 0.075 s after it began. The first hits at 0.345,
        // just before the second starts to slide at 0.36; the second rings deeper, at 210 against
        // 260.
        add(out, scrape(random, 0.07, 600, 1100), at, 0.5);
        add(out,
            struck(sheet(random, at > 0.3 ? 210 : 260, 4800, 40, 0.22, 0.45, 0.2), 0.6, 0.7, random, 0.3),
            at + 0.075, 0.9);
        add(out, thud(random, 105, 2, 0.09), at + 0.075, 0.8);
    }
    return fade_ends(in_room(out, yard, 0.25, 0.7), 0, 0.12);
}
SOUND(airstrike_order) {
    const double length = 1.2;
    Signal out = silence(length);
    const Talker pilot{125, 1, 0.12, 0.6, 0.01};
    add(out, puff(random, 0.04, 2400, 1, fall(0.03)), 0, 0.5);
    layer(out,
          through_radio(say("nadiskota", pilot, random, line({{0, 1.1}, {0.4, 1.2}, {1, 0.85}}), 0.55), 500,
                        2800),
          0.03, 0.6);
    // The hiss of the channel starts with the voice and lasts 0.01 s longer, and the puff at 0.6
    // closes it.
    add(out, band(noise(0.56, random), 2000, 0.7), 0.03, 0.04);
    add(out, puff(random, 0.1, 2300, 0.8, strike(0.002, 0.08)), 0.6, 0.35);
    // Far off, something turns towards you.
    Signal jet =
        mix({{low_pass(noise(length, random, Noise::pink), glide({{0, 500}, {0.8, 2600}, {1.2, 900}})), 1},
             {band(noise(length, random), glide({{0, 2900}, {0.8, 2500}, {1.2, 1500}}), 9), 0.9}});
    // Climbs in a curve to its full height at 0.85 s. When the pilot stops, at 0.58, it is still
    // at about 0.43, so it does not cover him; at the end it has sunk to a quarter.
    jet = envelope(std::move(jet), [](double t) {
        return std::pow(std::min(1.0, t / 0.85), 2.2) * (t > 0.85 ? std::exp(-(t - 0.85) * 4) : 1);
    });
    layer(out, jet, 0, 0.6);
    return fade_ends(cut(std::move(out), length), 0.001, 0.15);
}

SOUND(elec_hum) {
    const double length = 2;
    // Nothing is faded here, because the end has to meet the start. In 2 s the 100 hertz make 200
    // whole turns; a new length or pitch has to keep that product whole, and the wandering curves
    // are given the length too.
    const Wander unrest(random, 6, length), beam(random, 23, length);
    const Signal saw =
        envelope(whole_turns(Wave::saw, length, 100), [&](double t) { return 0.7 + 0.3 * beam(t); });
    Signal rectified = silence(length), sparks = silence(length);
    // A sine with its lower half folded up repeats 100 times a second. Its mean is 2 / pi, about
    // 0.64, which is taken off to centre it.
    for (size_t i = 0; i < rectified.size(); i++)
        rectified[i] = float(std::fabs(std::sin(pi * 100 * double(i) / rate)) - 0.64);
    for (int i = 0; i < 400; i++) {
        // Picks one of the 200 turns and puts the spark just behind its start, so the sparks
        // crackle in step with the hum. Where unrest is low there are none, which leaves gaps
        // between the clusters.
        const double at = std::floor(random.between(0, 200)) / 100 + random.wait(0.0008);
        if (unrest(at) > -0.2) add_round(sparks, force(0.1, 1, random), at, random.rare(2));
    }
    return around(
        mix({{to_power(rectified, 0.2), 0.6}, {to_power(saw, 0.2), 0.35}, {to_power(sparks, 0.2), 0.2}}),
        [](const Signal& x) {
            return high_pass(drive(low_pass_steep(boost(x, 1300, 6, 0.8), 9500), 2.6), 70);
        });
}

SOUND(cannon_charge) {
    const double length = 1.2;
    Signal out = silence(length);
    add(out, clack(random, 480, 0.07, 2300, 3), 0.001, 0.6);
    const Wander unrest(random, 18);
    const Curve climbs = glide({{0, 70}, {0.9, 390}, {1.1, 430}});
    // The load grows from about 1 to 3.7 while the pitch climbs, so the coil gets harsher and not
    // just higher.
    const Signal coil = bent_sine(
        1.12, climbs, 1.414, [&](double t) { return 1 + 2.4 * t + 0.8 * unrest(t); }, 0.5);
    // Starts at 0.15, is at about 0.41 after half a second and full at 1.05, apart from the
    // flicker. Coil, arc and air all follow it, so the charge builds in one piece.
    const Curve grows = [&](double t) {
        return (0.15 + 0.85 * std::pow(std::min(1.0, t / 1.05), 1.6)) * (1 + 0.25 * unrest(t));
    };
    // The envelope comes before the drive, so the coil is bent harder the further it has charged.
    // The other way round it would only get louder.
    layer(out, drive(envelope(coil, grows), 1.8), 0, 0.9);
    layer(out, electric_arc(random, 1.12, grows), 0, 0.5);
    layer(out,
          envelope(band(
                       noise(1.12, random), [&](double t) { return climbs(t) * 7; }, 1),
                   grows),
          0, 0.3);
    out = cut(std::move(out), length);
    return fade_ends(in_room(out, yard, 0.15, length), 0, 0.1);
}

// ---- armour and shields

// Plates on plates: the outer one rings, those below answer a little later.
static Sound thick_armour(Dice& random, int plates, bool ricochet) {
    Signal out = silence(0.3);
    double at = 0;
    // The first plate is struck at full strength, those below at 0.4 to 0.75. With gaps of 6 to 22
    // ms the third answers 44 ms late at most, close enough to be one hit.
    for (int i = 0; i < plates; i++, at += random.between(0.006, 0.022))
        add(out,
            struck(sheet(random, random.octaves(210, 620), 6200, 40, random.between(0.16, 0.34), 0.4, 0.1),
                   0.2, 1, random, 0.3),
            at, i ? random.between(0.4, 0.75) : 1);
    add(out, puff(random, 0.015, random.between(2800, 4200), 0.7, fall(0.008)), 0, 0.8);
    add(out, thud(random, random.between(125, 170), 1.5, 0.06), 0, 0.8);
    if (ricochet) {  // the bullet tumbles away
        // The whistle sinks to 0.6 of its first pitch while it dies away; after 0.2 s about a
        // tenth of it is left.
        const double from = random.octaves(1900, 3600), time = random.between(0.14, 0.22);
        const Wander tumbles(random, 60);
        const Signal air = band(noise(time, random), glide({{0, from}, {time, from * 0.6}}), 9);
        layer(out, envelope(air, [&](double t) { return (1 + 0.6 * tumbles(t)) * std::exp(-t * 12); }), 0.012,
              0.25);
    }
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.5), 0.3), 0, 0.08);
}
SOUND(turret_hit_1) { return thick_armour(random, 2, false); }
SOUND(turret_hit_2) { return thick_armour(random, 3, false); }
SOUND(turret_hit_3) { return thick_armour(random, 2, true); }

SOUND(deflect) {
    Signal out = silence(0.4);
    constexpr double pitches[] = {840, 1180, 1010};
    // Neighbouring takes get different pitches, and the remainder keeps the index inside the
    // three: take 4 gets 1180. The dice then shift it by up to 3 percent.
    const double pitch = pitches[take % 3] * random.between(0.97, 1.03);
    // The twin of each partial lies 0.8 to 2 percent higher. At 840 hertz that makes the lowest
    // pair beat about 7 to 17 times a second, and the higher pairs faster.
    Body plate;  // each partial is two that beat
    for (const double ratio : {1.0, 1.47, 2.19, 3.31})
        for (const double beside : {1.0, random.between(1.008, 1.02)})
            plate.push_back({pitch * ratio * beside, random.between(0.13, 0.24) / std::sqrt(ratio),
                             random.between(0.6, 1)});
    add(out, struck(plate, 0.15, 0.7, random, 0.4), 0, 1);
    add(out, struck(sheet(random, pitch * 0.8, 9500, 24, 0.22, 0.3, 0), 0.15, 0.9, random, 0.3), 0, 0.5);
    add(out, puff(random, 0.01, 5200, 0.7, fall(0.006)), 0, 0.6);
    const double from = random.between(2600, 3400);
    add(out,
        envelope(band(noise(0.25, random), glide({{0, from}, {0.25, from * 0.45}}), 6), strike(0.01, 0.25)),
        0.01, 0.7);
    // A row of short puffs 18 to 30 ms apart, each with its own pitch. They weaken as they go, to
    // about a fifth near the end.
    for (double at = 0.03; at < 0.25; at += random.between(0.018, 0.03))  // and whirrs as it turns over
        add(out, puff(random, 0.02, random.octaves(1800, 5200), 2.5, swell(0.02)), at,
            0.28 * std::exp(-at * 7));
    return fade_ends(in_room(out, {0.4, 0.6, 0.6, 0.006, 8000, 300}, 0.15, 0.4), 0, 0.12);
}
SOUND(shield_damage) {
    Signal out = silence(0.3);
    add(out, thud(random, random.between(150, 200), 1, 0.07), 0, 1);
    add(out, struck(wood(random, random.between(520, 760), 0.04, 18), 0.3, 1, random, 0.08), 0.001, 0.8);
    // The gaps between the cracks come from the dice, so no two breaks have the same rhythm; the
    // cut at the end holds the sound to 0.3 s.
    double at = 0.004;
    for (int i = 0; i < 7; i++, at += random.wait(0.011))
        add(out, wood_crack(random, random.octaves(900, 2800), 0.012), at,
            random.between(0.2, 0.6));  // the crack runs on
    add(out, crumbs(random, 0.3, 26, 1500, 6500, [&] { return 0.01 + random.wait(0.05); }), 0, 0.3);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.07);
}
SOUND(shield_throw) {
    const double length = 0.9;
    Signal out = silence(length);
    add(out, punch(0.25, 230, 58), 0, 1);
    const Wander wall(random, 26);
    // The load starts at 5.8 and has dropped to about 1.5 after half a second, so the field bursts
    // out harsh and ends almost as a plain tone.
    const Signal field = bent_sine(
        length, glide({{0, 130}, {0.12, 290}, {0.9, 62}}), 1.414,
        [](double t) { return 5 * std::exp(-t * 4) + 0.8; }, 0.6);
    layer(out,
          envelope(
              field,
              [&](double t) { return std::min(1.0, t / 0.01) * (1 + 0.35 * wall(t)) * std::exp(-t * 4.2); }),
          0, 0.8);
    const Signal air = band(noise(length, random), glide({{0, 700}, {0.16, 2400}, {0.9, 380}}), 0.8);
    // The air is full only after 0.108 s, near the top of its glide, so it follows the punch as a
    // gust instead of blurring it.
    layer(out,
          envelope(air,
                   [](double t) {
                       return std::min(1.0, 0.1 + t / 0.12) * std::exp(-std::max(0.0, t - 0.12) * 5);
                   }),
          0, 0.8);
    layer(out, electric_arc(random, 0.6, fall(0.6)), 0, 0.4);
    return fade_ends(in_room(drive(to_peak(cut(std::move(out), length)), 1.8), yard, 0.2, length), 0, 0.22);
}

// ---- the ship

SOUND(ship_engine) {  // started again whenever it ends, so its ends are short and soft
    const double length = 2;
    // surge is shared on purpose: it moves the load of the coils, the pitch of the low noise and
    // the strength of both noises, so the engine heaves as one.
    const Wander burn(random, 40), surge(random, 3), drift(random, 1.5);
    Signal out = silence(length);
    // Close to 1 : 1.5 : 2, but each upper coil is off by about half a hertz, which makes the
    // chord drift slowly. The level goes by 45 / pitch: about 0.73, 0.48 and 0.36.
    for (double pitch : {62.0, 93.4, 124.6}) {
        const Signal coil = bent_sine(
            length, [&](double t) { return pitch * (1 + 0.006 * drift(t)); }, 1.5,
            [&](double t) { return 1.4 + 0.7 * surge(t); }, 0.4);
        add(out, coil, 0, 45 / pitch);
    }
    // Only the coils are bent. The fire is added afterwards, so it stays clear of the drive, and
    // the 0.8 sets the coils back a little for it.
    out = scaled(drive(to_peak(std::move(out)), 1.8), 0.8);
    const Curve fire = [&](double t) { return 1 + 0.4 * burn(t) + 0.3 * surge(t); };
    layer(
        out,
        envelope(band(
                     noise(length, random, Noise::pink), [&](double t) { return 900 + 380 * surge(t); }, 0.4),
                 fire),
        0, 0.7);
    layer(out,
          envelope(band(
                       noise(length, random), [&](double t) { return 3200 + 1200 * drift(t); }, 0.8),
                   fire),
          0, 0.16);
    return fade_ends(std::move(out), 0.025, 0.04);
}
SOUND(ship_hull_hit) {
    Signal out = silence(0.4);
    add(out, struck(sheet(random, random.between(130, 190), 6200, 64, 0.5, 0.35, 0.1), 0.3, 1, random, 0.4),
        0, 1);
    add(out, puff(random, 0.02, random.between(2400, 3600), 0.6, fall(0.012)), 0, 0.7);
    add(out, punch(0.09, 300, 88), 0, 0.8);
    // Sheet, puff and punch all start at 0 as one blow; the crumbs come from 10 ms on, so they are
    // heard as falling off afterwards.
    add(out, crumbs(random, 0.4, 14, 1500, 7500, [&] { return 0.01 + random.wait(0.07); }), 0, 0.25);
    return fade_ends(in_room(drive(to_peak(std::move(out)), 1.6), yard, 0.2, 0.4), 0, 0.12);
}

// Creatures from elsewhere: throats of the wrong size, wet clicks, shells, eggs and crystal. And the worm.
#include <algorithm>

#include "sound/lib/recipe.h"

// ---- voices

static Signal wet_clicks(Dice& random, double length, double gap, double slowing) {
    Signal out = silence(length);
    // The gap grows with time: 0.014 and 0.03 give 14 ms at the start and 29 ms after half a
    // second, before the random factor. The last 50 ms get no new click.
    for (double at = 0.002; at < length - 0.05; at += (gap + slowing * at) * random.between(0.8, 1.25))
        add(out,
            struck({{random.between(800, 1500), 0.02, 1}, {random.between(2000, 3300), 0.012, 0.7}}, 0.4, 0.5,
                   random, 0.03),
            at, std::exp(-at * 2));
    return cut(std::move(out), length);
}

// Two throats at once; the smaller one is torn by the larger one's pulse.
static Signal two_throats(Dice& random, const Talker& large, const char* word, const Curve& melody,
                          const Talker& small, const char* second, const Curve& second_melody,
                          double length) {
    // Both throats are brought to the same peak before they are mixed, so 0.75 is the true share
    // of the smaller one.
    Signal deep = to_peak(say(word, large, random, melody, length, length * 0.15));
    Signal high = to_peak(say(second, small, random, second_melody, length * 0.95, length * 0.15));
    // The tearing is a sine of its own, from 70 up to 140 and down to 55, and does not follow the
    // melody.
    const Signal tears = sine(length, glide({{0, 70}, {length * 0.4, 140}, {length, 55}}));
    // The gain swings between 0.1 and 1. The loop runs over high and reads tears at the same
    // index, so tears must not be the shorter one.
    for (size_t i = 0; i < high.size(); i++) high[i] *= 0.55f + 0.45f * tears[i];
    add(deep, high, 0, 0.75);
    return to_peak(std::move(deep));
}

// bend moves the two throats apart or together: at 1.15 the large one goes from 150 up to 172 and
// the small one from 410 down to 357. The second melody is the first one, 1.2 times as high.
static Signal cry(Dice& random, const char* word, const char* second, double bend, const Curve& melody,
                  double length) {
    return two_throats(
        random, {150 * bend, 0.82, 0.25, 0.9, 0.03, 0.9}, word, melody,
        {410 / bend, 1.35, 0.2, 0.9, 0.02, 0.7}, second, [&](double t) { return 1.2 * melody(t); }, length);
}
// The common finish of the alerts. Clicks go in before the distortion, so that drive and comb weld
// them to the voice; the room comes last and stays undistorted.
static Sound alert(Dice& random, Signal out) {
    const double length = 1;
    add(out, wet_clicks(random, length, 0.014, 0.03), 0, 0.35);
    out = comb(drive(to_peak(std::move(out)), 2.2), 0.0034, 0.35, 0.4);
    return fade_ends(in_room(out, {0.7, 0.4, 0.7, 0.01, 4000, 200}, 0.3, length), 0.001, 0.15);
}
SOUND(vis_alert_1) {  // two short calls, the second one higher
    // The first call lasts 0.24 s and the second starts after 0.3 at the earliest, so there is a
    // short breath between them. It ends by 0.72 s.
    const double bend = random.between(0.85, 1.15), gap = random.between(0.3, 0.38);
    Signal out = cry(random, "gaA", "iA", bend, line({{0, 0.8}, {0.3, 1.4}, {1, 0.8}}), 0.24);
    add(out, cry(random, "gAo", "ei", bend * 1.2, line({{0, 0.9}, {0.4, 1.6}, {1, 1.0}}), 0.34), gap, 0.9);
    return alert(random, std::move(out));
}
SOUND(vis_alert_2) {  // one that climbs and breaks off
    // The climb peaks at 0.88 of the call and ends at 0.8 of that height. The random point between
    // 0.4 and 0.6 stays between its neighbours, so the times of the line remain in order.
    const double top = random.between(1.7, 2.3);
    return alert(
        random,
        cry(random, take % 2 ? "o3aeA5" : "u3oaA5", take % 2 ? "eiAiA3" : "iAeiA3", random.between(0.9, 1.25),
            line({{0, 0.55}, {random.between(0.4, 0.6), 0.9}, {0.88, top}, {1, top * 0.8}}), 0.93));
}

static Sound shriek(Dice& random, const char* word) {
    // As in cry, one throat is multiplied by it and the other divided, so the creature changes its
    // build and not only its pitch.
    const double bend = random.between(0.85, 1.2);
    Signal out = two_throats(random, {330 * bend, 1.15, 0.3, 1, 0.03, 0.9}, word,
                             line({{0, 1.3}, {0.2, random.between(1.55, 1.8)}, {1, 0.6}}),
                             {720 / bend, 1.6, 0.2, 1, 0.02, 0.6}, "iA5",
                             line({{0, 1.1}, {0.25, 1.5}, {1, 0.8}}), 0.36);
    for (int i = 0; i < 46; i++)
        add(out, bubble(random, random.octaves(350, 2200)), 0.004 + random.wait(0.07),
            random.between(0, 0.3));
    // The delay of the comb is drawn for each shriek; 2.2 to 3.6 ms puts its resonances about 455
    // to 278 Hz apart.
    out = comb(drive(to_peak(std::move(out)), 2.3), random.between(0.0022, 0.0036), 0.35, 0.4);
    return fade_ends(in_room(out, {0.35, 0.4, 0.6, 0.006, 4000, 250}, 0.25, 0.4), 0.0005, 0.08);
}
// Take 0 gets the second word and any other take the first.
SOUND(vis_hurt_1) { return shriek(random, take ? "A4i3a3" : "iA5a3"); }
SOUND(vis_hurt_2) { return shriek(random, take ? "o2eA5" : "eA3_A4"); }
SOUND(vis_hurt_3) { return shriek(random, take ? "i3o3A3" : "ga4e4"); }

// A heavy body that turns out of balance: each time its heavy side comes round, tone and shell rise. The game
// makes it higher as it speeds up.
SOUND(vis_charge) {
    const double length = 1.5;
    std::vector<std::pair<double, double>> sides;  // when, how heavy
    // Gaps of 90 to 190 ms make the turning uneven and give 8 to 16 sides. The last 60 ms stay
    // free, so the last side does not crowd the first one of the next round.
    for (double at = 0.02; at < length - 0.06; at += random.between(0.09, 0.19))
        sides.emplace_back(at, random.between(0.45, 1));
    const auto heavy = [&](double t) {
        // Takes the strongest side and not the sum, so sides that overlap cannot push the value
        // above 1.
        double most = 0;
        for (const auto& [at, weight] : sides) {
            // remainder gives the shortest way round the loop. For a side at 0.02, t = 1.49 is
            // 1.47 s away, which becomes -0.03, so the bump is already at 0.54 of its weight
            // before the joint.
            const double apart = std::remainder(t - at, length) / 0.038;
            most = std::max(most, weight * std::exp(-apart * apart));
        }
        return most;
    };
    const Wander lean(random, 2.5, length), grip(random, 13, length);
    Signal body = silence(length);
    // The partials are not whole multiples, which makes the tone rough and more like a body than a
    // note. They share heavy, lean and grip, so they bend together.
    for (const double part : {1.0, 1.493, 2.07})
        add(body,
            whole_turns(
                Wave::saw, length,
                [&](double t) { return part * (128 + 95 * heavy(t) + 18 * lean(t) + 4 * grip(t)); },
                random.unit()),
            0, 0.5 / part);
    body = around(body, [&](Signal x) {
        // The same bumps open the filter, from 330 up to 1230 at a full weight of 1, so each heavy
        // side is higher and brighter as well as louder.
        return low_pass(
            drive(x, 1.6), [&](double t) { return 330 + 900 * heavy(std::fmod(t, length)); }, 1.6);
    });
    body = envelope(std::move(body), [&](double t) { return 0.35 + 0.65 * heavy(t); });
    Signal shell = silence(length), clicks = silence(length);
    // Knocks and clicks are placed from the same list that heavy reads, which keeps them on the
    // beat of the tone. The clicks trail by up to 70 ms.
    for (const auto& [at, weight] : sides) {
        add_round(shell, struck(wood(random, random.between(150, 240), 0.08, 14), 2.5, 0.5, random, 0.16), at,
                  weight);
        for (int i = 0; i < 3; i++)
            add_round(clicks,
                      struck({{random.between(900, 1700), 0.02, 1}, {random.between(2000, 3100), 0.01, 0.6}},
                             0.4, 0.5, random, 0.03),
                      at + random.between(0, 0.07), weight * random.rare(2));
    }
    // heavy is squared here, so the breath is narrower than the swell of the tone and nearly gone
    // in between.
    const Signal breath =
        around(envelope(noise(length, random), [&](double t) { return 0.1 + std::pow(heavy(t), 2); }),
               [](Signal x) { return band(std::move(x), 1500, 0.7); });
    const Signal all = mix({{to_power(body, 0.2), 1},
                            {to_power(shell, 0.2), 0.5},
                            {to_power(breath, 0.2), 0.16},
                            {to_power(clicks, 0.2), 0.1}});
    return around(all, [](const Signal& x) { return low_pass_steep(drive(high_pass(x, 60), 1.5), 7000); });
}

SOUND(runner_attack) {
    Signal out = silence(0.4);
    const Signal air =
        band(noise(0.18, random), glide({{0, 900}, {0.07, random.between(2600, 3800)}, {0.18, 1100}}), 1.6);
    layer(out, envelope(air, swell(0.18, 1.2)), 0, 0.9);  // the claw
    const Talker throat{random.between(190, 250), 1.35, 0.5, 0.95, 0.05, 1};
    // Even and odd takes get different words. The voice starts 12 ms in, so the claw is heard
    // first.
    layer(
        out,
        say(take % 2 ? "gxA3h" : "xA3h2", throat, random, line({{0, 0.8}, {0.3, 1.4}, {1, 0.7}}), 0.3, 0.08),
        0.012, 0.8);
    add(out, wet_clicks(random, 0.3, 0.02, 0.06), 0.03, 0.35);
    out = comb(drive(to_peak(std::move(out)), 2), 0.0024, 0.35, 0.4);
    return fade_ends(cut(std::move(out), 0.4), 0.0005, 0.08);
}
SOUND(runner_death) {
    const double length = 0.9;
    Signal out = silence(length);
    const Talker throat{210, 1.3, 0.7, 0.7, 0.06, 1};
    // The melody falls from 1.5 to 0.35 of the throat's pitch, from 315 to about 74.
    layer(out, say("A4x5h7", throat, random, line({{0, 1.5}, {0.3, 1.0}, {1, 0.35}}), 0.85, 0.2), 0, 0.9);
    // Its gap grows from 12 ms to 84 ms at 0.8 s, before the random factor.
    add(out, wet_clicks(random, length, 0.012, 0.09), 0.04, 0.8);  // the rattle slows down
    for (int i = 0; i < 40; i++)
        add(out, bubble(random, random.octaves(260, 1300)), 0.2 + random.between(0, 0.55),
            random.rare(2) * 0.35);
    // Cut before to_peak, so what hangs over the end has no say in the level; cut once more
    // because the comb rings on.
    out = comb(drive(to_peak(cut(std::move(out), length)), 1.9), 0.0027, 0.3, 0.4);
    return fade_ends(cut(std::move(out), length), 0.0005, 0.2);
}

// ---- bodies

static Signal splat(Dice& random, double length, double size) {
    // size divides the pitches: at 1.6 the punch falls from about 162 to 56, at 0.8 from 325 to
    // 112. Only the low end of the bubbles moves with it; their upper end stays at 2400.
    Signal out = silence(length);
    layer(out,
          envelope(low_pass(noise(0.12, random), glide({{0, 5600}, {0.04, 1100}})), strike(0.0012, 0.08)), 0,
          0.8);
    add(out, punch(0.1, 260 / size, 90 / size), 0, 0.8);
    for (int i = 0; i < 120; i++)
        add(out, bubble(random, random.octaves(300 / size, 2400)), 0.002 + random.wait(0.07),
            random.rare(1.8) * 0.55);
    return cut(std::move(out), length);
}

SOUND(vis_splat) {
    Signal out = splat(random, 0.5, random.between(0.9, 1.3));
    // A size of 0.8 is below the range of the main splat, so the second one is higher as well as
    // quieter.
    add(out, splat(random, 0.3, 0.8), random.between(0.1, 0.17), 0.35);  // the rest lands
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.3), 0.5), 0, 0.1);
}
SOUND(vis_ram) {
    Signal out = silence(0.6);
    add(out, thud(random, 78, 4, 0.18), 0, 1);
    add(out, struck(wood(random, 260, 0.06, 20), 0.6, 0.9, random, 0.12), 0.001, 0.7);  // the shell
    // Body, shell, flesh and voice start at 0, 1, 4 and 50 ms, close enough to be heard as one
    // blow.
    add(out, splat(random, 0.4, 1.4), 0.004, 0.45);
    layer(out, say("gx2o2h", {120, 0.78, 0.5, 0.9, 0.05, 1}, random, line({{0, 1.4}, {1, 0.6}}), 0.3, 0.08),
          0.05, 0.5);
    add(out, debris(random, 0.6, 0.06, 0.1, 30, false), 0, 0.4);
    return fade_ends(
        in_room(drive(to_peak(std::move(out)), 1.7), {0.4, 0.4, 0.7, 0.008, 3500, 100}, 0.2, 0.6), 0, 0.15);
}
SOUND(vis_break) {
    Signal out = silence(0.6);
    add(out, struck(wood(random, 720, 0.05, 22), 0.2, 1, random, 0.1), 0, 1);
    add(out, puff(random, 0.02, 3600, 0.5, fall(0.012)), 0, 0.8);
    double at = 0.002;
    // Each crack follows the one before it, so they form a chain and not a cloud, and they weaken
    // as at grows.
    for (int i = 0; i < 18; i++, at += random.wait(0.013))
        add(out, wood_crack(random, random.octaves(700, 3200), random.between(0.01, 0.035)), at,
            random.between(0.25, 0.8) * std::exp(-at * 4));
    add(out, glass_shards(random, 0.6, 90, 1700, 8000, 0.05, 0.05, 0.14), 0.004, 0.4);
    for (int i = 0; i < 24; i++)
        add(out, bubble(random, random.octaves(350, 1600)), 0.04 + random.wait(0.08), random.rare(2) * 0.3);
    return fade_ends(in_room(out, {0.35, 0.5, 0.6, 0.006, 7000, 250}, 0.2, 0.6), 0, 0.12);
}

// ---- crystal and pearl: doubled tones that beat for seconds; the lowest are weak, or it would be a bell

static Body crystal(Dice& random, double lowest, int tones, double time) {
    Body body;
    for (int i = 0; i < tones; i++) {
        // Every tone draws its own spacing, so neighbours can swap places. For i = 3 and a draw of
        // 0.35 the pitch is 2.05 to the power 1.3, about 2.54 times the lowest, and it rings for
        // 0.72 of time. Higher tones die sooner.
        const double pitch = lowest * std::pow(1 + i * random.between(0.2, 0.5), 1.3),
                     falls = time * std::pow(lowest * 1.24 / pitch, 0.45);
        body.push_back({pitch, falls, (i < 3 ? 0.4 : 0.9) * random.between(0.5, 1)});
        // The partner lies 0.1 to 0.5 percent higher: at 1000 Hz the pair beats one to five times
        // a second.
        body.push_back({pitch * random.between(1.001, 1.005), falls * 0.85,
                        random.between(0.2, 0.6) * std::pow(lowest * 1.24 / pitch, 0.25)});
    }
    return body;
}

SOUND(crystal_hit) {
    Signal out = silence(0.4);
    // The same crystal as in the bursts, with fewer tones and a shorter ring; the puff and the
    // wood below give it the knock of the hit.
    add(out, struck(crystal(random, random.between(880, 1200), 16, 0.6), 0.2, 0.8, random, 0.4), 0, 1);
    add(out, puff(random, 0.01, 5600, 0.6, fall(0.006)), 0, 0.6);
    add(out, struck(wood(random, 460, 0.02, 12), 0.4, 0.7, random, 0.04), 0, 0.5);
    for (int i = 0; i < 8; i++)
        add(out, shard(random, random.octaves(2600, 8500), 0.04), 0.005 + random.wait(0.06),
            random.between(0.08, 0.25));
    return fade_ends(in_room(out, {0.5, 0.6, 0.6, 0.006, 9000, 300}, 0.15, 0.4), 0, 0.12);
}

// The one explosion behind pearl and crystal. longest and top bound the ring and pitch of a shard;
// the waits, the tones and the final fade scale with length.
static Sound bursts(Dice& random, double length, double lowest, int shards, double longest, double top) {
    Signal out = silence(length);
    add(out, struck(crystal(random, lowest, 26, length), 0.3, 1, random, length), 0, 0.55);
    add(out, envelope(low_pass(noise(0.2, random), glide({{0, 14000}, {0.15, 3000}})), strike(0.0004, 0.12)),
        0, 0.9);
    add(out, punch(0.3, 260, 90), 0, 0.7);
    for (int i = 0; i < shards; i++) {
        // Half of the shards crowd at the start and half are spread wider: for 2 seconds the waits
        // are drawn with 0.08 and 0.36.
        const double at =
            0.002 + (random.chance(0.5) ? random.wait(length * 0.04) : random.wait(length * 0.18));
        // Shards too close to the end are dropped, not moved, so fewer than shards may sound.
        if (at > length - 0.3) continue;
        add(out, shard(random, random.octaves(1300, top), random.octaves(0.03, longest)), at,
            random.rare(2.4) * 0.4 * std::exp(-at * 1.4));
    }
    out = drive(to_peak(cut(std::move(out), length)), 1.5);
    // The tail is made from the driven signal and added afterwards, so the room itself is not
    // distorted.
    layer(out, tail(out, {1.8, 0.6, 1.2, 0.015, 9000, 250}, length), 0, 0.16);
    return fade_ends(cut(std::move(out), length), 0, length * 0.25);
}
SOUND(pearl_burst) { return bursts(random, 2.5, 330, 420, 0.35, 9500); }
// Also played at a quarter of its pitch, where every gap would be heard and everything above 4 kHz is all
// that is left.
SOUND(crystal_shatter) { return bursts(random, 2, 520, 900, 0.2, 16000); }

// ---- eggs

static Signal leather(Dice& random, double length, double low, double high) {
    Signal fibres = silence(length);
    double gap = 0.012;
    // The skin tears faster and faster: each gap is 3 percent shorter, from 12 ms down to the
    // floor of 2.5 ms, which it reaches after 52 steps or about 0.32 s. Without the floor the gaps
    // would shrink towards nothing and the loop might not end.
    for (double at = 0; at < length * 0.95;
         at += gap * random.between(0.5, 1.5), gap = std::max(0.0025, gap * 0.97))
        add(fibres, force(random.between(0.5, 1.5), 0.8, random), at, random.between(0.2, 1));
    // One piece of skin answers to all the fibres. The bare fibres are added under a band that
    // climbs to high, so the tear seems to run towards its end.
    const Signal skin = ring(wood(random, low, 0.03, 20), fibres, length + 0.04);
    return to_peak(mix(
        {{to_peak(skin), 1}, {to_peak(band(fibres, glide({{0, high * 0.6}, {length, high}}), 0.6)), 0.5}}));
}

SOUND(egg_leap) {
    Signal out = silence(0.6);
    add(out, splat(random, 0.5, 1.2), 0, 0.9);
    const Signal jumps = band(noise(0.25, random), glide({{0, 380}, {0.16, 1900}, {0.25, 1300}}), 1.2);
    layer(out, envelope(jumps, swell(0.25)), 0.02, 0.6);
    for (int i = 0; i < 90; i++)
        add(out, bubble(random, random.octaves(600, 4200)), 0.06 + random.wait(0.12), random.rare(2) * 0.4);
    // The callback gives the time of each crumb. It is at least 0.12 s, so the shell falls only
    // after the leap.
    add(out, crumbs(random, 0.6, 120, 2200, 9000, [&] { return 0.12 + std::fabs(random.normal()) * 0.12; }),
        0, 0.35);
    return fade_ends(cut(std::move(out), 0.6), 0, 0.12);
}
SOUND(egg_hatch) {
    Signal out = silence(0.8);
    add(out, leather(random, 0.62, 260, 2600), 0, 1);
    for (int i = 0; i < 80; i++)
        add(out, bubble(random, random.octaves(350, 2200)), random.between(0.1, 0.7), random.rare(2) * 0.5);
    // Starts as the tearing runs out at 0.62 s and ends by about 0.76, inside the 0.8 of the
    // sound.
    layer(out,
          say("i2A3", {520, 1.7, 0.3, 0.7, 0.03, 0.7}, random, line({{0, 0.9}, {0.5, 1.4}, {1, 1.1}}), 0.2,
              0.05),
          0.56, 0.3);  // something inside
    return fade_ends(cut(std::move(out), 0.8), 0, 0.12);
}
SOUND(egg_burst) {
    Signal out = silence(1);
    add(out, punch(0.16, 290, 68), 0, 1);
    // Only 0.12 s of tearing, too short for its gaps to reach their floor: here the skin gives way
    // at once.
    add(out, leather(random, 0.12, 330, 3200), 0, 0.8);
    add(out, splat(random, 0.8, 1.6), 0.004, 0.9);
    const Wander flow(random, 12);
    const Signal gush = low_pass(noise(0.7, random), glide({{0, 3400}, {0.6, 700}}));
    // The gush decays to 5 percent within half a second, while flow makes it surge on the way.
    layer(out, envelope(gush, [&](double t) { return (1 + 0.5 * flow(t)) * std::exp(-t * 6); }), 0.02, 0.4);
    for (int i = 0; i < 260; i++)
        add(out, bubble(random, random.octaves(240, 2200)), 0.03 + random.wait(0.22), random.rare(2) * 0.45);
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.3), 1), 0, 0.2);
}

// ---- the worm: two huge throats, and the ground

static Signal growl(Dice& random, const char* word, const Curve& melody, const char* second, double length,
                    double pitch) {
    // Both throats sing the same melody, about 1.54 times apart, so their distance is constant
    // while the words differ. pitch moves the two together, but not the air or the chest tone.
    const Signal deep =
        to_peak(say(word, {46 * pitch, 0.46, 0.5, 0.95, 0.05, 1}, random, melody, length, length * 0.22));
    const Signal high =
        to_peak(say(second, {71 * pitch, 0.6, 0.4, 0.9, 0.05, 0.9}, random, melody, length, length * 0.22));
    const Wander gravel(random, 22), heave(random, 4);
    const Curve breath = swell(length, 0.6);
    Signal air =
        band(noise(length, random, Noise::pink), glide({{0, 300}, {length * 0.18, 850}, {length, 260}}), 0.5);
    air = to_peak(envelope(std::move(air), [&](double t) { return (1 + 0.7 * gravel(t)) * breath(t); }));
    // A plain low tone that does not follow the melody, only the slow heave around 58.
    const Signal chest = envelope(sine(length, [&](double t) { return 58 + 6 * heave(t); }), swell(length));
    // The parts are distorted together, so they roughen one another; driven one by one they would
    // stay four separate sounds.
    return boost(high_pass(drive(mix({{deep, 1}, {high, 0.75}, {air, 0.3}, {chest, 0.16}}), 1.6), 55), 180, 4,
                 0.7);
}

static Sound in_the_arena(const Signal& x, double length, double fade) {
    // Divides by the peak, so x must not be silent. Only the direct part is brought to 0.8, which
    // leaves room for the tail; the tail is fed x as it came.
    Signal out = scaled(cut(x, length), 0.8 / peak(x));
    layer(out, tail(x, {2.2, 0.35, 1.7, 0.03, 3200, 60}, length), 0, 0.3);
    return fade_ends(std::move(out), 0.001, fade);
}

SOUND(worm_roar) {
    // The growl lasts 2.2 s of the 2.5, and the arena gets the rest to ring out.
    return in_the_arena(
        growl(random, "gaoaox", line({{0, 1.0}, {0.12, 1.6}, {0.45, 1.35}, {1, 0.7}}), "goaAou", 2.2, 1.1),
        2.5, 0.5);
}
SOUND(worm_death) {
    Signal out = growl(random, "a5o4xa5ox6",
                       line({{0, 1.0}, {0.1, 1.6}, {0.3, 1.2}, {0.42, 1.5}, {0.7, 0.8}, {1, 0.4}}),
                       "A5ao5ux5", 3.1, 1.12);
    // The thuds are measured against the peak of the growl, which comes here without being
    // levelled. The peak is taken again each time and so includes the thuds before.
    for (double at : {1.9, 2.35, 2.7})
        add(out, thud(random, random.between(60, 75), 5, 0.4), at,
            0.9 * peak(out));  // it falls, ring by ring
    add(out, debris(random, 3.4, 1.9, 0.5, 120, false), 0, 0.35 * peak(out));
    return in_the_arena(out, 3.5, 0.9);
}
SOUND(worm_spit) {
    // Brought to its peak first, so the fixed shares of splat and throw below hold against it.
    // They set in at 0.2 s, halfway through the growl.
    Signal out = to_peak(growl(random, "xgo4", line({{0, 0.8}, {0.5, 1.5}, {1, 0.9}}), "ka4", 0.42, 1.3));
    add(out, splat(random, 0.45, 1.8), 0.2, 0.9);
    const Signal throws = band(noise(0.3, random), glide({{0, 1700}, {0.3, 480}}), 0.9);
    layer(out, envelope(throws, strike(0.02, 0.3)), 0.22, 0.6);
    return in_the_arena(out, 0.7, 0.15);
}
SOUND(worm_rise) {
    Signal out = silence(0.6);
    add(out, thud(random, 62, 5, 0.25), 0, 1);
    const Wander heave(random, 20);
    layer(out,
          envelope(low_pass(noise(0.5, random, Noise::pink), glide({{0, 2600}, {0.4, 500}})),
                   [&](double t) { return (1 + 0.6 * heave(t)) * std::exp(-t * 6); }),
          0, 0.8);
    // Each stone gets its own pitch and a time of its own near the start, so they scatter and do
    // not form a chain like the cracks in vis_break.
    for (int i = 0; i < 9; i++)
        add(out, struck(wood(random, random.octaves(140, 480), 0.05, 16), 0.8, 1, random, 0.1),
            random.wait(0.08), random.between(0.2, 0.6));  // roots and stones
    add(out, crumbs(random, 0.6, 300, 500, 5200, [&] { return 0.004 + random.wait(0.12); }), 0, 0.6);
    return fade_ends(cut(drive(to_peak(std::move(out)), 1.8), 0.6), 0, 0.15);
}
SOUND(worm_hum) {  // blades that spin in its mouth
    const double length = 1.5;
    Signal out = silence(length), steel = silence(length);
    // 36 blades in 1.5 s are 24 a second, one every 41.7 ms. Every fourth is accented, and 4 goes
    // into 36, so the pattern closes at the joint.
    for (int i = 0; i < 36; i++) {
        // The scatter can put the first blade just before zero, so the blades go in with
        // add_round.
        const double at = i * length / 36 + random.normal() * 0.0012,
                     level = i % 4 ? random.between(0.6, 0.85) : 1;
        add_round(out, envelope(band(noise(0.05, random), random.between(900, 1400), 0.8), swell(0.05, 1.5)),
                  at, level);
        Signal beat = envelope(sine(0.05, glide({{0, 210}, {0.05, 95}})), strike(0.004, 0.045));
        add_round(out, beat, at, level * 0.8);
        if (i % 2)
            add_round(steel, struck(sheet(random, 620, 7000, 14, 0.06, 0.3, 0.1), 0.4, 0.8, random, 0.08), at,
                      random.rare(1.5));
    }
    const Wander bearing(random, 8, length);
    // 96 makes 144 whole turns in the loop and four to each blade, so the whine keeps step with
    // the blades.
    const Signal whine =
        envelope(whole_turns(Wave::saw, length, 96), [&](double t) { return 0.7 + 0.3 * bearing(t); });
    const Signal all =
        mix({{to_power(out, 0.2), 1},
             {to_power(steel, 0.2), 0.35},
             {to_power(around(whine, [](Signal x) { return band(std::move(x), 520, 0.6); }), 0.2), 0.35}});
    return around(all, [](const Signal& x) { return low_pass_steep(high_pass(drive(x, 1.9), 60), 9500); });
}

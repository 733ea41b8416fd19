// Shots. A gun is a shock wave, hot gas, a body of air, a push in the chest, the street that answers, and the
// bolt.
#include <algorithm>

#include "sound/lib/recipe.h"

struct Layer {
    double pitch, time, level;  // hertz, seconds to silence
};
// The table below fills this by position, so a member moved or put in between shifts every gun's
// numbers. Parts given as {} or left off at the end have level 0, which makes shot() skip slap,
// steel or bolt.
struct Gun {
    Layer crack, body, thump;
    double drive;
    struct {
        double level, time, top;
    } street;  // echoes and tail
    struct {
        double after, level;
    } slap = {0, 0};  // one clear echo, after seconds
    struct {
        double pitch, level;
    } steel = {0, 0};  // the receiver rings
    struct {
        double pitch, after, level;
    } bolt = {0, 0, 0};
    double boom_after = 0.0003;  // the bullet's crack comes first
};

// clang-format off
//                      crack                 body               thump              drive  street             slap          steel         bolt               boom
static const Gun
    pistol         = {{15000, 0.075, 1.05}, {1050, 0.17, 1.0}, {185, 0.09, 0.6 }, 2.2, {0.20, 0.4,  8000}, {},           {},           {2100, 0.028, 0.12}},
    revolver       = {{ 7000, 0.08,  0.6 }, { 520, 0.13, 1.0}, {124, 0.2,  1.3 }, 2.2, {0.2,  0.8,  3800}},
    assault        = {{11500, 0.06,  1.2 }, { 700, 0.18, 0.9}, {140, 0.1,  0.8 }, 3.2, {0.14, 0.35, 5000}, {},           {2350, 0.45}, {1500, 0.034, 0.1}},
    ak             = {{10000, 0.17,  0.9 }, { 400, 0.18, 1.1}, { 92, 0.13, 1.0 }, 4.2, {0.11, 0.45, 5000}, {0.072, 0.24}, {},          { 900, 0.045, 0.2}},
    sniper         = {{16000, 0.05,  1.4 }, { 300, 0.4,  0.9}, { 70, 0.3,  1.1 }, 2.6, {0.2,  1.6,  3200}, {0.31, 0.55}, {},           {},                 0.026},
    sawn_off       = {{ 6500, 0.36,  1.1 }, { 250, 0.42, 1.2}, { 58, 0.3,  1.2 }, 3.0, {0.2,  0.9,  4000}},
    police_shotgun = {{15000, 0.07,  1.4 }, { 900, 0.12, 1.1}, { 74, 0.2,  1.3 }, 3.0, {0.12, 0.6,  6000}, {},           {1350, 0.35}, { 760, 0.16,  0.2}},
    tank           = {{ 7000, 0.24,  1.0 }, { 210, 0.6,  1.3}, { 48, 0.55, 1.3 }, 3.6, {0.24, 1.8,  2600}, {0.42, 0.6},  { 300, 0.3},  { 420, 0.5,   0.1}};
// clang-format on

static Signal shot(Dice& random, Gun g, double length) {
    // No two shots are alike: another barrel temperature, another wall.
    g.body.pitch *= random.between(0.8, 1.25);
    // g is a copy, so these changes last for one shot and leave the table alone. They must come
    // before the layers, which read pitches, times and levels from g.
    g.thump.pitch *= random.between(0.95, 1.05);
    g.crack.time *= random.between(0.8, 1.25);
    g.crack.level *= random.between(0.8, 1.15);
    g.body.level *= random.between(0.75, 1.15);
    Signal wave = silence(0.012);
    // The length of the push in seconds, longer for a deeper gun: about 0.29 ms for the pistol at
    // 185 Hz and 1.1 ms for the tank at 48 Hz, before the random change of pitch.
    const double push = 0.00045 * 120 / g.thump.pitch;
    for (size_t i = 0; i < wave.size(); i++) {
        const double x = double(i) / rate / push;
        // Starts at 1, crosses zero at x = 1 and dips to about -0.11 near x = 1.9, then creeps
        // back: a jump in pressure with the suction behind it. For the tank x gets past 10 in the
        // 12 ms, so even there the wave has died out before the buffer ends.
        wave[i] = float((1 - x) * std::exp(-1.1 * x));
    }
    Signal out = silence(0.45);
    add(out, wave, 0.0003);
    // The negative level turns the copy upside down. It arrives 2.8 to 3.4 ms after the start,
    // duller and at about half the strength.
    add(out, low_pass(wave, 3000), 0.0031 * random.between(0.9, 1.1), -0.55);  // off the ground
    // The crack darkens as it dies: the pistol's filter goes from 15000 Hz to 9300 at 20 ms and
    // 1700 at 160 ms. It does not wait for boom_after, so on the sniper it stands alone for some
    // 26 ms before the thump.
    add(out,
        envelope(low_pass(noise(0.35, random),
                          glide({{0, g.crack.pitch}, {0.02, g.crack.pitch * 0.62}, {0.16, 1700}})),
                 strike(0.0004, g.crack.time)),
        0.0002, g.crack.level);
    const Signal air =
        band(noise(0.4, random, Noise::pink),
             glide({{0, g.body.pitch}, {0.05, g.body.pitch * 0.6}, {0.25, g.body.pitch * 0.3}}), 0.6);
    // The body follows the thump by half a millisecond, and both hang on boom_after, so they move
    // together when it changes.
    layer(out, envelope(air, strike(0.0012, g.body.time)), g.boom_after + 0.0005, g.body.level);
    // The pitch drops fast and then sinks slowly. For the tank this is roughly 134, 72, 48 and 34
    // Hz. The fall gives the blow, the slow end gives the weight.
    const Curve chest = glide({{0, g.thump.pitch * 2.8},
                               {0.012, g.thump.pitch * 1.5},
                               {0.07, g.thump.pitch},
                               {0.3, g.thump.pitch * 0.7}});
    add(out, envelope(sine(0.4, chest, 0.02), strike(0.0012, g.thump.time)), g.boom_after, g.thump.level);
    if (g.steel.level > 0)
        add(out,
            struck(sheet(random, g.steel.pitch, g.steel.pitch * 5, 9, 0.09, 0.3, 0.3), 0.2, 1, random, 0.12),
            0.001, g.steel.level);
    // Brought to peak first, so that g.drive meets a like level although the layers were varied at
    // random above. Whatever is added after this line, such as echoes and bolt, stays out of the
    // drive.
    out = to_peak(drive(to_peak(std::move(out)), g.drive));

    // What goes into the street has no thump: low notes would only blur it.
    const Signal heard = high_pass(out, g.thump.pitch * 2.2);
    // The dry shot keeps its thump and goes in whole; echoes, slap and tail are all made from
    // heard. Adding to whole leaves out and heard as they were, so no echo is fed into another.
    Signal whole = cut(out, length);
    add(whole, echoes(heard, random, 0.022, 0.24, 9, g.street.level * 1.3, length));
    if (g.slap.level > 0) {
        // The second return comes later, weaker and duller. For the sniper they are 0.31 s at 0.55
        // below 1920 Hz, then 0.42 s at 0.33 below 1280 Hz.
        add(whole, low_pass(heard, g.street.top * 0.6), g.slap.after, g.slap.level);
        add(whole, low_pass(heard, g.street.top * 0.4), g.slap.after * 1.37, g.slap.level * 0.6);
    }
    // The same street.level sets the echoes at 1.3 times and the tail at 0.8 times, so one number
    // moves the whole street: 0.2 gives 0.26 and 0.16.
    layer(whole, tail(heard, {g.street.time, 0.5, 0.9, 0.008, g.street.top, g.thump.pitch * 2}, length), 0,
          g.street.level * 0.8);
    if (g.bolt.level > 0) {
        // Added last, so the metal is neither driven nor echoed and stays close to the ear. The
        // pistol clacks at 28 ms with 2100 Hz, then some 37 ms later with 2625 Hz and a little
        // softer.
        add(whole, clack(random, g.bolt.pitch, 0.05, 4200, 3, 0.003), g.bolt.after, g.bolt.level);
        add(whole, clack(random, g.bolt.pitch * 1.25, 0.06, 5200, 4, 0.005),
            g.bolt.after + 0.037 * random.between(0.9, 1.1), g.bolt.level * 0.8);
    }
    return fade_ends(cut(std::move(whole), length), 0, length * 0.25);
}

SOUND(shot_pistol) { return shot(random, pistol, 0.5); }
SOUND(shot_revolver) { return shot(random, revolver, 0.7); }
// Also played 1.7 times as high, so nothing may be above 12 kHz.
SOUND(shot_assault) { return low_pass_steep(low_pass_steep(shot(random, assault, 0.4), 12000), 12500); }
SOUND(shot_ak) { return shot(random, ak, 0.5); }
SOUND(shot_sniper) { return shot(random, sniper, 1.2); }
SOUND(shot_sawedoff) { return shot(random, sawn_off, 0.8); }
SOUND(shot_tacshotgun) { return shot(random, police_shotgun, 0.8); }
SOUND(shot_tank) { return shot(random, tank, 1.6); }

SOUND(shot_silenced) {
    Signal out = silence(0.3);
    // Drawn once for the shot. Both clacks of the slide are built on the same number, so their
    // interval of 1.27 holds at any pitch.
    const double gas = random.octaves(2600, 5200), slide = random.octaves(1100, 2000);
    layer(out,
          envelope(band(noise(0.2, random), glide({{0, gas}, {0.02, gas * 0.6}, {0.12, 1100}}), 0.55),
                   strike(0.0022, random.between(0.09, 0.13))),
          0.001, 0.8);
    add(out, envelope(sine(0.12, glide({{0, random.between(235, 290)}, {0.03, 130}})), strike(0.002, 0.07)),
        0, 0.55);
    add(out, envelope(low_pass(noise(0.1, random), 700), strike(0.002, 0.06)), 0, 0.8);
    add(out, clack(random, slide, 0.05, 4500, 3, 0.003), 0.014, 0.5);
    add(out, clack(random, slide * 1.27, 0.06, 5500, 4, 0.005), random.between(0.044, 0.064), 0.38);
    return fade_ends(in_room(out, {0.25, 0.5, 0.35, 0.004, 4000, 300}, 0.3, 0.3), 0, 0.08);
}

// A hollow tube that spits.
SOUND(shot_grenlauncher) {
    Signal out = silence(0.5);
    add(out, punch(0.16, 330, 88), 0);
    // The pitches lie near 1, 3, 5, 7 and 9 times 142 Hz, the odd series of a tube closed at one
    // end, which makes it sound hollow. To retune the tube, scale them all by one factor. The
    // higher ones are shorter and weaker.
    const Body tube{
        {142, 0.12, 1}, {418, 0.07, 0.6}, {705, 0.05, 0.45}, {990, 0.035, 0.3}, {1290, 0.025, 0.2}};
    const Signal air = envelope(noise(0.05, random), strike(0.001, 0.03));
    layer(out, ring(tube, air, 0.25), 0, 0.9);
    layer(out,
          envelope(low_pass(noise(0.15, random), glide({{0, 5200}, {0.05, 1100}})), strike(0.0008, 0.09)), 0,
          0.8);
    add(out, clack(random, 620, 0.07, 2800, 3, 0.005), 0.11, 0.3);
    out = drive(to_peak(std::move(out)), 1.8);
    // The echoes are made from the driven sound, and complete before anything is added to out. The
    // high pass keeps the low end of the punch out of them.
    add(out, echoes(high_pass(out, 200), random, 0.03, 0.2, 6, 0.14, 0.5));
    return fade_ends(cut(std::move(out), 0.5), 0, 0.12);
}

SOUND(shot_rocket) {
    const double length = 1.2;
    Signal out = silence(length);
    add(out, punch(0.2, 260, 62), 0, 1);
    add(out, envelope(low_pass(noise(0.2, random), glide({{0, 11000}, {0.1, 2200}})), strike(0.0006, 0.12)),
        0, 0.9);
    // The motor burns, torn by its own speed, and leaves.
    const Wander burn(random, 60), surge(random, 9);
    // Hiss and rumble share this curve, so they are torn at the same moments. It rises in 30 ms,
    // then decays; with both wanders at 0 it stands at 0.27 after half a second. It holds burn and
    // surge by reference, so they must live as long as it is used.
    const Curve leaves = [&](double t) {
        return std::min(1.0, t / 0.03) * (1 + 0.5 * burn(t) + 0.25 * surge(t)) * std::exp(-t * 2.6);
    };
    layer(out,
          envelope(band(noise(length, random), glide({{0, 1500}, {0.15, 2600}, {1.1, 700}}), 0.5), leaves),
          0.02, 0.9);
    layer(out, envelope(low_pass(noise(length, random, Noise::pink), 380), leaves), 0.02, 0.7);
    out = drive(to_peak(cut(std::move(out), length)), 2.4);
    add(out, echoes(high_pass(out, 200), random, 0.06, 0.4, 6, 0.12, length));
    return fade_ends(cut(std::move(out), length), 0, 0.35);
}

// ---- energy: dirty and out of tune with itself, never a clean sweep

// A copy that lags more and more: a tube that gets longer while it sounds.
static Signal stretched_tube(const Signal& x, double first, double growth) {
    // The loop reads from x and writes to out, so a delayed sample is never delayed again. Working
    // in place would turn the single copy into a feedback.
    Signal out = x;
    for (size_t i = 0; i < x.size(); i++) {
        // In samples, from first at the start to nearly first + growth at the end, both in
        // seconds. With 0.0008 and 0.002 the lag grows from 0.8 to 2.8 ms.
        const double delay = (first + growth * double(i) / double(x.size())) * rate;
        // Until i reaches the delay there is nothing to copy, and the index would fall below zero.
        // Those first samples stay dry.
        if (double(i) >= delay) out[i] += 0.6f * x[i - size_t(delay)];
    }
    return out;
}

SOUND(shot_blaster) {
    const double length = 0.8, tuned = random.between(0.72, 1.35), tube = random.between(0.8, 1.6);
    Signal out = silence(length);
    // The random tuning moves the first two pitches, while 62 and 48 Hz stay fixed. The start
    // varies from about 302 to 567 Hz, but every blaster sinks to the same bottom.
    const Signal wave = bent_sine(
        length, glide({{0, 420 * tuned}, {0.06, 150 * tuned}, {0.4, 62}, {0.8, 48}}), 1.414,
        [](double t) { return 5.5 * std::exp(-t * 6) + 0.6; }, 0.7);
    add(out, envelope(wave, strike(0.003, 0.55)), 0, 0.7);
    layer(out,
          envelope(band(noise(length, random), glide({{0, 5200}, {0.12, 1300}, {0.6, 320}}), 0.9),
                   strike(0.002, 0.42)),
          0, 0.75);
    add(out, envelope(sine(length, glide({{0, 190}, {0.05, 82}, {0.5, 44}})), strike(0.002, 0.5)), 0, 0.9);
    // The tube factor lengthens the first lag and slows its growth. At 0.8 the lag runs from 1 to
    // 6.75 ms, at 1.6 from 2 to about 4.9 ms.
    out = drive(to_peak(stretched_tube(out, 0.00125 * tube, 0.0046 / tube)), 2.4);
    return fade_ends(in_room(out, {0.8, 0.4, 0.9, 0.01, 4500, 120}, 0.28, length), 0, 0.2);
}

// A bunch of sparks that thins out.
static Signal spark_bunch(Dice& random, double length, double speed) {
    Signal out = silence(length);
    // The gap widens with time, from 0.4 ms at the start to 0.85 ms at 0.1 s, plus a random wait.
    // Stopping 5 ms early keeps the index inside the buffer. A length of 5 ms or less gives no
    // sparks at all.
    for (double at = 0; at < length - 0.005; at += 0.0004 + 0.0045 * at + random.wait(0.0004))
        out[size_t(at * rate)] =
            float(random.between(0.4, 1) * std::exp(-at * speed) * (random.chance(0.5) ? 1 : -1));
    return fade_ends(std::move(out), 0, length * 0.6);
}

SOUND(shot_repeater) {
    const double length = 0.4, tuned = random.between(0.65, 1.5), arcs = random.between(0.013, 0.02);
    // One bunch goes through two bands below, so the low and the high sparks fall on the same
    // instants and sound like one source.
    const Signal sparks = spark_bunch(random, 0.16, random.between(11, 24));
    Signal out = silence(length);
    // An arc jumps, crackles up and snaps: then comes the blow.
    const Signal arc = electric_arc(random, arcs, [=](double t) { return 0.35 + 0.65 * t / arcs; });
    layer(out, band(arc, glide({{0, 1500 * tuned}, {arcs, 4200 * tuned}}), 0.8), 0, 0.75);
    // The blow has a buffer of its own so that it can be driven without the arc. It is then placed
    // at arcs, 13 to 20 ms in, just where the arc's rising band arrives at its top.
    Signal blow = silence(length);
    layer(blow,
          mix({{band(sparks, random.octaves(1900, 3400), 0.6), 1},
               {band(sparks, random.octaves(4300, 7500), 1), random.between(0.2, 1)}}),
          0, 1);
    const Signal snap = bent_sine(length, glide({{0, 2600 * tuned}, {0.018, 700 * tuned}, {0.08, 210}}), 0.53,
                                  [](double t) { return 3.5 * std::exp(-t * 30); });
    add(blow, envelope(snap, strike(0.0008, 0.12)), 0, 0.85);
    add(blow, punch(0.08, 320, 150), 0, 0.7);
    add(out, drive(to_peak(std::move(blow)), 1.8), arcs);
    add(out, echoes(high_pass(out, 300), random, 0.02, 0.15, 6, 0.14, length));
    return fade_ends(cut(std::move(out), length), 0, 0.12);
}

struct Bolt {
    // The pitch glides from start to end within time, which also sets how fast the tone and its
    // noise fade.
    double start, end;  // hertz
    double ratio, depth;
    // time and length are in seconds, and length is that of the whole sound. sparks is a level for
    // both the first bunch and the stray ones.
    double time, length, sparks;
};

static Signal energy_bolt(Dice& random, Bolt b) {
    // b is a copy, and the glide, the noise and the punch below take their pitches from it.
    // Changing it first keeps them in tune with each other.
    b.start *= random.between(0.75, 1.3);
    b.end *= random.between(0.85, 1.2);
    Signal out = silence(b.length);
    // Most of the fall happens in the first 15 percent of time. The tower starts at 1150 Hz, is at
    // about 586 after 33 ms and reaches 170 at 0.22 s, before the random change. Meanwhile the
    // depth sinks from b.depth + 0.5 to little more than 0.5.
    const Signal tone = bent_sine(
        b.length, glide({{0, b.start}, {b.time * 0.15, b.start * 0.45 + b.end * 0.4}, {b.time, b.end}}),
        b.ratio * random.between(0.93, 1.08),
        [=](double t) { return b.depth * std::exp(-t * 5 / b.time) + 0.5; }, 0.5);
    add(out, envelope(tone, strike(0.0012, b.time)), 0, 0.8);
    layer(out,
          envelope(band(noise(b.length, random), glide({{0, b.start * 4}, {b.time, b.end * 5}}), 0.9),
                   strike(0.001, b.time * 0.7)),
          0, 0.6);
    layer(out, band(spark_bunch(random, std::min(0.15, b.length), 14), random.octaves(2600, 4800), 0.5), 0,
          b.sparks);
    add(out, punch(0.08, b.end * 2.6, b.end * 0.9), 0, 0.6);
    // The stray sparks follow after this line, so they are neither doubled by the tube nor driven.
    // The echoes come after them and repeat them too.
    out = drive(to_peak(stretched_tube(out, 0.0008, 0.002)), 2);
    // It leaves single sparks behind, each with a pitch of its own.
    for (int i = 0; i < 30; i++) {
        const double at = b.time * 0.25 + random.wait(b.time * 0.35), time = random.octaves(0.0012, 0.009);
        // The longest puff lasts 9 ms times 1.4, or 12.6 ms, so one that starts more than 20 ms
        // before the end still fits. Later ones are dropped, which may leave fewer than thirty.
        if (at < b.length - 0.02)
            add(out, puff(random, time * 1.4, random.octaves(900, 8500), 1.6, strike(0.0002, time)), at,
                b.sparks * random.rare(1.5) * std::exp(-at * 2.5 / b.length));
    }
    add(out, echoes(high_pass(out, 250), random, 0.02, 0.16, 6, 0.13, b.length));
    return fade_ends(cut(std::move(out), b.length), 0, b.length * 0.3);
}

SOUND(tower_shot) { return energy_bolt(random, {1150, 170, 1.73, 5, 0.22, 0.4, 0.8}); }
SOUND(cannon_fire) {
    Signal out = energy_bolt(random, {360, 58, 1.414, 6, 0.65, 0.9, 0.3});
    // This blast is laid over a finished bolt, so it misses the bolt's drive and echoes but shares
    // the room below.
    layer(out, envelope(low_pass(noise(0.2, random), glide({{0, 9000}, {0.12, 900}})), strike(0.0008, 0.14)),
          0, 0.6);
    return fade_ends(in_room(out, {1, 0.4, 1, 0.012, 4000, 100}, 0.2, 0.9), 0, 0.25);
}
// Two barrels, a moment apart.
SOUND(ship_shot) {
    Signal out = energy_bolt(random, {1750, 260, 2.3, 5, 0.14, 0.3, 1.3});
    // The second bolt is made to be shorter: starting at 0.06 s at the latest and lasting 0.24 s,
    // it ends at 0.3 s, exactly where the sound is cut. It draws its own random pitches, so the
    // barrels differ.
    add(out, energy_bolt(random, {1900, 240, 2.3, 4, 0.13, 0.24, 1}), random.between(0.045, 0.06), 0.85);
    return fade_ends(cut(std::move(out), 0.3), 0, 0.08);
}
// A creature's throat is the barrel.
SOUND(tri_shot) {
    Signal out = silence(0.5);
    const Talker throat{170 * random.between(0.9, 1.12), 0.75, 0.6, 0.9, 0.03, 0.8};
    layer(out, say("po3u3", throat, random, line({{0, 1.7}, {0.3, 1.0}, {1, 0.5}}), 0.26, 0.08), 0, 0.9);
    for (int i = 0; i < 40; i++)
        add(out, bubble(random, random.octaves(260, 1800)), 0.002 + random.wait(0.035), random.rare(2) * 0.5);
    add(out, punch(0.12, 330, 85), 0, 0.8);
    // A weak bolt under the voice, with hardly any sparks. It lasts 0.4 s from 0.01 s on and so
    // ends within the 0.5 s.
    layer(out, energy_bolt(random, {620, 120, 1.6, 3, 0.25, 0.4, 0.1}), 0.01, 0.5);
    // Voice, bubbles, punch and bolt go through the drive and the comb as one mix. This binds them
    // into a single throat, which treating them one by one would not do.
    out = comb(drive(to_peak(std::move(out)), 1.8), 0.0034, 0.35, 0.4);
    return fade_ends(in_room(out, {0.5, 0.4, 0.7, 0.008, 3500, 150}, 0.2, 0.5), 0, 0.12);
}

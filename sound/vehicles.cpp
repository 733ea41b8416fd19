// Engines, and what belongs to a vehicle: horns, sirens, tyres, rotors, boats, crashes.
#include <algorithm>

#include "sound/lib/recipe.h"

// ---- engines: pulses of pressure through two pipes, no two cylinders alike

struct Engine {
    // A whole number, so the last cycle ends where the loop does. Turns times cylinders over the
    // length is the push rate: 14 * 4 over 2 seconds gives 28 a second.
    int turns;  // working cycles in the loop
    int cylinders;
    // Used in three ways: a fixed strength for each cylinder, a fixed offset in time, and at half
    // weight a fresh scatter of level on each push.
    double uneven;    // how much the cylinders differ
    // push_of renders six times this span, so 2.6 makes a pulse of 15.6 ms that is highest just
    // before the first 2.6 ms are over.
    double pulse_ms;  // length of a push
    double pipe;      // delay of the exhaust in seconds
    double load;      // 0 idles, 1 pulls
    // A part of the gap between pushes, scaled by a normal draw. At 28 pushes a second the gap is
    // 35.7 ms, so 0.013 scatters them by about 0.46 ms.
    double jitter = 0.013;
    double knock = 0;                 // of a diesel, which burns with a bang
    // Decided by the cylinder's index, so with an odd number of cylinders two undelayed pushes
    // meet where one cycle follows another.
    double limp = 0;                  // every second push comes late by this part of a gap
    double chest = 240, mouth = 620;  // where block and exhaust ring
};

// Pressure that leaves a cylinder.
static Signal push_of(double time) {
    Signal pulse = silence(time * 6);
    for (size_t i = 0; i < pulse.size(); i++) {
        const double x = double(i) / rate / time;
        // Push minus suction: the second hump is half as fast and 0.45 as high, so the pulse drops
        // below zero at about x = 3. Run on for ever, the two areas would nearly cancel (1 against
        // 0.9), which keeps most of the constant offset out of the sum of many pulses.
        pulse[i] = float(x * std::exp(1 - x) - 0.45 * (x * 0.5) * std::exp(1 - x * 0.5));
    }
    return pulse;
}

static Signal engine(Dice& random, double length, const Engine& e) {
    // Four layers stay apart because each gets its own filters and its own share in the mix.
    Signal pushes = silence(length), gas = silence(length), ticks = silence(length), knocks = silence(length);
    std::vector<double> strength, early;
    // Drawn once before the loop over the turns, so a cylinder keeps its strength and its lateness
    // from cycle to cycle and the engine gets a rhythm.
    for (int c = 0; c < e.cylinders; c++) {
        strength.push_back(1 + e.uneven * random.side());
        early.push_back(e.uneven * 0.05 * random.side());
    }
    const double cycle = length / e.turns, gap = cycle / e.cylinders, push = e.pulse_ms / 1000;
    for (int turn_number = 0; turn_number < e.turns; turn_number++)
        for (int c = 0; c < e.cylinders; c++) {
            const double late = c % 2 ? e.limp : 0;
            // With 14 turns of 4 cylinders in 2 seconds, turn 3 and cylinder 2 give (3 + 2 / 4) *
            // 2 / 14 = 0.5 s before any scatter. The offsets can put the first push a little
            // before zero, and pulses near the end run past it, hence add_round.
            const double at = (turn_number + (c + early[size_t(c)] + late) / e.cylinders) * cycle +
                              e.jitter * gap * random.normal();
            const double level = strength[size_t(c)] * (1 + 0.5 * e.uneven * random.normal());
            add_round(pushes, push_of(push), at, level);
            // Without knock no random numbers are drawn here, so giving an engine some knock also
            // changes the draws that come after it.
            if (e.knock > 0)
                add_round(knocks, force(random.between(0.2, 0.4), 0.5, random), at,
                          level * random.between(0.5, 1));
            // The hiss is 1.2 gaps long and so reaches into the next push. Its envelope peaks at 1
            // after twice the push time, which is 5.2 ms for a push of 2.6.
            add_round(gas,
                      envelope(noise(gap * 1.2, random),
                               [=](double t) { return t / (push * 2) * std::exp(1 - t / (push * 2)); }),
                      at, level);
            // Two ticks to a gap, at 31 and 74 percent of it, the later one weaker; both miss
            // their place by up to 0.8 ms.
            for (double valve : {0.31, 0.74})
                add_round(ticks, force(0.4, 0.7, random), at + gap * valve + random.between(-0.0008, 0.0008),
                          random.between(0.5, 1) * (valve > 0.5 ? 0.7 : 1));
        }
    // A filter that starts from rest at the first sample would not match its own state at the last
    // one, and the joint of the loop would be heard. So the filters of a loop go through around,
    // while the one-shot engine_start calls them directly.
    pushes = around(pushes, [&](Signal x) {
        return high_pass(comb(comb(std::move(x), e.pipe, -0.55, 0.35), e.pipe * 0.37, 0.3, 0.3), 28);
    });
    // Load opens the hiss: the band lies at 700 in idle and at 1600 under full load.
    gas = around(gas, [&](Signal x) {
        return comb(band(std::move(x), 700 + 900 * e.load, 0.5), e.pipe * 0.37, 0.4, 0.2);
    });
    const Body block = sheet(random, 900, 7500, 30, 0.02, 0.3, 0.2);
    ticks = around(ticks, [&](const Signal& x) { return ring(block, x, seconds(x)); });
    // Each layer is first brought to the same power, so the weights alone set the balance,
    // whatever the number or length of the pulses. From idle to full load the gas goes from 0.24
    // to 0.66 and the ticks from 0.11 to 0.09.
    Signal all = mix({{to_power(pushes, 0.25), 1},
                      {to_power(gas, 0.25), 0.24 + 0.42 * e.load},
                      {to_power(ticks, 0.25), 0.11 - 0.02 * e.load}});
    if (e.knock > 0) {
        const Body iron = sheet(random, 1100, 4200, 16, 0.012, 0.3, 0.2);
        knocks = around(knocks, [&](const Signal& x) { return ring(iron, x, seconds(x)); });
        add(all, to_power(knocks, 0.25), 0, e.knock);
    }
    // The distortion comes before the resonances, so that block and pipe also colour the overtones
    // it adds. The steep low pass comes last to hold back what drive and treble boost put on top.
    return around(all, [&](Signal x) {
        x = drive(high_pass(std::move(x), 70 - 20 * e.load), 2.2 + 2.2 * e.load, 0.3);
        x = boost(boost(std::move(x), e.chest, 3, 0.8), e.mouth, 6, 0.8);
        // The treble term changes sign with the load: -1 in idle, a slight cut, and 4 at full
        // load.
        return low_pass_steep(high_pass(boost_high(std::move(x), 1500, 5 * e.load - 1), 50), 9500);
    });
}

// engine_start ends in this idle: it slows to the same 28 pushes a second and repeats this pulse
// length and pipe, as well as the default chest and mouth. Change them together, or the start no
// longer runs into the loop.
SOUND(engine_car) { return engine(random, 2, {14, 4, 0.2, 2.6, 0.0121, 0.05}); }
SOUND(engine_van) {
    // 12 * 4 over 2 seconds makes 24 pushes a second. Fields that are not named keep their
    // defaults, and C++ wants the named ones in the order of the struct.
    return engine(random, 2,
                  {.turns = 12,
                   .cylinders = 4,
                   .uneven = 0.26,
                   .pulse_ms = 2.9,
                   .pipe = 0.0155,
                   .load = 0,
                   .jitter = 0.018,
                   .knock = 0.75,
                   .chest = 190,
                   .mouth = 1150});
}
SOUND(engine_lorry) {
    // The gap is 2 / 48 s = 41.7 ms, so a limp of 0.3 delays each odd cylinder by 12.5 ms and the
    // pushes come alternately about 54 and 29 ms apart.
    return engine(random, 2,
                  {.turns = 8,
                   .cylinders = 6,
                   .uneven = 0.3,
                   .pulse_ms = 5.5,
                   .pipe = 0.026,
                   .load = 0,
                   .knock = 0.4,
                   .limp = 0.3,
                   .chest = 105,
                   .mouth = 380});
}

// Under load no second is like the next: the road rises and falls, and the engine bites and lets go.
static Signal pulling(Dice& random, const Engine& e) {
    // The turns of the throttle engines count for these 4 seconds: 110 turns of 4 cylinders make
    // 110 pushes a second.
    const double length = 4;
    // The loops give a Wander their length as a third argument; the one-shots leave it out.
    const Wander road(random, 1.1, length), bite(random, 5, length);
    const Signal hard = engine(random, length, e);
    // Filtered from the same rendering, not made anew, so the two line up sample by sample and can
    // be blended without doubling the engine.
    const Signal soft = around(hard, [&](Signal x) { return low_pass(std::move(x), 900); });
    Signal out = silence(length);
    for (size_t i = 0; i < out.size(); i++) {
        // The clamp keeps both blend weights, load and 1 - load, from going negative when road and
        // bite add up.
        const double t = double(i) / rate, load = std::clamp(0.5 + 0.35 * road(t) + 0.2 * bite(t), 0.0, 1.0);
        // Its speed hunts with the load: it is read a little early, then a little late.
        const double at = double(i) + (0.007 * road(t) + 0.0006 * bite(t)) * rate + double(out.size());
        // One whole length was added to the position, so an offset backwards near the start stays
        // positive for the cast to size_t, and the remainder brings it back. At i = 0 with road at
        // -1 and bite at 0 it reads 7 ms before the end of the loop.
        const double between = at - std::floor(at);
        const size_t from = size_t(at) % out.size(), to = (from + 1) % out.size();
        // The position falls between two samples, so both renderings are interpolated. The
        // neighbour wraps as well, which joins the last sample to the first.
        const double sharp = hard[from] + (hard[to] - hard[from]) * between,
                     dull = soft[from] + (soft[to] - soft[from]) * between;
        // More load is brighter and also louder, from 0.78 to 1.22. The dull part gets 1.25 to
        // make up for what the low pass took away.
        out[i] = float((0.78 + 0.44 * load) * (load * sharp + (1 - load) * 1.25 * dull));
    }
    return out;
}
// The pulse has to be much shorter than in an idle: at 110 pushes a second the gap is 9.1 ms, and
// a pulse of 1.1 lasts 6.6.
SOUND(throttle_car) { return pulling(random, {110, 4, 0.6, 1.1, 0.0083, 0.8}); }
SOUND(throttle_moto) { return pulling(random, {150, 2, 0.5, 1.1, 0.0061, 0.9}); }
SOUND(throttle_eraser) { return pulling(random, {98, 8, 0.7, 1.2, 0.0105, 0.7}); }

// An outboard motor spits its gas into the water.
static Signal boat(Dice& random, const Signal& motor, const Engine& e, double water) {
    // Taken from the motor, so the same code serves the idle of 2 seconds and the throttle of 4.
    // The Engine passed along must be the one that made the motor, because the bubbles are timed
    // by its pushes.
    const double length = seconds(motor);
    Signal splash = silence(length);
    const int pushes = e.turns * e.cylinders;
    for (int i = 0; i < 450 * length; i++) {
        // Picks a push, then trails it by a part of its gap. The idle has 34 pushes in 2 seconds,
        // a gap of 58.8 ms, so a draw of 1 from rare puts the bubble 41 ms behind its push. Limp
        // and jitter are not followed.
        const double at = (random.below(pushes) + random.rare(2) * 0.7) * length / pushes;
        add_round(splash, bubble(random, random.octaves(320, 2600)), at, random.rare(2));
    }
    Signal wash = around(noise(length, random), [](Signal x) { return band(std::move(x), 900, 0.5); });
    const Wander swirl(random, 5, length);
    wash = envelope(std::move(wash), [&](double t) { return 1 + 0.3 * swirl(t); });
    // The motor is levelled again here, so water is the share of the splashes against it, and the
    // wash gets half of that share.
    const Signal all = mix(
        {{to_power(motor, 0.25), 1}, {to_power(splash, 0.25), water}, {to_power(wash, 0.25), water * 0.5}});
    return around(all, [](Signal x) { return low_pass_steep(high_pass(std::move(x), 50), 9500); });
}

SOUND(engine_boat) {  // two strokes, whose exhaust gurgles up from below
    const Engine outboard{.turns = 17,
                          .cylinders = 2,
                          .uneven = 0.3,
                          .pulse_ms = 3,
                          .pipe = 0.0135,
                          .load = 0.1,
                          .limp = 0.25,
                          .chest = 330,
                          .mouth = 900};
    const double length = 2;
    // Inside this function swell is this Wander and hides the envelope helper of the same name.
    const Wander swell(random, 2.5, length), gulp(random, 14, length);
    const Signal under = around(engine(random, length, outboard), [&](Signal x) {
        return low_pass(
            std::move(x),
            [&](double t) {
                // Folds the time into the loop, so the cutoff repeats even if the signal that
                // around hands in is longer than that. With both Wanders at 1 the cutoff is about
                // 2440, with both at -1 about 200.
                const double at = std::fmod(t, length);
                return 700 * std::pow(2, 0.9 * swell(at) + 0.9 * gulp(at));
            },
            1.4);
    });
    return boat(random, under, outboard, 0.75);
}
SOUND(throttle_boat) {
    const Engine outboard{130, 3, 0.55, 1.1, 0.0092, 0.6};
    // The same outboard goes to both calls, since boat has to know the pushes that pulling
    // rendered. Less water than in the idle: 0.3 against 0.75.
    return boat(random, pulling(random, outboard), outboard, 0.3);
}

// The starter heaves the engine over one compression after the other, each slower and lower. Two fail to
// burn properly, then it catches, runs up and comes down to its idle.
SOUND(engine_start) {
    const double length = 1.2;
    Signal out = silence(length);
    add(out, clack(random, random.between(560, 700), 0.06, 2600, 2), 0.001, 0.5);  // its gear

    // The first entry is where the cranking begins and not a compression, which is why the loops
    // over presses start at 1. The take decides between 4, 5 and 6 heaves, and each gap is 8 to 20
    // percent longer than the one before.
    std::vector<double> presses{0.03};
    const int heaves = 4 + take % 3;
    double gap = random.between(0.07, 0.085);
    for (int i = 0; i < heaves; i++, gap *= random.between(1.08, 1.2))
        presses.push_back(presses.back() + gap);
    // Falls between about 0.35 and 0.87 s, so even the longest cranking leaves some 0.3 s for the
    // engine to run.
    const double catches = presses.back();
    const auto strain = [&](double t) {  // 1 just before a piston gets over its top
        // Squares the way from one press to the next, so halfway it is only 0.25 and most of the
        // rise comes late. Before the first entry the fraction is negative, but its square is
        // still a small positive number; after the last press it is 0.
        for (size_t i = 1; i < presses.size(); i++)
            if (t < presses[i]) return std::pow((t - presses[i - 1]) / (presses[i] - presses[i - 1]), 2.0);
        return 0.0;
    };
    const double motor = random.between(185, 215);
    const Wander brushes(random, 70);
    // Pitch sags by a quarter over the whole cranking and by up to 0.3 more at each compression: a
    // motor at 200 is down to 90 just before the last one.
    Signal starter = bent_sine(
        catches, [&](double t) { return motor * (1 - 0.25 * t / catches - 0.3 * strain(t)); }, 3.03,
        [&](double t) { return 1.2 + 1.6 * strain(t); });
    for (float& sample : starter) {
        // The index comes from the address of the sample, so the loop has to go by reference over
        // the signal's own storage.
        const double t = double(&sample - starter.data()) / rate;
        // Louder under strain, and faded in over 20 ms so that the motor does not begin with a
        // click.
        sample *= float((0.5 + 0.5 * strain(t)) * (1 + 0.4 * brushes(t)) * std::min(1.0, t / 0.02));
    }
    layer(out, band(drive(fade_ends(std::move(starter), 0, 0.04), 1.8), 800, 0.4), 0.004, 0.34);
    for (size_t i = 1; i < presses.size(); i++)
        add(out, thud(random, random.between(92, 104) - 5 * double(i), 4, 0.07), presses[i], 0.45);

    Signal pushes = silence(length), gas = silence(length);
    // One way to burn for the failed attempts and for the running engine: a push and its puff of
    // gas, eight times as long as the push time.
    const auto fire = [&](double at, double level, double time) {
        add(pushes, push_of(time), at, level);
        add(gas, envelope(noise(time * 8, random), swell(time * 8, 2)), at, level);
    };
    // The two presses before the last one. With 4 heaves these are presses[2] and presses[3], and
    // the engine catches at presses[4]; there must be at least two heaves.
    fire(presses[size_t(heaves - 2)] + 0.01, 0.7, 0.004);
    fire(presses[size_t(heaves - 1)] + 0.015, 0.9, 0.0035);
    int cylinder = 0;
    // The header only counts cylinders; at moves on at the end of the body, by one gap of the
    // present speed. The speed never falls below 28, so the loop comes to its end.
    for (double at = catches; at < length - 0.02; cylinder++) {
        const double t = at - catches;  // up to 75 pushes a second, and down to the 28 of the idle
        // 28 at the catch, 75 after 0.14 s, then a decay: at 0.34 s it is 28 + 47 * exp(-1.2),
        // about 42.
        const double speed = 28 + 47 * std::min(1.0, t / 0.14) * std::exp(-std::max(0.0, t - 0.14) * 6);
        fire(at, (cylinder % 4 ? 0.8 : 1.1) * random.between(0.8, 1.1) * (0.6 + speed / 90), 0.0026);
        at += random.between(0.96, 1.04) / speed;
    }
    // The pipe of engine_car and 0.37 of it, rounded to 0.0045, with the same comb settings as in
    // engine.
    pushes = high_pass(comb(comb(cut(std::move(pushes), length), 0.0121, -0.55, 0.35), 0.0045, 0.3, 0.3), 28);
    gas = comb(band(cut(std::move(gas), length), 800, 0.5), 0.0045, 0.4, 0.2);
    Signal running =
        drive(high_pass(to_peak(mix({{to_peak(std::move(pushes)), 1}, {to_peak(std::move(gas)), 0.4}})), 75),
              2.6, 0.3);
    running = high_pass(low_pass_steep(boost(boost(std::move(running), 240, 3, 0.8), 620, 6, 0.8), 7000), 50);
    layer(out, running, 0, 1);
    return fade_ends(cut(std::move(out), length), 0, 0.3);
}

// ---- horn, sirens, tyres

SOUND(horn) {
    const double length = 1.5;
    Signal out = silence(length);
    for (double pitch : {408.0, 512.0}) {
        // Made anew for each of the two notes, so they do not waver in step and still sound like
        // two horns.
        const Wander membrane(random, 25, length), flutter(random, 17, length), buzz(random, 31, length);
        const Curve tone = [&](double t) { return pitch * (1 + 0.0012 * membrane(t)); };
        const Signal x =
            around(mix({{whole_turns(Wave::pulse, length, tone, random.unit(), 0.18), 0.7},
                        {whole_turns(
                             Wave::saw, length, [&](double t) { return tone(t) * 1.0015; }, random.unit()),
                         0.5}}),
                   [](const Signal& ring) { return drive(ring, 1.6, 0.3); });
        // Cuts one resonance out of the finished tone. The first follows the pitch; the other
        // three stay where they are for both notes, as the metal would.
        const auto rings = [&](double at, double sharp) {
            return around(x, [=](const Signal& ring) { return band(ring, at, sharp); });
        };
        add(out, rings(pitch * 1.1, 1.2), 0, 0.5);
        add(out, envelope(rings(1900, 1.8), [&](double t) { return 1 + 0.3 * flutter(t); }), 0, 0.9);
        // Minus where the band at 1900 has plus: as one grows the other shrinks, so the colour
        // shifts more than the loudness.
        add(out, envelope(rings(2750, 2.5), [&](double t) { return 1 - 0.4 * flutter(t); }), 0, 1);
        add(out, envelope(rings(3900, 2), [&](double t) { return 1 + 0.5 * buzz(t); }), 0, 0.5);
    }
    add(out, around(noise(length, random), [](const Signal& x) { return band(x, 3200, 0.5); }), 0, 0.07);
    out = to_peak(std::move(out));
    // The echoes get 0.2 s more than the loop, and fold lays that rest over its beginning, so they
    // go on across the joint.
    add(out, fold(echoes(out, random, 0.012, 0.09, 5, 0.14, length + 0.2), length));
    return out;
}

// Through the horn of the speaker on the roof, off the houses on both sides, round the loop.
static Sound siren(Dice& random, const Curve& pitch) {
    // The pitch curves must come back at 3 seconds to where they were at 0, or the loop would
    // jump.
    const double length = 3;
    Signal x = mix(
        {{whole_turns(Wave::pulse, length, pitch), 0.7}, {whole_turns(Wave::saw, length, pitch, 0.3), 0.5}});
    x = to_peak(around(x, [](Signal ring) {
        ring = drive(ring, 2);
        ring = mix({{band(ring, 950, 0.9), 1}, {band(ring, 1750, 2.2), 0.6}, {band(ring, 2900, 2), 0.5}});
        return high_pass(low_pass_steep(std::move(ring), 6500), 350);
    }));
    const Signal walls = fold(echoes(x, random, 0.03, 0.28, 7, 0.22, length + 0.4), length);
    const Signal houses = fold(tail(x, {0.9, 0.4, 1, 0.02, 3500, 300}, length + 2), length);
    // The houses are brought to the power of the direct sound first, so 0.22 means the same for
    // every siren.
    return mix({{x, 1}, {walls, 1}, {to_power(houses, power_level(x)), 0.22}});
}

SOUND(siren_a) {  // one long wail
    return siren(random, [](double t) {
        // Rises on a cosine for the first 42 percent, 1.26 s, and falls for the other 1.74 s. It
        // is 0 at both ends, so the pitch goes from 560 to 1372 and back.
        const double x = t / 3, up = x < 0.42 ? 0.5 - 0.5 * std::cos(pi * x / 0.42)
                                              : 0.5 + 0.5 * std::cos(pi * (x - 0.42) / 0.58);
        return 560 * std::pow(2.45, std::pow(up, 0.85));
    });
}
SOUND(siren_b) {  // nine yelps
    return siren(random, [](double t) {
        // The remainder of t * 3 starts a new yelp every third of a second: 70 percent of it
        // climbs from 600 to 1380, the rest falls back.
        const double x = std::fmod(t * 3, 1), up = x < 0.7 ? std::pow(x / 0.7, 0.8) : 1 - (x - 0.7) / 0.3;
        return 600 * std::pow(2.3, up);
    });
}
static double two_tones(double t, double count) {
    // count is the number of tones in the 3 seconds and has to be even for the loop to close on a
    // whole pair. With 4, a pair lasts 1.5 s. The slide is counted in parts of a pair, so it takes
    // 12 ms at any count.
    const double x = std::fmod(t * count / 6, 1), slide = 0.012 * count / 6;
    const double high = x < 0.5 ? std::min(1.0, x / slide) : 1 - std::min(1.0, (x - 0.5) / slide);
    return 435 * std::pow(580.0 / 435, high);
}
SOUND(siren_ambu_a) {
    return siren(random, [](double t) { return two_tones(t, 4); });
}
SOUND(siren_ambu_b) {
    return siren(random, [](double t) { return two_tones(t, 12) * 1.12; });
}

// Rubber that sticks and slips in three places at once.
static Sound squeal(Dice& random, double low) {
    const double length = 1.5;
    Signal out = silence(length);
    // Two of the three are drawn afresh, and none is a whole multiple of another, so they rub
    // against each other and do not merge into one note.
    for (double pitch : {low, low * random.between(1.21, 1.26), low * random.between(1.48, 1.56)}) {
        const Wander slip(random, 14, length), shiver(random, 40, length), grip(random, 10, length),
            stick(random, 55, length);
        Signal x = whole_turns(
            Wave::saw, length, [&](double t) { return pitch * (1 + 0.035 * slip(t) + 0.012 * shiver(t)); },
            random.unit());
        const Signal rub = noise(length, random);
        // The rubbing noise is scaled by the tone itself: nothing at -1, 0.7 at 1. So it comes in
        // bursts at the pitch and sticks to the tone.
        for (size_t i = 0; i < x.size(); i++)
            x[i] = x[i] * (0.6f + 0.4f * std::fabs(x[i])) + rub[i] * (0.35f + 0.35f * x[i]);
        // The floor keeps the gain above zero; a negative one would turn the wave over.
        x = envelope(std::move(x),
                     [&](double t) { return std::max(0.05, 0.55 + 0.5 * grip(t) + 0.25 * stick(t)); });
        x = around(x, [&](const Signal& ring) {
            return mix({{band(ring, pitch * 1.05, 3), 1},
                        {band(ring, pitch * 2.1, 3), 0.5},
                        {band(ring, pitch * 3.2, 2.5), 0.28},
                        {band(ring, 4200, 1), 0.12}});
        });
        add(out, x, 0, random.between(0.7, 1));
    }
    const Wander grit(random, 18, length);
    const Signal road = around(envelope(noise(length, random), [&](double t) { return 0.6 + 0.4 * grit(t); }),
                               [](Signal x) { return band(std::move(x), 1500, 0.5); });
    // Set against the power of the three tones, because their levels are random.
    add(out, to_power(road, power_level(out) * 0.35));
    return around(out, [](const Signal& x) { return low_pass_steep(drive(x, 1.5), 11000); });
}

SOUND(handbrake_1) { return squeal(random, 742); }
SOUND(handbrake_2) { return squeal(random, 655); }

// ---- crashes

static Signal crumple(Dice& random, double length, double mean) {
    Signal folds = silence(length);
    // Gaps widen and blows weaken with time. With a mean of 0.0035 the value given to wait is 9.5
    // ms at 0.3 s, and the blow is down to about a sixth.
    for (double at = 0; at < length * 0.85; at += random.wait(mean + 0.02 * at))
        add(folds, force(random.between(0.2, 0.9), 1, random), at,
            random.between(0.2, 1) * std::exp(-at * 6));
    return to_peak(ring(sheet(random, 260, 7000, 40, 0.05, 0.3, 0.1), folds, length + 0.05));
}

SOUND(crash_heavy) {
    const double length = 0.9;
    Signal out = silence(length);
    add(out, thud(random, random.between(68, 82), 3, 0.22), 0);
    for (int i = 0; i < 9; i++) {
        // The first panel hits at once and at full level. Later ones that would come after 0.45 s
        // are dropped before they are built, so a crash has at most nine.
        const double at = i ? random.wait(0.09) : 0;
        if (at > 0.45) continue;
        const Body panel =
            sheet(random, random.octaves(170, 700), 8500, 46, random.between(0.08, 0.3), 0.35, 0.1);
        add(out, struck(panel, random.between(0.3, 1.5), 1.5, random, 0.35), at,
            i ? random.between(0.25, 0.7) : 1);
    }
    add(out, crumple(random, 0.4, 0.0035), 0.012, 0.8);
    add(out, glass_shards(random, length, 90, 2600, 9500, 0.04, 0.05, 0.17), 0.04, 0.3);
    add(out, scrape(random, 0.3, 1800, 900), 0.25, 0.08);
    // What drive does depends on the level, so the sum is brought to a known peak first.
    out = drive(to_peak(std::move(out)), 2.2);
    return fade_ends(in_room(out, {0.5, 0.4, 0.8, 0.008, 5000, 120}, 0.22, length), 0, 0.2);
}

SOUND(crash_light) {
    const double length = 0.5;
    Signal out = silence(length);
    add(out, thud(random, random.between(105, 135), 2.5, 0.1), 0);
    add(out,
        struck(sheet(random, random.between(210, 320), 5200, 34, 0.12, 0.5, 0.3), 1.2, 0.8, random, 0.25), 0,
        0.8);
    add(out, crumple(random, 0.14, 0.008), 0.004, 0.35);
    // The level sinks with the count, to 0.44 at the last one, but the times are drawn freely, so
    // a weaker clack may come before a stronger one.
    for (int i = 0; i < 9; i++)  // something loose rattles on
        add(out, clack(random, random.octaves(700, 2200), 0.04, 3600, 2), 0.03 + random.between(0, 0.28),
            random.between(0.08, 0.3) * (1 - i * 0.07));
    return fade_ends(
        in_room(drive(to_peak(std::move(out)), 1.4), {0.3, 0.4, 0.6, 0.006, 4500, 150}, 0.2, length), 0,
        0.12);
}

// ---- boats

SOUND(water_rush) {
    const double length = 3;
    const Wander surge(random, 0.9, length), chop(random, 7, length);
    // One level for bed, low end and drops, so they surge together; the floor of 0.3 never lets
    // the water stop.
    const Curve level = [&](double t) { return std::max(0.3, 1 + 0.35 * surge(t) + 0.3 * chop(t)); };
    Signal bed = around(envelope(noise(length, random), level), [&](Signal x) {
        return band(
            std::move(x), [&](double t) { return 950 + 350 * chop(std::fmod(t, length)); }, 0.45);
    });
    Signal low = around(envelope(noise(length, random, Noise::pink), level),
                        [](Signal x) { return low_pass(high_pass(std::move(x), 60), 300); });
    Signal drops = silence(length);
    for (int i = 0; i < 1500; i++) {
        const double at = random.between(0, length);
        if (random.chance(0.5))
            add_round(drops, bubble(random, random.octaves(500, 4200)), at, random.rare(3) * level(at));
        else
            add_round(drops, puff(random, 0.01, random.octaves(1800, 9000), 1.5, strike(0.0006, 0.007)), at,
                      random.rare(3) * level(at));
    }
    return mix({{to_power(bed, 0.2), 1}, {to_power(low, 0.2), 0.5}, {to_power(drops, 0.2), 0.7}});
}

SOUND(hull_scrape) {
    const double length = 2;
    const Wander weight(random, 2.5, length), catches(random, 11, length);
    const Curve level = [&](double t) { return std::max(0.12, 0.6 + 0.45 * weight(t) + 0.3 * catches(t)); };
    Signal grains = silence(length);
    for (int i = 0; i < 5000; i++) {
        const double at = random.between(0, length);
        add_round(grains, force(random.between(0.1, 0.5), 1, random), at, random.rare(2.5) * level(at));
    }
    const Body hull = sheet(random, 130, 3800, 44, 0.09, 0.5, 0.2);
    // The same grains are heard twice, through the ringing hull and as bare sand, so each scratch
    // is in both.
    const Signal boat_body = around(grains, [&](const Signal& x) { return ring(hull, x, seconds(x)); });
    const Signal sand = around(grains, [](Signal x) { return band(std::move(x), 3000, 0.5); });
    Signal groan = silence(length);  // now and then the hull sticks
    for (double at : {0.25, 1.2}) {
        Signal slips = silence(0.5);
        // A slip every 8 to 13 ms is 77 to 125 a second, fast enough to be heard as a rough low
        // tone and not as single blows.
        for (double t = 0; t < 0.48; t += random.between(0.008, 0.013))
            add(slips, force(0.8, 0.6, random), t, random.between(0.5, 1));
        add_round(groan, ring(hull, envelope(slips, swell(0.5)), 0.6), at, 1);
    }
    return mix({{to_power(boat_body, 0.2), 1}, {to_power(sand, 0.2), 0.55}, {to_power(groan, 0.2), 0.4}});
}

// ---- rotors

struct Rotor {
    // Slaps in the loop of one second. An even number, as in both rotors here, lets the strong and
    // weak slaps of line level alternate across the joint.
    int slaps;
    double deep, swish, tail;  // pitches
    double turbine;
};

static Sound rotor(Dice& random, const Rotor& r) {
    const double length = 1;
    Signal slaps = silence(length), swishes = silence(length);
    for (int i = 0; i < r.slaps; i++) {
        const double at = double(i) / r.slaps, level = (i % 2 ? 0.82 : 1) * random.between(0.93, 1.07);
        // Each slap drops from twice the deep pitch to 0.63 of it, which makes it a blow and not a
        // hum.
        Signal slap = envelope(sine(0.08, glide({{0, r.deep * 2}, {0.02, r.deep}, {0.08, r.deep * 0.63}})),
                               strike(0.004, 0.07));
        add(slap, envelope(low_pass(noise(0.07, random), 1100), strike(0.003, 0.04)), 0, 0.6);
        add_round(slaps, slap, at, level);
        add_round(swishes, envelope(band(noise(0.09, random), r.swish, 0.5), swell(0.09, 2)), at + 0.015,
                  level);
    }
    const Signal tail_rotor = whole_turns(Wave::saw, length, r.tail);
    Signal turbine = noise(length, random);
    // The saw gates the noise between 0 and 1 before the band filter, so the turbine flutters at
    // the pitch of the tail rotor.
    for (size_t i = 0; i < turbine.size(); i++) turbine[i] *= 0.5f + 0.5f * tail_rotor[i];
    const Signal whine = around(tail_rotor, [](Signal x) { return band(std::move(x), 420, 0.8); });
    turbine = around(turbine, [&](Signal x) { return band(std::move(x), r.turbine, 0.5); });
    const Signal all = mix({{to_power(slaps, 0.25), 1},
                            {to_power(swishes, 0.25), 0.28},
                            {to_power(whine, 0.25), 0.13},
                            {to_power(turbine, 0.25), 0.14}});
    return around(all,
                  [](Signal x) { return low_pass_steep(drive(high_pass(std::move(x), 50), 2.2), 9000); });
}

SOUND(rotor_normo) { return rotor(random, {12, 95, 1900, 96, 1500}); }
SOUND(rotor_caryer) { return rotor(random, {18, 72, 1250, 71, 1050}); }

// ---- fire

SOUND(burn_loop) {
    const double length = 4;
    // flame moves roar and hiss together; flutter shakes the roar alone.
    const Wander flame(random, 7, length), flutter(random, 19, length);
    const Signal roar = around(envelope(noise(length, random, Noise::brown),
                                        [&](double t) { return 1 + 0.45 * flame(t) + 0.35 * flutter(t); }),
                               [](Signal x) { return low_pass(high_pass(std::move(x), 70), 520); });
    const Signal hiss =
        around(envelope(noise(length, random), [&](double t) { return 0.6 + 0.4 * flame(t); }),
               [](Signal x) { return band(std::move(x), 2800, 0.4); });
    Signal crackles = silence(length);
    // About one wait in eight asks for 0.13 and the others for 0.016, so the crackles come in
    // flurries with pauses between.
    for (double at = 0.02; at < length - 0.03;
         at += random.wait(random.chance(0.12) ? 0.13 : 0.016)) {  // none at the joint
        const double time = random.octaves(0.001, 0.012);
        // Most crackles are small and a few are big: the middle level is exp(-0.6), about 0.55.
        // The cap at 3 keeps a rare one from using up the power that to_power gives the whole
        // layer.
        add_round(crackles, puff(random, time * 1.4, random.octaves(700, 7500), 1.3, strike(0.0002, time)),
                  at, std::min(3.0, std::exp(random.normal() - 0.6)));
    }
    return mix({{to_power(roar, 0.2), 1}, {to_power(hiss, 0.2), 0.1}, {to_power(crackles, 0.2), 0.62}});
}

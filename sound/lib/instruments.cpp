/*
 * Renders instruments from bare waves and noise: partials, bursts or a simulated string are added
 * into one buffer, shaped by envelopes and filters, then scaled. The drums end in to_peak, while
 * for the played notes strength changes brightness, level or both. Many notes are rendered a
 * little longer than their length, so that the release has room to die away. Chance comes from the
 * caller's Dice, passed by reference, so adding, dropping or moving one draw changes what every
 * later draw gives. The guitar and bass parts share pluck, and lead_guitar goes through
 * guitar_amplifier by itself.
 */
#include "sound/lib/instruments.h"

#include <algorithm>

// Lets go of a note at its end.
static Signal released(Signal x, double length, double speed) {
    // The factor is exactly 1 at length, so the release starts without a step. Speed is per
    // second: 70 falls to 37% in 14 ms. The signal must run on past length, or there is nothing
    // left to fade.
    return envelope(std::move(x),
                    [=](double t) { return t > length ? std::exp(-(t - length) * speed) : 1.0; });
}

// ---- drums

Signal kick(Dice& random, double pitch, double time, double click) {
    // With pitch 50 the tone drops from 250 Hz to 115 at 12 ms, 57.5 at 50 ms and 50 at 200 ms;
    // that fall is the punch.
    Signal out = envelope(
        sine(time * 1.1, glide({{0, pitch * 5}, {0.012, pitch * 2.3}, {0.05, pitch * 1.15}, {0.2, pitch}})),
        strike(0.0008, time));
    // Click scales both short layers, so 0 leaves the bare tone.
    add(out, envelope(low_pass(high_pass(noise(0.02, random), 900), 6500), fall(0.012)), 0, click);
    add(out, envelope(sine(0.03, glide({{0, 2200}, {0.02, 300}})), fall(0.02)), 0, click * 0.6);
    // The level is set after the drive, so neither click nor distortion moves the final peak.
    return to_peak(drive(out, 1.7));
}

Signal snare(Dice& random, double pitch, double time, double snap) {
    // Two skin tones settle within 15 ms: at pitch 188 one falls from 301 to 188 Hz, the other
    // from 451 to 325. Their ratio of 1.73 is no simple overtone, which keeps the drum from
    // sounding like a note.
    Signal out = envelope(sine(0.2, glide({{0, pitch * 1.6}, {0.015, pitch}})), strike(0.0006, 0.13));
    add(out, envelope(sine(0.2, glide({{0, pitch * 2.4}, {0.015, pitch * 1.73}})), strike(0.0006, 0.085)), 0,
        0.55);
    // Snap scales only this rattle; the skin and the stick noise below keep their level.
    const Signal wires = boost(high_pass(noise(time * 1.2, random), 1300), 4200, 5, 0.8);
    add(out, envelope(wires, strike(0.0008, time)), 0, 0.75 * snap);
    add(out, envelope(band(noise(0.03, random), 2600, 0.8), fall(0.018)), 0, 0.8);
    return to_peak(drive(out, 1.6));
}

Signal clap(Dice& random) {
    Signal out;
    // Four hands land 10.5 ms apart, each up to 2 ms late, so the last one starts at 33.5 ms at
    // the latest, just before the longer tail at 34 ms.
    for (int hand = 0; hand < 4; hand++)
        add(out, envelope(band(noise(0.02, random), random.between(1100, 1400), 1), fall(0.013)),
            hand * 0.0105 + random.between(0, 0.002), 0.8);
    add(out, envelope(band(noise(0.25, random), 1400, 0.8), strike(0.002, 0.17)), 0.034, 0.9);
    return to_peak(high_pass(std::move(out), 500));
}

Signal hat(Dice& random, double time) {
    const double length = time * 1.1 + 0.01;
    Signal out = scaled(noise(length, random), 0.45);
    // Six pulses with no common root, from about 842 to 3280 Hz. The filters below remove these
    // ground tones and leave their dense overtones; the random phases keep the six from starting
    // in step.
    for (double pitch : {205.3, 304.4, 369.6, 522.7, 540.0, 800.0})
        add(out, oscillator(Wave::pulse, length, pitch * 4.1 * random.between(0.995, 1.005), random.unit()),
            0, 0.2);
    // Two decays in one: 70% follows the whole time, 30% falls in a quarter of it and makes the
    // tick.
    const Curve body = strike(0.0006, time), tick = fall(time * 0.25);
    return to_peak(envelope(high_pass_steep(band(std::move(out), 9500, 0.6), 6500),
                            [&](double t) { return 0.7 * body(t) + 0.3 * tick(t); }));
}

Signal cymbal(Dice& random, double time, double lowest) {
    Signal out = struck(sheet(random, lowest, 15500, 150, time, 0.12, -0.25), 0.3, 2, random, time * 1.05);
    add(out, envelope(high_pass(noise(time, random), 5200), strike(0.003, time * 0.6)), 0, 0.5);
    return to_peak(high_pass(std::move(out), 380));
}

Signal drum(Dice& random, double pitch, double time, double slap) {
    Signal out = silence(time * 1.1);
    // A skin's overtones are not whole multiples. Higher ones are shorter and weaker: ratio 3.5
    // gets 0.37 of the time and at most 0.25 of the level.
    for (double ratio : {1.0, 1.59, 2.14, 2.30, 2.65, 2.92, 3.5}) {
        // Each tone starts 12% sharp and settles in 30 ms, as a struck skin is tightest at first.
        const Signal tone = sine(time * 1.1, glide({{0, pitch * ratio * 1.12}, {0.03, pitch * ratio}}));
        add(out, envelope(tone, strike(0.0007, time * std::pow(ratio, -0.8))), 0,
            std::pow(ratio, -1.1) * random.between(0.6, 1));
    }
    add(out, envelope(band(noise(0.03, random), 2400, 0.7), fall(0.012)), 0, slap);
    return to_peak(std::move(out));
}

Signal shaker(Dice& random, double length) {
    // The squared sine is zero at both ends, so nothing clicks. The power of 0.7 moves the top
    // forward, to about 37% of the length.
    return to_peak(envelope(band(noise(length, random), 7200, 0.9),
                            [=](double t) { return std::pow(std::sin(pi * std::pow(t / length, 0.7)), 2); }));
}

Signal wood_block(Dice& random, double pitch) {
    // Each entry is a frequency, a ring time and a level.
    Signal out = struck(
        {{pitch, 0.07, 1}, {pitch * 1.5, 0.045, 0.5}, {pitch * 2.67, 0.02, 0.35}, {pitch * 0.5, 0.05, 0.3}},
        0.35, 0.5, random, 0.1);
    layer(out, puff(random, 0.008, pitch * 3, 0.8, fall(0.005)), 0, 0.25);
    return to_peak(std::move(out));
}

// ---- strings

Signal pluck(Dice& random, double pitch, double length, double bright, double time, double place) {
    // A wave that runs round a string and loses a little each time; the finger's place takes out some
    // overtones.
    const double period = rate / pitch;
    // One trip round the loop must last exactly one period. The averaging below delays by half a
    // sample, the line by whole samples, and the all-pass by the rest: a period of 100.2 gives
    // whole 99, part 0.7 and pass 0.176. Pitch must stay at or below rate / 1.5, so that the line
    // holds at least one sample.
    const int whole = int(period - 0.5);
    const double part = period - 0.5 - whole, pass = (1 - part) / (1 + part);
    std::vector<double> line(size_t(whole), 0.0);
    // One millisecond more than the line needs, so that start[i] exists for every i below.
    const Signal start = low_pass(noise(whole / rate + 0.001, random), bright);
    // Subtracting the burst from itself, place of a period later, cancels overtones that fit whole
    // waves into that gap: 0.2 takes out every fifth one.
    for (int i = 0; i < whole; i++) {
        const int before = i - int(place * whole);
        line[size_t(i)] = start[size_t(i)] - (before >= 0 ? start[size_t(before)] : 0);
    }
    // The loss per trip that leaves a thousandth after time seconds: at 100 Hz and 1.6 s that is
    // 160 trips, so keep is about 0.958. The averaging adds its own loss, which grows with
    // frequency, so bright overtones die first.
    const double keep = std::pow(0.001, 1 / (time * pitch));
    double last = 0, in = 0, out = 0;
    size_t at = 0;
    Signal x = silence(length);
    for (float& sample : x) {
        const double now = line[at], smooth = keep * 0.5 * (now + last);
        last = now;
        // A first-order all-pass: it shifts by a fraction of a sample and leaves levels alone.
        // Here in is still the previous smooth and out the previous result, so in must be updated
        // after this line.
        out = pass * smooth + in - pass * out;
        in = smooth;
        // The cell just read is refilled, so its new value comes round again one line length
        // later.
        line[at] = out;
        if (++at == line.size()) at = 0;
        sample = float(now);
    }
    // Not brought to a peak: the level is that of the filtered noise burst, and callers set their
    // own.
    return x;
}

Signal finger_bass(Dice& random, double pitch, double length, double strength) {
    // Rendered 80 ms past length: the release of 70 has fallen to 0.4% by then. Setting the peak
    // before the drive gives each pitch the same amount of distortion, and strength scales the
    // level only after it.
    Signal out =
        to_peak(low_pass(pluck(random, pitch, length + 0.08, 700 + 2600 * strength, 1.6, 0.17), 2600), 0.8);
    add(out, envelope(sine(length + 0.08, pitch), strike(0.004, 1.1)), 0, 0.5);
    return fade_ends(scaled(drive(released(std::move(out), length, 70), 1.3), 0.4 + 0.6 * strength), 0.001,
                     0.01);
}

Signal muted_strum(Dice& random, const std::vector<int>& keys, double length, double strength, double wah) {
    Signal out = silence(length + 0.03);
    double at = 0;
    for (int key : keys) {
        // Each string starts 2.2 ms after the one before and is shortened by as much, so all of
        // them end together.
        add(out, pluck(random, pitch_of(key), length + 0.03 - at, 6500, length < 0.09 ? 0.07 : 0.5, 0.1), at,
            0.8);
        at += 0.0022;
    }
    // The band starts at 1.8 times wah and sinks towards it: 1800 Hz for a wah of 1000, about 1294
    // after 71 ms. The high-passed copy mixed in below keeps the pick audible.
    const Signal open = band(
        out, [=](double t) { return wah * (1 + 0.8 * std::exp(-t * 14)); }, 1.4);
    return scaled(fade_ends(mix({{open, 1}, {high_pass(out, 900), 0.35}}), 0, 0.015), strength);
}

Signal power_chord(Dice& random, int root, double length, double strength, bool muted) {
    Signal out = silence(length + 0.04);
    // Each string gets its own delay of up to 4 ms and its own detuning of up to 0.15%, so the
    // three never quite fuse. Strength changes only the level here.
    for (int up : {0, 7, 12}) {
        const double at = random.between(0, 0.004);
        add(out,
            pluck(random, pitch_of(root + up) * random.between(0.9985, 1.0015), length + 0.03 - at,
                  muted ? 2200 : 5200, muted ? 0.25 : 5, 0.13),
            at, up == 12 ? 0.6 : 1);
    }
    return scaled(fade_ends(to_peak(std::move(out)), 0.0005, muted ? 0.02 : 0.03), 0.5 + 0.5 * strength);
}

Signal guitar_amplifier(Signal x, double gain) {
    // Rumble goes before the first drive, as bass would muddy the distortion. The low pass between
    // the two drives keeps the second from distorting the fizz of the first.
    x = drive(boost(high_pass(std::move(x), 120), 800, 3, 0.8), gain, 0.15);
    x = drive(low_pass(std::move(x), 5200), 2.2);
    // The loudspeaker.
    x = boost(boost(high_pass(std::move(x), 95), 130, 3), 420, -4, 0.9);
    // Cuts off what the drives added high up, which a guitar loudspeaker would hardly carry.
    return low_pass_steep(low_pass(boost(std::move(x), 2700, 5, 1.1), 4600, 0.8), 5600);
}

// One voice sounds the whole line: key, phases and level carry over from note to note, so slides
// have no seam. Notes must be sorted by their start, in seconds, and there must be at least one,
// as notes[0] is read at once.
Signal lead_guitar(Dice& random, const std::vector<Note>& notes, double length) {
    Signal out = silence(length);
    const Wander hand(random, 4), pressure(random, 7);
    double key = notes[0].key, level = 0, first = 0, second = 0.3, third = 0.7, vibrato = 0;
    Filter string;
    size_t i = 0;
    for (size_t s = 0; s < out.size(); s++) {
        const double t = double(s) / rate;
        while (i + 1 < notes.size() && notes[i + 1].at <= t) i++;
        const Note& note = notes[i];
        const double since = t - note.at;
        const bool sounds = since >= 0 && since < note.length * 0.97;
        // Tied means that the previous note ends less than 20 ms before this one starts, overlaps
        // included: an end at 1.99 ties a start at 2.0.
        const bool tied = i > 0 && notes[i - 1].at + notes[i - 1].length > note.at - 0.02;
        if (since >= 0 && since < 1 / rate && !tied) key = note.key - 0.6;  // bends into a fresh note
        // A share of the remaining distance per sample, about 1100 samples for a tied slide and
        // 2000 for a bend. Like the level steps below, these shares depend on the sample rate.
        key += (note.key - key) * (tied ? 0.0009 : 0.0005);
        // Vibrato is absent for 0.22 s and full after about 0.55 s.
        const double late = std::clamp((since - 0.22) * 3, 0.0, 1.0);
        // Its phase is summed up, because the speed wanders; speed times t would make it jump.
        vibrato += (5.2 + 0.5 * hand(t)) / rate;
        const double bend = 0.17 * late * std::sin(turn * vibrato) + 0.03 * hand(t);
        const double step = pitch_of(key + bend) / rate;
        // Two saws a pick's distance apart are a plucked string; a third one, hardly out of tune, lets it
        // breathe.
        const auto saw = [&](double& phase, double speed) {
            phase += step * speed;
            // Keeps the phase between 0 and 1; round_corner then softens the saw's jump at the
            // wrap.
            phase -= std::floor(phase);
            return 2 * phase - 1 - round_corner(phase, step);
        };
        const double wave = saw(first, 1) - 0.8 * saw(second, 1) + 0.35 * saw(third, 1.0017);
        const double wanted =
            sounds ? note.strength * (0.62 + 0.38 * std::exp(-since * 4)) * (1 + 0.08 * pressure(t)) : 0;
        // Rises fast and falls about eight times slower, so notes start crisply and end without a
        // click.
        level += (wanted - level) * (wanted > level ? 0.01 : 0.0012);
        // The first sample also lands here, so the filter is tuned before it first runs. Without
        // the max, the time before the first note would be negative and push the cutoff up.
        if (s % 16 == 0)
            string.tune(1300 + 4200 * note.strength * std::exp(-std::max(0.0, since) * 2.5), 0.8);
        string.run(wave * level);
        out[s] = float(string.low * 0.5);
    }
    for (const Note& note : notes)
        add(out, puff(random, 0.012, random.between(2200, 3600), 0.9, fall(0.008)), note.at,
            0.16 * note.strength);
    // A pick noise near the end may reach past the line, so the length is restored.
    out = cut(std::move(out), length);
    // Sings where a guitar sings, without the rumble of the chords below it.
    return boost(guitar_amplifier(std::move(out), 7), 1100, 2.5, 0.8);
}

Stereo strings(Dice& random, const std::vector<int>& keys, double length, const Curve& bright, double rise,
               double release, int players, double spread) {
    Stereo out(length + release);
    // Voices that drift apart add up in power, not in height, hence the root: 4 keys and 6 players
    // give 0.35 / 4.9, about 0.071.
    const double level = 0.35 / std::sqrt(double(keys.size()) * players);
    for (int key : keys)
        for (int player = 0; player < players; player++) {
            // Spreads the players evenly from -spread to +spread: six at 0.008 run from 0.992 to
            // 1.008. At least two players are needed, since one would divide zero by zero.
            const double pitch = pitch_of(key) * (1 + spread * (2.0 * player / (players - 1) - 1));
            const Wander hand(random, 0.7), bow(random, 3);
            Signal x = oscillator(
                Wave::saw, length + release, [&](double t) { return pitch * (1 + 0.0012 * hand(t)); },
                random.unit());
            x = envelope(std::move(x), [&](double t) { return 1 + 0.25 * bow(t); });
            // Players sit left and right in turn, each heard softly on the other side too, so
            // neither ear loses a key.
            add(player % 2 ? out.right : out.left, x, 0, level * 0.8);
            add(player % 2 ? out.left : out.right, x, 0, level * 0.25);
        }
    for (Signal* side : {&out.left, &out.right}) {
        *side = low_pass(low_pass(std::move(*side), bright), bright, 0.6);
        *side = envelope(std::move(*side), [=](double t) {
            // Half a cosine in and half a cosine out, without corners. A rise of 0 skips the
            // division.
            const double in = t < rise ? 0.5 - 0.5 * std::cos(pi * t / rise) : 1;
            return in * (t > length ? 0.5 + 0.5 * std::cos(pi * std::min(1.0, (t - length) / release)) : 1);
        });
    }
    return out;
}

// ---- keys, bars, winds, machines

Signal electric_piano(Dice& random, double pitch, double length, double strength) {
    // A hammer sets a steel tine swinging in front of a magnet. The magnet hears it crookedly: the wider the
    // swing, the more overtones, and they leave first as the swing grows smaller.
    const double time = 7 * std::pow(220 / pitch, 0.5), whole = std::min(length + 0.25, time);
    const double swing = (0.1 + 0.38 * strength * strength) * std::pow(220 / pitch, 0.12);
    Signal tine = scaled(envelope(sine(whole, pitch * random.between(0.9995, 1.0005)), fall(time)), swing);
    add(tine, envelope(sine(whole, pitch * 6.27), strike(0.0006, 0.3)), 0, swing * 0.05 * (0.4 + strength));
    // This bright partial is left out from about 686 Hz upwards, where it would reach 12000 Hz.
    if (pitch * 17.5 < 12000)
        add(tine, envelope(sine(0.09, pitch * 17.5), strike(0.0004, 0.07)), 0, swing * 0.02 * strength);
    constexpr double beside = 0.11, near = 0.34;
    double before = 0;
    Signal out = tine;
    for (size_t i = 0; i < out.size(); i++) {
        // The field is a bell curve, with the tine resting beside its top. At the very top both
        // halves of a swing would look alike, and the note would sound an octave up.
        const double distance = (tine[i] - beside) / near, field = 1 / (1 + distance * distance);
        // A pickup hears change, so this is the slope of the field, divided by the pitch so that
        // high notes are not louder. The first sample has no predecessor and is set to 0, or the
        // note would start with a spike.
        out[i] = i ? float((field - before) * rate / pitch / turn) : 0.f;
        before = field;
    }
    out = low_pass(std::move(out), 2600 + 3800 * strength);
    add(out, thud(random, 190, 1.5, 0.04), 0, 0.05 + 0.08 * strength);  // the key's wood
    return fade_ends(released(cut(std::move(out), whole), length, 22), 0.0008, 0.02);
}

Signal felt_piano(Dice& random, double pitch, double length, double strength) {
    const double whole = std::min(9.0, length + 0.6), stiff = 4e-4 * std::pow(pitch / 260, 1.2);
    const double top = 1500 + 4200 * strength * strength;
    Body body;
    for (int k = 1; k < 24; k++) {
        // Stiff strings stretch their overtones: at 260 Hz the tenth lies 2% sharp.
        const double overtone = pitch * k * std::sqrt(1 + stiff * k * k);
        if (overtone > 9000) break;
        // Falls with k, faster above top, which strength raises. The sine is the hammer's place:
        // it nearly silences the eighth overtone, and 0.15 keeps a trace of it.
        const double level = std::pow(k, -0.75) / (1 + std::pow(overtone / top, 2)) *
                             (std::fabs(std::sin(pi * k * 0.12)) + 0.15);
        const double time = 11 * std::pow(130 / pitch, 0.55) * std::pow(k, -0.7);
        // Two strings for a note: one rings long, the other gives the beat.
        body.push_back({overtone * (1 - random.between(0.0001, 0.0005)), time * 0.45, level * 0.5});
        // One string is flat and one sharp, by 0.02 to 0.1% together: at 440 Hz a beat every 2 to
        // 11 seconds.
        body.push_back({overtone * (1 + random.between(0.0001, 0.0005)), time, level * 0.5});
    }
    Signal out = struck(body, 1.2, 0.1, random, whole);
    add(out, envelope(low_pass(noise(0.06, random, Noise::pink), 500), strike(0.002, 0.045)), 0,
        0.4 * strength);
    return scaled(released(fade_ends(std::move(out), 0.002, 0.02), length, 9), 0.3 + 0.7 * strength);
}

Signal vibraphone(Dice& random, double pitch, double length, double strength) {
    // The first two bars of this list lie 0.06% apart and beat slowly. Strength feeds the upper
    // two, so soft notes are nearly pure.
    const Signal out = struck({{pitch, 3.2, 1},
                               {pitch * 1.0006, 2.6, 0.4},
                               {pitch * 3.98, 0.9, 0.3 * strength},
                               {pitch * 10.1, 0.18, 0.16 * strength}},
                              0.8, 0.1, random, std::min(3.2, length + 1.1));
    const double start = random.unit();
    // The turning fans: the level swings between 0.78 and 1.22, 5.4 times a second, from a random
    // point.
    const Signal moved =
        envelope(out, [=](double t) { return 1 + 0.22 * std::sin(turn * (5.4 * t + start)); });
    return scaled(fade_ends(released(moved, length, 4), 0, 0.05), strength);
}

Signal glass_bell(Dice& random, double pitch, double length, double strength) {
    Body body;
    for (double ratio : {1.0, 2.32, 4.25, 6.63, 9.38}) {
        // Strength spares the lowest partial, so a soft bell loses its glitter before its note.
        const double level = std::pow(ratio, -0.9) * (ratio > 1 ? strength : 1),
                     time = 2.8 * std::pow(ratio, -0.7);
        body.push_back({pitch * ratio, time, level});
        body.push_back({pitch * ratio * random.between(1.0012, 1.003), time * 0.85, level * 0.6});
    }
    return scaled(fade_ends(struck(body, 0.5, 0.1, random, length), 0, length * 0.3), strength);
}

Signal brass(Dice& random, const Curve& pitch, double length, double strength, int players) {
    Signal out = silence(length + 0.14);
    for (int player = 0; player < players; player++) {
        const Wander lips(random, 6), air(random, 9);
        const double tune = random.between(0.9975, 1.0025), rise = random.between(0.026, 0.05);
        const double shake = random.between(4.8, 5.6), start = random.unit();
        // Loud at once, a little back, then up again: a held note lives.
        const Curve level = [=](double t) {
            // Starts at 1, sinks towards 0.78, and from 0.25 to 0.85 s regains 0.14.
            const double blow =
                0.78 + 0.22 * std::exp(-t * 8) + 0.14 * std::clamp((t - 0.25) / 0.6, 0.0, 1.0);
            return std::min(1.0, t / rise) * blow * (1 + 0.04 * air(t)) *
                   (t > length ? std::exp(-(t - length) * 34) : 1);
        };
        Signal x = oscillator(
            Wave::saw, length + 0.14,
            [&](double t) {
                const double vibrato =
                    0.004 * std::clamp((t - 0.3) * 3, 0.0, 1.0) * std::sin(turn * (shake * t + start));
                // Each player starts 3.5% flat and slides up within a few hundredths of a second;
                // vibrato waits for 0.3 s.
                return pitch(t) * tune * (1 - 0.035 * std::exp(-t / 0.02) + 0.002 * lips(t) + vibrato);
            },
            random.unit());
        // Brass is a pipe that turns bright when it is blown hard.
        x = low_pass(
            std::move(x),
            [&](double t) { return pitch(t) * 1.2 + 5600 * strength * std::pow(level(t), 2.4); }, 0.9);
        // The same level curve opens both filters and then sets the volume, so tone and loudness
        // swell together.
        x = low_pass(std::move(x), [&](double t) { return pitch(t) * 2 + 7000 * strength * level(t); });
        x = envelope(std::move(x), level);
        add(x, envelope(band(noise(0.05, random), pitch(0) * 3, 0.8), strike(0.006, 0.035)), 0,
            0.12 * strength);
        add(out, x, random.between(0, 0.012), 1.2 / players);
    }
    return high_pass(boost(boost(std::move(out), 1150, 3.5), 2300, 2, 1.5), 120);
}

Signal reed(Dice& random, double pitch, double length, double strength) {
    const Wander lips(random, 5);
    const double start = random.unit();
    Signal out = oscillator(
        Wave::pulse, length + 0.08,
        [&](double t) {
            // Vibrato begins at 0.18 s and is full at 0.43 s. The width of 0.47 below is almost a
            // square wave, so odd overtones lead.
            const double late = std::clamp((t - 0.18) * 4, 0.0, 1.0);
            return pitch * (1 - 0.02 * std::exp(-t / 0.015) + 0.0015 * lips(t) +
                            0.004 * late * std::sin(turn * (5 * t + start)));
        },
        random.unit(), 0.47);
    out = low_pass(
        std::move(out), [=](double t) { return pitch * 2 + 2400 * strength * std::min(1.0, t / 0.05); }, 0.9);
    add(out, band(noise(length + 0.08, random), pitch * 4, 1.5), 0, 0.07);
    out = boost(boost(std::move(out), 620, 4, 1.5), 1500, 3, 2);
    return envelope(std::move(out), [=](double t) {
        const double blow = std::min(1.0, t / 0.03) * (0.85 + 0.15 * std::exp(-t * 6));
        // Holds until 10 ms past length and reaches zero at 70 ms, before the 80 ms of sound run
        // out.
        return 0.6 * strength * blow * std::clamp((length + 0.07 - t) / 0.06, 0.0, 1.0);
    });
}

Signal synth_bass(Dice& random, double pitch, double length, double strength) {
    const double whole = length + 0.03;
    Signal out = mix({{oscillator(Wave::saw, whole, pitch, random.unit()), 0.6},
                      {oscillator(Wave::pulse, whole, pitch * 1.002, random.unit(), 0.35), 0.5}});
    out = low_pass(
        std::move(out), [=](double t) { return 180 + (700 + 2600 * strength) * std::exp(-t * 13); }, 1.3);
    out = low_pass(std::move(out), [=](double t) { return 400 + 3500 * strength * std::exp(-t * 9); });
    // Added after the filters, so the ground tone stays when they close.
    add(out, sine(whole, pitch), 0, 0.55);
    // The drive follows the envelope, so its distortion fades with the note.
    return fade_ends(drive(envelope(std::move(out), strike(0.002, 1.6)), 1.8), 0.001, 0.02);
}

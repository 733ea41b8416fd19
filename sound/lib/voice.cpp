/*
 * Turns a spelt word into sound in stages. gesture() lays the letters out in time as curves for
 * three formants, voice, breath and nose, with a list of noise bursts beside them. throat() makes
 * the pulses and their breath from these curves, and say() sends the result through ten resonances
 * in a row and adds the bursts last. One Dice runs through all these stages, so a draw added or
 * moved changes what comes after it. The last two functions colour a finished voice.
 */
#include "sound/lib/voice.h"

#include <algorithm>
#include <cctype>

namespace {

// Chooses what gesture() does with a letter: stops get a short burst, hiss and buzz a noise as
// long as the letter, nasals open the nose, and vowels take longer to reach their formants.
enum class Kind { vowel, glide, nasal, voiced_stop, stop, breath, buzz, hiss };

struct Phone {
    char letter;
    double formants[3];
    double length;
    Kind kind;
    double voiced;
};

const Phone& phone(char letter) {
    static const Phone phones[] = {
        {'a', {740, 1150, 2500}, 0.13, Kind::vowel, 1},
        {'e', {540, 1800, 2520}, 0.11, Kind::vowel, 1},
        {'i', {290, 2250, 3000}, 0.11, Kind::vowel, 0.9},
        {'o', {520, 880, 2450}, 0.13, Kind::vowel, 1},
        {'u', {320, 850, 2300}, 0.12, Kind::vowel, 0.85},
        {'x', {620, 1250, 2500}, 0.09, Kind::vowel, 0.9},
        {'A', {680, 1680, 2450}, 0.14, Kind::vowel, 1},
        {'@', {480, 1480, 2500}, 0.06, Kind::vowel, 0.7},
        {'w', {300, 640, 2200}, 0.055, Kind::glide, 0.55},
        {'y', {270, 2150, 2950}, 0.05, Kind::glide, 0.55},
        {'r', {330, 1120, 1500}, 0.055, Kind::glide, 0.5},
        {'l', {340, 1150, 2800}, 0.05, Kind::glide, 0.5},
        {'m', {250, 950, 2150}, 0.06, Kind::nasal, 0.42},
        {'n', {250, 1650, 2550}, 0.055, Kind::nasal, 0.42},
        {'b', {210, 850, 2200}, 0.055, Kind::voiced_stop, 0.16},
        {'d', {210, 1700, 2650}, 0.05, Kind::voiced_stop, 0.16},
        {'g', {210, 1950, 2350}, 0.055, Kind::voiced_stop, 0.16},
        {'p', {350, 850, 2250}, 0.06, Kind::stop, 0},
        {'t', {350, 1750, 2650}, 0.055, Kind::stop, 0},
        {'k', {350, 1800, 2300}, 0.065, Kind::stop, 0},
        {'h', {600, 1300, 2500}, 0.05, Kind::breath, 0.06},
        {'v', {250, 1050, 2200}, 0.05, Kind::buzz, 0.35},
        {'z', {250, 1650, 2600}, 0.055, Kind::buzz, 0.3},
        {'s', {300, 1700, 2600}, 0.07, Kind::hiss, 0},
        {'f', {300, 1100, 2200}, 0.06, Kind::hiss, 0},
        {'_', {500, 1400, 2500}, 0.04, Kind::breath, 0},
    };
    for (const Phone& p : phones)
        if (p.letter == letter) return p;
    // Row 7 is '@'. It stands in for a letter without a row, such as a digit that starts a word,
    // so a new row must go in after it.
    return phones[7];
}

// One resonance of the mouth.
struct Formant {
    double a = 1, b = 0, c = 0, y1 = 0, y2 = 0;
    // The width sets how fast the ringing dies, the pitch where it rings. With a = 1 - b - c a
    // steady input comes out at its own level, however the formant is tuned. y1 and y2 stay as
    // they are, so say() can retune in the middle of a sound.
    void tune(double pitch, double width) {
        c = -std::exp(-turn * width / rate);
        b = 2 * std::exp(-pi * width / rate) * std::cos(turn * std::min(pitch, 21000.0) / rate);
        a = 1 - b - c;
    }
    double run(double x) {
        const double y = a * x + b * y1 + c * y2;
        y2 = y1;
        return y1 = y;
    }
};

// Noise of lips and tongue.
struct Burst {
    // Times are in seconds. The pitch is for a mouth of 1 and is scaled in say(), while the
    // formants of a Gesture are scaled already.
    double at, pitch, level, length;
};

// How the mouth moves while it says a word.
struct Gesture {
    Points formants[3], voiced{{0, 0}}, breath{{0, 0}}, nose{{0, 0}};
    std::vector<Burst> bursts;
};

// The first pass adds up the raw lengths of the letters, the second stretches them to fill length
// - release, which has to be above zero. For "wi2o2i3" in 0.34 s with 0.05 s of release, the raw
// sum is 0.865 before the dice, so the w gets 0.055 / 0.865 * 0.29, about 0.018 s.
Gesture gesture(const std::string& word, const Talker& speaker, Dice& random, double length, double release) {
    struct Step {
        const Phone* phone;
        double length;
    };
    std::vector<Step> steps;
    double total = 0;
    for (size_t i = 0; i < word.size(); i++) {
        const Phone& p = phone(word[i]);
        double time = p.length * random.between(0.92, 1.08);
        // The ++i swallows the digit, so "i2" is one step of 0.22 s before dice and stretching,
        // not two letters.
        if (i + 1 < word.size() && std::isdigit(static_cast<unsigned char>(word[i + 1])))
            time *= word[++i] - '0';
        if (steps.empty() && p.kind == Kind::stop) time *= 0.35;  // nobody hears lips that are still closed
        steps.push_back({&p, time});
        total += time;
    }
    Gesture g;
    double at = 0;
    for (const Step& step : steps) {
        const Phone& p = *step.phone;
        const double time = step.length * (length - release) / total, end = at + time;
        const bool vowel = p.kind == Kind::vowel;
        // The time a formant needs to arrive and to leave; between the two it holds still. A vowel
        // of 0.15 s moves for 0.045 s at each end, one of 0.08 s for 0.024 s. Each share stays
        // below half the letter, so the two points keep their order.
        double move = vowel ? std::min(0.045, time * 0.35) : std::min(0.012, time * 0.2);
        if (vowel && time < 0.09) move = time * 0.3;
        for (int f = 0; f < 3; f++) {
            const double open = f == 0 && vowel ? 1 + 0.18 * speaker.effort : 1;
            const double pitch = p.formants[f] * speaker.mouth * random.between(0.98, 1.02) * open;
            g.formants[f].push_back({at + move, pitch});
            g.formants[f].push_back({end - move, pitch});
        }
        const double voiced = p.voiced * random.between(0.9, 1.1);
        // A vowel runs out into breath: the throat opens slowly.
        const bool runs_out = p.kind == Kind::breath && at > 0;
        g.voiced.push_back({at + (vowel ? 0.018 : runs_out ? std::min(0.09, time * 0.6) : 0.008), voiced});
        g.voiced.push_back({end - 0.006, voiced});
        if (p.kind == Kind::stop) {
            g.bursts.push_back({at + time * 0.72, p.formants[1], 0.8, 0.010});
            g.breath.insert(g.breath.end(),
                            {{at + time * 0.7, 0}, {at + time * 0.75, 0.9}, {end + 0.015, 0}});
        } else {
            const double breath = p.letter == 'h' ? 1.1 : 0;
            g.breath.insert(g.breath.end(), {{at + 0.012, breath}, {end, breath}});
        }
        if (p.kind == Kind::voiced_stop) g.bursts.push_back({end - 0.004, p.formants[1], 0.35, 0.006});
        if (p.kind == Kind::hiss || p.kind == Kind::buzz) {
            const double pitch = p.letter == 's' || p.letter == 'z' ? 6200 : 4500;
            g.bursts.push_back({at, pitch, p.kind == Kind::hiss ? 0.35 : 0.14, time});
        }
        const double nose = p.kind == Kind::nasal ? 1 : 0;
        g.nose.insert(g.nose.end(), {{at + 0.008, nose}, {end - 0.004, nose}});
        at = end;
    }
    // A voice goes out as breath does, in a curve: one that stops sounds cut off.
    const double last = g.voiced.back().second;
    g.voiced.insert(
        g.voiced.end(),
        {{at + release * 0.3, last * 0.42}, {at + release * 0.6, last * 0.13}, {at + release, 0}});
    // Breath is held at 0.16 or more while the voice is already sinking, and both reach zero
    // together at the end of the release.
    g.breath.insert(g.breath.end(), {{at + release * 0.3, std::max(g.breath.back().second, 0.16)},
                                     {at + release * 0.7, 0.06},
                                     {at + release, 0}});
    return g;
}

// The pulses of the throat with the breath that rides on them, at four times the rate and then smoothed down.
Signal throat(const Gesture& g, const Talker& speaker, Dice& random, const Curve& pitch, double length) {
    constexpr int fine = 4;
    Signal out = silence(length);
    const Signal air = noise(length + 0.01, random);
    const Wander drift(random, 9), swell(random, 6), tear(random, 11);
    const Curve voiced_curve = line(g.voiced), breath_curve = line(g.breath);
    const Curve pitch_curve = [&](double t) {
        return speaker.pitch * pitch(t / length) * (1 + 0.012 * drift(t));
    };
    const Curve swell_curve = [&](double t) { return 1 + 0.06 * swell(t); };
    Follow voiced(voiced_curve), breath(breath_curve), pitches(pitch_curve), swells(swell_curve);
    double phase = 0, shimmer = 1, jitter = 1, second = 1, s1 = 0, s2 = 0, s3 = 0;
    bool odd = false;
    for (size_t i = 0; i < out.size(); i++) {
        const double voice = voiced.next(), aspiration = breath.next() * 0.35, wide = pitches.next();
        // The share of each turn in which the throat is open: 0.52 for a full voice at effort 0.5,
        // 0.42 at effort 1. A weak voice stays open longer.
        const double open = 0.62 - 0.2 * speaker.effort + 0.1 * (1 - voice), loud = voice * swells.next();
        double sum = 0;
        for (int k = 0; k < fine; k++) {
            phase += wide * jitter / (rate * fine);
            if (phase >= 1) {
                phase -= 1;
                odd = !odd;
                const double torn = speaker.rough * std::max(0.0, 0.5 + 0.9 * tear(double(i) / rate));
                // Drawn only when a new pulse begins, so that no pulse changes its speed or
                // strength half way. With torn at 0.2 the odd pulses run 0.7 percent faster and,
                // by the line for second, at 0.85 of the strength.
                jitter = (1 + speaker.shake * random.normal()) * (odd ? 1 + torn * 0.035 : 1 - torn * 0.035);
                shimmer = 1 + 4 * speaker.shake * random.normal();
                second = odd ? 1 - torn * 0.75 : 1;
            }
            double flow = 0, hiss = 0.12;
            if (phase < open) {
                const double x = phase / open;
                // Rises to a third of the way, crosses zero at two thirds and falls to its lowest
                // just as the throat shuts. That sudden jump back to zero is what makes the
                // overtones; over the whole pulse the curve adds up to nothing.
                flow = (2 * x - 3 * x * x) * 2.2;
                hiss = 4 * x * x * (1 - x) + 0.25;
            }
            // Only the first part of the noise follows the voice. Aspiration is added beside it,
            // so an h or an opened stop is heard with hardly any voice.
            const double x =
                flow * loud * shimmer * second + air[i] * (hiss * loud * speaker.breath * 2 + aspiration);
            s1 += (x - s1) * 0.55;
            s2 += (s1 - s2) * 0.55;
            s3 += (s2 - s3) * 0.55;
            sum += s3;
        }
        out[i] = float(sum / fine);
    }
    // A soft voice has few overtones.
    const double soft = 1 - std::exp(-turn * 900 * std::pow(7.0, speaker.effort) / rate);
    const double direct = 0.34 + 0.42 * speaker.effort;
    double dull = 0;
    for (float& sample : out) {
        dull += (sample - dull) * soft;
        sample = float(direct * sample + (1 - direct) * dull);
    }
    return out;
}

}  // namespace

Signal say(const std::string& word, const Talker& speaker, Dice& random, const Curve& pitch, double length,
           double release) {
    const Gesture g = gesture(word, speaker, random, length, release);
    Signal out = throat(g, speaker, random, pitch, length);

    const Curve moves[3] = {line(g.formants[0]), line(g.formants[1]), line(g.formants[2])},
                nose = line(g.nose);
    Formant formants[10];
    for (int f = 3; f < 10; f++)
        formants[f].tune((3500 + (f - 3) * 1020) * speaker.mouth, 140 + (f - 3) * 60);
    double place[3] = {};
    for (size_t i = 0; i < out.size(); i++) {
        // Tuning costs an exp and a cos, so it is done every 24 samples, the very first included.
        // A place of 0 means not yet set and jumps to its target; later ones go 12 percent of the
        // way, which hides the steps.
        if (i % 24 == 0) {
            const double t = double(i) / rate, nasal = nose(t), voice = speaker.pitch * pitch(t / length);
            const double widths[3] = {65 + 50 * speaker.effort + 120 * nasal, 95 + 260 * nasal,
                                      115 + 300 * nasal};
            for (int f = 0; f < 3; f++) {
                double wanted = moves[f](t);
                // A voice at 600 hertz over a formant of 540 lifts it to 648.
                if (f == 0 && voice > wanted * 0.92) wanted = voice * 1.08;  // who sings high opens the mouth
                place[f] = place[f] == 0 ? wanted : place[f] + (wanted - place[f]) * 0.12;
                formants[f].tune(place[f], widths[f] * std::sqrt(speaker.mouth));
            }
        }
        double x = out[i];
        for (Formant& formant : formants) x = formant.run(x);
        out[i] = float(x);
    }
    out = boost(std::move(out), 3000 * speaker.mouth, 4, 0.8);
    out = to_peak(boost_high(boost_high(std::move(out), 1300, 5), 2800, 6));

    // Added after to_peak, so a burst's level is measured against a voice of known height. Bursts
    // above 0.02 s swell and fade, shorter ones strike.
    for (const Burst& burst : g.bursts) {
        const bool lasting = burst.length > 0.02;
        const Curve level = lasting ? swell(burst.length + 0.01) : strike(0.0008, burst.length * 4);
        add(out,
            envelope(band(noise(burst.length + 0.03, random), std::min(burst.pitch * speaker.mouth, 9000.0),
                          lasting ? 0.9 : 1.6),
                     level),
            burst.at, burst.level * 0.55);
    }
    return fade_ends(high_pass(cut(std::move(out), length), 70), 0.002, 0.012);
}

Signal in_street(Signal voice, Dice& random, double length, double pressed, double walls) {
    voice = to_peak(drive(to_peak(compress(to_peak(std::move(voice)), -16, 2.5, 0.004, 0.08)), pressed));
    Signal out = cut(voice, length);
    add(out, echoes(voice, random, 0.009, 0.11, 7, walls, length));
    layer(out, tail(voice, {0.35, 0.5, 0.6, 0.006, 5000, 250}, length), 0, walls * 0.55);
    return fade_ends(std::move(out), 0.001, 0.04);
}

// The band is cut before the drive, so the overtones that the bending adds above it stay in.
Signal through_radio(const Signal& voice, double low, double high) {
    return drive(low_pass_steep(high_pass_steep(to_peak(voice), low), high), 4);
}

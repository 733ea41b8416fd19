/*
 * Makes and shapes the raw material of sounds: repeatable random numbers, curves over time, noise,
 * oscillators, and ways to add signals in a row or round a ring. Envelopes and oscillators read
 * their curves through Follow, which asks only at every eighth sample. Shaping functions take a
 * signal by value and hand it back, while the adding ones write into the signal they are given.
 * Random numbers depend on the order of draws, so one more draw changes all later ones from the
 * same Dice.
 */
#include "sound/lib/signal.h"

#include <algorithm>

// ---- chance

Dice::Dice(const std::string& name) {
    state = 1469598103934665603ull;
    // Xor, then multiply, as in FNV-1a, so the order of the letters counts. The cast gives the
    // same result whether char is signed or not.
    for (char c : name) state = (state ^ uint8_t(c)) * 1099511628211ull;
}

// SplitMix64: the state only moves on by an odd constant, so it visits all 64-bit values before it
// repeats, and the shifts and products scramble a copy.
uint64_t Dice::next() {
    uint64_t z = (state += 0x9E3779B97F4A7C15ull);
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9ull;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBull;
    return z ^ (z >> 31);
}

// Takes the top 53 bits, as many as a double holds exactly, and divides by 2^53. The result can be
// 0 but never 1.
double Dice::unit() { return double(next() >> 11) * (1.0 / 9007199254740992.0); }
// Halfway between 100 and 400 is 200, not 250. Both ends must be above 0.
double Dice::octaves(double low, double high) { return low * std::pow(high / low, unit()); }
// The logarithm stays finite because unit() never reaches 1.
double Dice::wait(double mean) { return -mean * std::log(1 - unit()); }

// Six draws have mean 3 and variance 0.5, so the factor brings the spread to about 1. No result
// lies beyond 4.25 either way.
double Dice::normal() {
    double sum = 0;
    for (int i = 0; i < 6; i++) sum += unit();
    return (sum - 3) * 1.414;
}

// ---- values over time

Follow::Follow(const Curve& curve) : curve(curve), value(curve(0)), goal(value) {}

void Follow::turn_corner() {
    left = stretch;
    // The slope is still 0 here, so a constant keeps its value without being asked again.
    if (curve.constant()) return;
    corner += stretch;
    // Starting from the exact goal keeps rounding errors of the small steps from piling up.
    value = goal;
    goal = curve(corner / rate);
    slope = (goal - value) / stretch;
}

// Needs at least one point, ordered by time; outside them the first or last value holds. Two
// points at the same time make a jump and are never divided by their distance of 0. In octaves the
// values must not be 0 or change sign.
static Curve between_points(Points points, bool octaves) {
    return [points = std::move(points), octaves](double time) {
        if (time <= points.front().first) return points.front().second;
        for (size_t i = 1; i < points.size(); i++) {
            if (time >= points[i].first) continue;
            const auto [t0, v0] = points[i - 1];
            const auto [t1, v1] = points[i];
            const double part = (time - t0) / (t1 - t0);
            return octaves ? v0 * std::pow(v1 / v0, part) : v0 + (v1 - v0) * part;
        }
        return points.back().second;
    };
}

Curve line(Points points) { return between_points(std::move(points), false); }
Curve glide(Points points) { return between_points(std::move(points), true); }

Curve fall(double time_to_silence) {
    // The natural logarithm of 1000 is 6.9078, so the value at `time_to_silence` is 0.001, or -60
    // dB.
    return [=](double time) { return std::exp(-6.9078 * time / time_to_silence); };
}

Curve strike(double attack, double time_to_silence) {
    return [=](double time) {
        // Half a cosine wave, flat at both ends, so neither the start nor the peak has a corner.
        // The fall counts from the end of the attack.
        const double rise = time < attack ? 0.5 - 0.5 * std::cos(pi * time / attack) : 1;
        return rise * std::exp(-6.9078 * std::max(0.0, time - attack) / time_to_silence);
    };
}

Curve swell(double length, double power) {
    // The clamp keeps the sine from going negative outside the length, where a fractional power
    // would give no number.
    return [=](double time) { return std::pow(std::sin(pi * std::clamp(time / length, 0.0, 1.0)), power); };
}

Wander::Wander(Dice& random, double speed, double period) : speed(speed) {
    // A period needs a whole number of points, so the speed gives way: 4 seconds at 1.3 make 5
    // points and a speed of 1.25. Without a period the line repeats after 1024 points.
    const int count = period > 0 ? std::max(3, int(std::lrint(period * speed))) : 1024;
    if (period > 0) this->speed = count / period;
    for (int i = 0; i < count; i++) points.push_back(float(random.side()));
}

double Wander::operator()(double time) const {
    const double x = time * speed, whole = std::floor(x), part = x - whole;
    const long count = long(points.size()), at = long(whole);
    // Wraps negative indices too, as `at - 1` is -1 at the very start.
    const auto point = [&](long i) { return double(points[size_t(((i % count) + count) % count)]); };
    const double a = point(at - 1), b = point(at), c = point(at + 1), d = point(at + 2);
    // A Catmull-Rom cubic: it passes through b and c, and its slope there comes from their
    // neighbours. Between points it can go slightly beyond -1 and 1.
    return b + 0.5 * part * (c - a + part * (2 * a - 5 * b + 4 * c - d + part * (3 * (b - c) + d - a)));
}

// ---- building with signals

void add(Signal& to, const Signal& x, double at, double level) {
    const long start = samples(at);
    if (long(to.size()) < start + long(x.size())) to.resize(size_t(start + long(x.size())), 0.f);
    const float factor = float(level);
    // With a negative start, what would lie before the signal is left out.
    for (long i = std::max(0l, -start); i < long(x.size()); i++)
        to[size_t(start + i)] += factor * x[size_t(i)];
}

void layer(Signal& to, const Signal& x, double at, double level) { add(to, x, at, level / peak(x)); }

Signal mix(std::initializer_list<std::pair<Signal, double>> parts) {
    Signal sum;
    for (const auto& [part, level] : parts) add(sum, part, 0, level);
    return sum;
}

Signal scaled(Signal x, double factor) {
    for (float& sample : x) sample *= float(factor);
    return x;
}

Signal envelope(Signal x, const Curve& curve) {
    Follow level(curve);
    for (float& sample : x) sample *= float(level.next());
    return x;
}

Signal cut(Signal x, double length) {
    x.resize(size_t(samples(length)), 0.f);
    return x;
}

// The very first and last samples become 0. In a signal shorter than a fade, the fade shrinks to
// fit; where both overlap, they multiply.
Signal fade_ends(Signal x, double in, double out) {
    const size_t size = x.size(), first = std::min(size, size_t(samples(in))),
                 last = std::min(size, size_t(samples(out)));
    for (size_t i = 0; i < first; i++) x[i] *= float(0.5 - 0.5 * std::cos(pi * double(i) / double(first)));
    for (size_t i = 0; i < last; i++)
        x[size - 1 - i] *= float(0.5 - 0.5 * std::cos(pi * double(i) / double(last)));
    return x;
}

double peak(const Signal& x) {
    // Above zero, so that callers can divide by the peak of silence.
    float highest = 1e-12f;
    for (float sample : x) highest = std::max(highest, std::fabs(sample));
    return highest;
}

double power_level(const Signal& x) {
    double sum = 1e-20;
    for (float sample : x) sum += double(sample) * sample;
    return std::sqrt(sum / double(std::max<size_t>(1, x.size())));
}

Signal to_peak(Signal x, double level) {
    // Must be read before the move below, which may empty x before the level is worked out.
    const double now = peak(x);
    return scaled(std::move(x), level / now);
}

Signal to_power(Signal x, double level) {
    const double now = power_level(x);
    return scaled(std::move(x), level / now);
}

// ---- sources

Signal noise(double length, Dice& random, Noise colour) {
    Signal x = silence(length);
    // Two samples of 32 bits from each random number.
    uint64_t bits = 0;
    bool fresh = false;
    // Uses the lower half of a random number, then the upper half on the next call. Read as signed
    // and divided by 2^31, each lies from -1 to just below 1.
    const auto white = [&] {
        fresh = !fresh;
        bits = fresh ? random.next() : bits >> 32;
        return double(int32_t(uint32_t(bits))) / 2147483648.0;
    };
    if (colour == Noise::white) {
        for (float& sample : x) sample = float(white());
    } else if (colour == Noise::brown) {
        double sum = 0;
        // Adds up white noise but forgets it over about 500 samples; without that the sum would
        // drift ever further from zero.
        for (float& sample : x) sample = float(sum = sum * 0.998 + white() * 0.06);
    } else {
        // Six slow smoothers whose sum falls by 3 dB per octave.
        static constexpr double keep[] = {0.99886, 0.99332, 0.969, 0.8665, 0.55, -0.7616};
        static constexpr double gain[] = {0.0555179, 0.0750759, 0.153852, 0.3104856, 0.5329522, -0.016898};
        double state[6] = {}, last = 0;
        for (float& sample : x) {
            const double now = white();
            double sum = last + now * 0.5362;
            for (int i = 0; i < 6; i++) sum += state[i] = keep[i] * state[i] + now * gain[i];
            last = now * 0.115926;
            sample = float(sum * 0.3);
        }
    }
    return x;
}

// The polyBLEP correction: not 0 only within one step of the jump, from 0 up to 1 before it and
// from -1 back to 0 after it. With step 0.01, phase 0.005 gives 0.5 + 0.5 - 0.25 - 1 = -0.25. A
// step of 0 passes both tests and is never a divisor.
double round_corner(double phase, double step) {
    if (phase < step) {
        phase /= step;
        return phase + phase - phase * phase - 1;
    }
    if (phase > 1 - step) {
        phase = (phase - 1) / step;
        return phase * phase + phase + phase + 1;
    }
    return 0;
}

Signal oscillator(Wave wave, double length, const Curve& pitch, double phase, double width) {
    Signal x = silence(length);
    Follow follow(pitch);
    for (float& sample : x) {
        const double step = follow.next() / rate;
        phase += step;
        // Back into one turn, which round_corner and the comparison with the width rely on.
        phase -= std::floor(phase);
        if (wave == Wave::sine) {
            sample = float(std::sin(turn * phase));
        } else if (wave == Wave::saw) {
            sample = float(2 * phase - 1 - round_corner(phase, step));
        } else {
            // The phase counted from the falling edge. With width 0.25, phase 0.1 becomes 0.85.
            // The rise at 0 and the fall at the width jump in opposite directions, hence the
            // opposite signs below.
            const double second = phase - width - std::floor(phase - width);
            sample = float((phase < width ? 1 : -1) + round_corner(phase, step) - round_corner(second, step));
        }
    }
    return x;
}

Signal bent_sine(double length, const Curve& pitch, double ratio, const Curve& depth, double feedback) {
    Signal x = silence(length);
    Follow follow_pitch(pitch), follow_depth(depth);
    double carrier = 0, bender = 0, last = 0;
    for (float& sample : x) {
        const double step = follow_pitch.next() / rate;
        carrier += step;
        bender += step * ratio;
        // The bending sine feeds its last value back into its own phase; with feedback 0 it stays
        // a plain sine.
        last = std::sin(turn * bender + feedback * last);
        sample = float(std::sin(turn * carrier + follow_depth.next() * last));
    }
    return x;
}

// ---- loops

void add_round(Signal& ring, const Signal& x, double at, double level) {
    const long size = long(ring.size());
    // The ring must not be empty. The double remainder turns times before 0 into places near its
    // end.
    long to = ((samples(at) % size) + size) % size;
    const float factor = float(level);
    // Copies in runs up to the end of the ring, then goes on at its start. In a ring of 10, 15
    // samples placed at 8 go in as 2, 10 and 3.
    for (size_t from = 0; from < x.size(); to = 0) {
        const size_t count = std::min(x.size() - from, size_t(size - to));
        for (size_t i = 0; i < count; i++) ring[size_t(to) + i] += factor * x[from + i];
        from += count;
    }
}

Signal fold(const Signal& x, double length) {
    Signal ring = silence(length);
    add_round(ring, x);
    return ring;
}

Signal whole_turns(Wave wave, double length, const Curve& pitch, double phase, double width) {
    double turns = 0;
    Follow follow(pitch);
    for (int i = 0; i < samples(length); i++) turns += follow.next() / rate;
    // Scales the pitch so that the loop ends at the phase where it began, with no click at the
    // seam: 440.3 turns become 440, a factor of 0.9993. Too short for half a turn, it rounds to 0
    // and the pitch stands still.
    const double bend = std::round(turns) / turns;
    return oscillator(
        wave, length, [&](double time) { return pitch(time) * bend; }, phase, width);
}

// ---- two channels

void Stereo::add_round(const Signal& x, double at, double level, double place) {
    // The squares of cosine and sine add up to 1, so the power stays the same in every place. In
    // the middle each side gets 0.707.
    const double angle = (place + 1) * pi / 4;
    ::add_round(left, x, at, level * std::cos(angle));
    ::add_round(right, x, at, level * std::sin(angle));
}

void Stereo::add_round(const Stereo& x, double at, double level) {
    ::add_round(left, x.left, at, level);
    ::add_round(right, x.right, at, level);
}

// Place is asked in seconds from the start of x, not of the ring.
void Stereo::pass_by(const Signal& x, double at, double level, const Curve& place) {
    ::add_round(left, envelope(x, [&](double t) { return std::cos((place(t) + 1) * pi / 4); }), at, level);
    ::add_round(right, envelope(x, [&](double t) { return std::sin((place(t) + 1) * pi / 4); }), at, level);
}

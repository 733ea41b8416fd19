/*
 * Shapes signals by filtering, bending, levelling and adding space. The filter functions share one
 * loop that runs a Filter over the samples and picks or mixes its outputs; the distortions share a
 * routine that bends the wave at four times the rate. The compressor and the limiter follow the
 * signal with a smoothed value that has separate speeds for rising and falling. Combs and room
 * tails run on circular delay lines, and in_room lays such a tail over the dry sound.
 */
#include "sound/lib/effects.h"

#include <algorithm>
#include <array>

// ---- filters

void Filter::tune(double pitch, double sharp) {
    // The tangent makes up for the warping of pitch in a digital filter, and it would run off to
    // infinity at half the rate, hence the upper clamp. Only the coefficients change here; the
    // memory in s1 and s2 stays, so a filter can be retuned while it runs.
    const double g = std::tan(pi * std::clamp(pitch, 5.0, rate * 0.48) / rate);
    k = 1 / sharp;
    a1 = 1 / (1 + g * (g + k));
    a2 = g * a1;
    a3 = g * a2;
}

template <class Output>
static Signal filtered(Signal x, const Curve& pitch, const Curve& sharp, Output output) {
    Filter filter;
    const bool moves = !pitch.constant() || !sharp.constant();
    for (size_t i = 0; i < x.size(); i++) {
        // Moving curves are read every 16 samples, a third of a millisecond, because the tangent
        // is costly; constant ones just once.
        if (i == 0 || (moves && i % 16 == 0)) filter.tune(pitch(double(i) / rate), sharp(double(i) / rate));
        filter.run(x[i]);
        // x[i] still holds the input while output is evaluated, which the boosts rely on.
        x[i] = float(output(filter, x[i]));
    }
    return x;
}

Signal low_pass(Signal x, const Curve& pitch, const Curve& sharp) {
    return filtered(std::move(x), pitch, sharp, [](const Filter& f, float) { return f.low; });
}
Signal high_pass(Signal x, const Curve& pitch, const Curve& sharp) {
    return filtered(std::move(x), pitch, sharp, [](const Filter& f, float) { return f.high; });
}
Signal band(Signal x, const Curve& pitch, const Curve& sharp) {
    return filtered(std::move(x), pitch, sharp, [](const Filter& f, float) { return f.mid; });
}
// Two filters in a row with these two sharpness values form a Butterworth filter of fourth order:
// flat up to the edge, then falling by 24 dB per octave. The values belong together.
Signal low_pass_steep(Signal x, double pitch) {
    return low_pass(low_pass(std::move(x), pitch, 0.541), pitch, 1.307);
}
Signal high_pass_steep(Signal x, double pitch) {
    return high_pass(high_pass(std::move(x), pitch, 0.541), pitch, 1.307);
}
Signal boost(Signal x, double pitch, double decibels, double sharp) {
    const double more = from_decibels(decibels) - 1;
    // The middle output equals the input at the centre pitch whatever the sharpness, so the sum
    // there is exactly the wanted gain.
    return filtered(std::move(x), pitch, sharp, [=](const Filter& f, float in) { return in + more * f.mid; });
}
Signal boost_high(Signal x, double pitch, double decibels) {
    const double more = from_decibels(decibels) - 1;
    return filtered(std::move(x), pitch, 0.6, [=](const Filter& f, float in) { return in + more * f.high; });
}

// ---- strength

// Bends the wave at four times the rate, so that the new overtones don't fold back below it.
template <class Bend>
static Signal bent(const Signal& x, Bend bend) {
    constexpr int taps = 17;  // for each of the four samples in one
    static const auto weights = [] {
        std::array<std::array<float, taps>, 4> w{};
        double sum = 0;
        // A sinc under a Blackman window, cut slightly below half the original rate. Its 65
        // weights are dealt out to four phases: weight 6 goes to phase 2, place 1. Phase 0 gets 17
        // of them, the others 16 and a zero.
        for (int i = 0; i < 65; i++) {
            const double at = (i - 32) / 4.0 * 0.9, turnover = pi * (i - 32) / 32.5;
            const double window = 0.42 + 0.5 * std::cos(turnover) + 0.08 * std::cos(2 * turnover);
            const double value = (at == 0 ? 1 : std::sin(pi * at) / (pi * at)) * window;
            w[size_t(i % 4)][size_t(i / 4)] = float(value);
            sum += value;
        }
        for (auto& phase : w)
            for (float& value : phase) value /= float(sum);
        return w;
    }();
    const size_t size = x.size();
    Signal out(size, 0.f), fine(size + taps);
    // Each phase yields every fourth sample of the fine signal. They can be treated one after
    // another because bend looks at a single sample; a bend with memory would need them in order.
    for (const auto& phase : weights) {
        std::fill(fine.begin(), fine.end(), 0.f);
        // The factor 4 makes up for the strength that is spread over four phases.
        for (size_t k = 0; k < taps; k++)
            for (size_t i = 0; i < size; i++) fine[i + k] += 4 * phase[k] * x[i];
        for (float& sample : fine) sample = bend(sample);
        // Reads forward with the same weights, which cancels the delay of the first pass, so the
        // result stays in step with x.
        for (size_t k = 0; k < taps; k++)
            for (size_t i = 0; i < size; i++) out[i] += phase[k] * fine[i + k];
    }
    return out;
}

// tanh, near enough and fast.
static inline float squash(float x) {
    // The fraction reaches 0.99997 at 4.9 but exceeds 1 at 5 and goes on growing, so the input
    // must be held inside.
    x = std::clamp(x, -4.9f, 4.9f);
    const float q = x * x;
    return x * (135135 + q * (17325 + q * (378 + q))) / (135135 + q * (62370 + q * (3150 + q * 28)));
}

// A bias bends the two halves of the wave differently. What it does to silence is subtracted, so
// zero stays zero.
Signal drive(const Signal& x, double gain, double bias) {
    const float g = float(gain), b = float(bias), rest = squash(b);
    return bent(x, [=](float in) { return squash(in * g + b) - rest; });
}

Signal soft_ceiling(const Signal& x, double from, double ceiling) {
    const float start = float(from), room = float(ceiling - from);
    return bent(x, [=](float in) {
        const float size = std::fabs(in);
        // The curve leaves the start with slope 1, so there is no corner. From 0.6 to a ceiling of
        // 0.88, an input of 0.88 becomes 0.6 + 0.28 * tanh(1), about 0.81. The filter afterwards
        // can still push peaks slightly over the ceiling.
        return size < start ? in : std::copysign(start + room * squash((size - start) / room), in);
    });
}

Signal coarse(Signal x, int hold, double steps) {
    float held = 0;
    for (size_t i = 0; i < x.size(); i++) {
        // With 8 steps, 0.3 becomes 2.4, rounds to 2 and is held as 0.25. hold must be at least 1.
        if (i % size_t(hold) == 0) held = float(std::round(x[i] * steps) / steps);
        x[i] = held;
    }
    return x;
}

Signal compress(Signal x, double threshold_decibels, double ratio, double attack, double release) {
    const double threshold = from_decibels(threshold_decibels);
    const double up = std::exp(-1 / (attack * rate)), down = std::exp(-1 / (release * rate));
    double level = 0;
    for (float& sample : x) {
        const double now = std::fabs(sample);
        level = now + (level - now) * (now > level ? up : down);
        // At a ratio of 4, a level 16 times the threshold is multiplied by 16^-0.75, an eighth,
        // and comes out at twice the threshold.
        if (level > threshold) sample *= float(std::pow(level / threshold, 1 / ratio - 1));
    }
    return x;
}

Signal limit(Signal x, double ceiling) {
    // Looks 1.5 ms ahead, so that it is down before the peak comes.
    const int ahead = samples(0.0015), size = int(x.size());
    std::vector<float> wanted(size_t(size + ahead), 1.f);
    for (int i = 0; i < size; i++) {
        const float now = std::fabs(x[size_t(i)]);
        if (now <= ceiling) continue;
        // Asks for the lower gain already in the samples before the peak; where peaks overlap, the
        // strictest demand wins.
        for (int k = std::max(0, i - ahead); k <= i; k++)
            wanted[size_t(k)] = std::min(wanted[size_t(k)], float(ceiling) / now);
    }
    // While looking ahead the gain covers all but e^-3, about 5 %, of its way down; the clamp
    // below catches the rest. It recovers over 60 ms.
    const double up = std::exp(-1 / (0.06 * rate)), down = std::exp(-3.0 / ahead);
    double gain = 1;
    for (int i = 0; i < size; i++) {
        const double goal = wanted[size_t(i)];
        gain = goal + (gain - goal) * (goal < gain ? down : up);
        x[size_t(i)] = float(std::clamp(x[size_t(i)] * gain, -ceiling, ceiling));
    }
    return x;
}

// ---- space

Signal comb(Signal x, double delay, double feedback, double damping) {
    std::vector<double> line(size_t(std::max(1, samples(delay))), 0.0);
    double smooth = 0;
    size_t at = 0;
    for (float& sample : x) {
        smooth = line[at] * (1 - damping) + smooth * damping;
        // The smoothing sits inside the loop, so each round comes back duller. The feedback must
        // stay below 1 in size for the sound to die away.
        line[at] = sample + feedback * smooth;
        sample = float(line[at]);
        if (++at == line.size()) at = 0;
    }
    return x;
}

Signal echoes(const Signal& x, Dice& random, double first, double last, int count, double level,
              double length) {
    Signal out = silence(length);
    for (int i = 0; i < count; i++) {
        // Each echo falls at random within its own slot, and the slots widen with the delay:
        // halfway between 0.1 and 0.4 s lies 0.2 s. The edge of the dulling filter sinks from 5500
        // towards 1375 Hz.
        const double far = (i + random.unit()) / count, delay = first * std::pow(last / first, far);
        const Signal dull = low_pass(x, 5500 * std::pow(0.25, far));
        Signal smeared;
        // Five copies scattered over 4 to 12 ms blur each echo, the later ones more.
        for (int k = 0; k < 5; k++) add(smeared, dull, random.between(0, 0.004 + 0.008 * far), 0.45);
        add(out, smeared, delay, level * std::pow(first / delay, 0.8) * (random.chance(0.5) ? 1 : -1));
    }
    return cut(std::move(out), length);
}

Signal tail(const Signal& x, const Space& room, double length, int side) {
    // One row for each side, so side must be 0 or 1; different lengths keep the two ears from
    // hearing the same tail.
    static constexpr int lengths[2][8] = {{1423, 1777, 2137, 2543, 2909, 3391, 3739, 4153},
                                          {1481, 1699, 2203, 2477, 3001, 3301, 3821, 4079}};
    Signal in = low_pass(high_pass(x, room.bottom), room.top);
    // Four short loops blur the sound before it enters the room.
    for (int blur : {113, 337, 557, 811}) {
        std::vector<double> line(size_t(std::max(3.0, blur * std::min(1.0, room.size + 0.2))), 0.0);
        size_t at = 0;
        for (float& sample : in) {
            // An all-pass: it spreads the sound in time but leaves all pitches equally strong.
            // That takes the same 0.6 in both places.
            const double out = line[at], fresh = sample + 0.6 * out;
            line[at] = fresh;
            sample = float(out - 0.6 * fresh);
            if (++at == line.size()) at = 0;
        }
    }
    // Eight walls that pass the sound on to each other.
    struct Wall {
        std::vector<float> line;
        size_t at = 0;
        float keep = 0, pass = 0, smooth = 0;
    };
    std::array<Wall, 8> walls;
    for (size_t i = 0; i < 8; i++) {
        const double size = std::max(8.0, lengths[side][i] * room.size);
        walls[i].line.assign(size_t(size), 0.f);
        // The loss in one trip that adds up to 60 dB after room.time: 4153 samples with 0.8 s keep
        // about 0.47.
        const double keep = std::pow(0.001, size / rate / room.time);
        const double keep_high = std::pow(0.001, size / rate / (room.time * room.bright));
        walls[i].keep = float(keep);
        // Smaller values dull each trip more, so highs die sooner; at a brightness of 1 nothing is
        // dulled.
        walls[i].pass = float(1 - (1 - keep_high / keep) * 0.9);
    }
    Signal out = silence(length);
    const long before = samples(room.before);
    for (long i = 0; i < long(out.size()); i++) {
        const long from = i - before;
        const float entering = from >= 0 && from < long(in.size()) ? in[size_t(from)] * 0.35f : 0.f;
        float back[8], sum = 0;
        for (size_t w = 0; w < 8; w++) {
            Wall& wall = walls[w];
            wall.smooth += (wall.line[wall.at] - wall.smooth) * wall.pass;
            back[w] = wall.keep * wall.smooth;
            sum += back[w];
        }
        float heard = 0;
        for (size_t w = 0; w < 8; w++) {
            Wall& wall = walls[w];
            // Taking a quarter of the sum from each of eight walls mixes them without gain or
            // loss, so the decay depends on keep and pass alone. The factor is 2 divided by the
            // number of walls.
            wall.line[wall.at] = back[w] - sum * 0.25f + (w % 2 ? entering : -entering);
            if (++wall.at == wall.line.size()) wall.at = 0;
            heard += (w % 2 ? back[w] : -back[w]) * (side && (w / 2) % 2 ? -1.f : 1.f);
        }
        out[size_t(i)] = heard;
    }
    return out;
}

Signal in_room(const Signal& x, const Space& room, double level, double length) {
    Signal out = cut(x, length);
    add(out, tail(x, room, length), 0, level);
    return out;
}

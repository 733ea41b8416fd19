// What happens to a signal on its way: filters, distortion, levelling, and the space around it.
#pragma once
#include "sound/lib/signal.h"

// ---- filters. `sharp` is the quality factor: 0.707 is flat, more rings at the edge.

Signal low_pass(Signal x, const Curve& pitch, const Curve& sharp = 0.707);
Signal high_pass(Signal x, const Curve& pitch, const Curve& sharp = 0.707);
Signal band(Signal x, const Curve& pitch, const Curve& sharp = 1);
Signal low_pass_steep(Signal x, double pitch);
Signal high_pass_steep(Signal x, double pitch);
Signal boost(Signal x, double pitch, double decibels, double sharp = 1);  // around one pitch
Signal boost_high(Signal x, double pitch, double decibels);               // everything above

// One filter that runs sample by sample, for those who build their own.
struct Filter {
    double low = 0, mid = 0, high = 0;  // the three outputs
    void tune(double pitch, double sharp);
    void run(double x) {
        const double v3 = x - s2, v1 = a1 * s1 + a2 * v3, v2 = s2 + a2 * s1 + a3 * v3;
        s1 = 2 * v1 - s1;
        s2 = 2 * v2 - s2;
        low = v2;
        mid = k * v1;
        high = x - k * v1 - v2;
    }

private:
    double k = 1, a1 = 1, a2 = 0, a3 = 0, s1 = 0, s2 = 0;
};

// ---- strength

Signal drive(const Signal& x, double gain, double bias = 0);  // soft distortion without false overtones
Signal soft_ceiling(const Signal& x, double from, double ceiling);
Signal coarse(Signal x, int hold, double steps);  // few, rare samples: a cheap radio
Signal compress(Signal x, double threshold_decibels, double ratio, double attack, double release);
Signal limit(Signal x, double ceiling);

// ---- space

Signal comb(Signal x, double delay, double feedback, double damping = 0);
// Single echoes off walls and ground between the first and the last delay, each duller than the one before.
Signal echoes(const Signal& x, Dice& random, double first, double last, int count, double level,
              double length);

struct Space {
    double time = 0.8;    // to fall by 60 dB
    double bright = 0.4;  // share of that time for the highs
    double size = 1;
    double before = 0;  // until it answers
    double top = 6000, bottom = 120;
};
Signal tail(const Signal& x, const Space& room, double length, int side = 0);  // the answer alone
// The sound with its room, at the length that it shall have.
Signal in_room(const Signal& x, const Space& room, double level, double length);

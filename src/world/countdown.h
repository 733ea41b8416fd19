// How long something still lasts or is still to come, in 60ths of a second at normal speed. Whoever has one
// counts it down in each step, with the game speed `gs`.
#pragma once

#include <algorithm>

#include "engine/maths.h"

class Countdown {
public:
    Countdown(double steps = 0) : left(steps) {}

    bool running() const { return gt(left, 0); }
    double steps() const { return left; }

    void count(double gs) { left = std::max(0.0, left - gs); }
    // While it runs: counts, and says so. `if (pause.holds(gs)) return;`
    bool holds(double gs) {
        if (!running()) return false;
        count(gs);
        return true;
    }
    // Counts, and says so in the one step in which it runs out. `if (fuse.ends(gs)) explode();`
    bool ends(double gs) { return holds(gs) && !running(); }
    // Counts, and each time that it runs out says so and begins anew. `if (nextPuff.due(gs, 5)) puff();`
    bool due(double gs, double pause) {
        count(gs);
        if (running()) return false;
        left = pause;
        return true;
    }

private:
    double left;
};

// How a plant moves in the light wind that always blows: it rocks by some degrees with one of the slow waves.
#pragma once

#include "engine/maths.h"

struct Wobble {
    int wave = 1 + irandom(2);
    double degrees = 2 + random(4);

    double now() const;  // its turn in this frame
};

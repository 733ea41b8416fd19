// The lamps that shine in this frame.
#pragma once

#include <vector>

#include "engine/draw.h"

struct Lights {
    std::vector<DrawRecord> light;        // of the lamps that are awake, collected when the frame begins
    std::vector<DrawRecord> staticLight;  // placed with the world
};

Lights& lights();

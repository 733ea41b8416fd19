// Traffic lights: one controller in the middle of a crossing, with a signal head and a stop line for each
// arm.
#pragma once

#include "engine/instance.h"

class objRoadLightC : public Instance {
public:
    bool r = false, l = false, u = false, d = false;  // the arms that it controls
};

// What changes little by little, and then goes.
#pragma once

#include "engine/instance.h"

// Stays for `start` steps, then loses `disSpd` of its opacity in each: false when nothing is left to see.
bool hold_and_fade(Instance& self, double& start, double disSpd, double gs);

// Spare: these bring another thing to a new size or opacity, and are gone when it is there.
class objResizeObj final : public Instance {
public:
    void step() override;

    Ref<Instance> obj;
    double xscaleG = 1, yscaleG = 1;
    double share = 0.1;  // of the way that is left, in a step
};

// Spare
class objAlphaObj final : public Instance {
public:
    void step() override;

    Ref<Instance> obj;
    double alphaG = 1;
    double share = 0.1;
};

// Bring another thing to a new size or opacity, and are gone when it is there.
#pragma once

#include "engine/instance.h"

class objResizeObj final : public Instance {
public:
    void step() override;

    Ref<Instance> obj;
    double xscaleG = 1, yscaleG = 1;
    double share = 0.1;  // of the way that is left, in a step
};

class objAlphaObj final : public Instance {
public:
    void step() override;

    Ref<Instance> obj;
    double alphaG = 1;
    double share = 0.1;
};

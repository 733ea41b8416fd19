// Keys for developers that are read while they are held: the height of the light, a slow-motion brake, a fast
// clock, experience.
#pragma once

#include "engine/instance.h"

class objDebug final : public Instance {
public:
    void step() override;
};

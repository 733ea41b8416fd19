// Instances that serve developers only.
#pragma once

#include "engine/instance.h"

// Keys that are read while they are held: the height of the light, a slow-motion brake, a fast clock,
// experience.
class objDebug final : public Instance {
public:
    void step() override;
};

// Marks the paths of a new world, in front of everything. Only with `genDebug`.
class objTestObj final : public Instance {
public:
    void create() override { depth = -99999999; }
};
void mark_paths();

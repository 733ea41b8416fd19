// Marks the paths of a new world, in front of everything. Only with `genDebug`.
#pragma once

#include "engine/instance.h"

class objTestObj final : public Instance {
public:
    void create() override { depth = -99999999; }
};
void mark_paths();

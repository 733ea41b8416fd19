// The heart of a visitors' nest.
#pragma once

#include "world/entity.h"

class objVisPearl final : public objAllPar {
public:
    int clearId = 0;  // its place in the list of objectives
};

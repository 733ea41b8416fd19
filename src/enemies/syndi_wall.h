// The gate of a cage.
#pragma once

#include "world/layered.h"

class objSyndiWall final : public Layered {
public:
    int clearId = 0;  // its place in the list of objectives
};

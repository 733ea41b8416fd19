// A package that somebody hid beside a road.
#pragma once

#include "world/entity.h"

class objHiddenPack final : public objAllPar {
public:
    int clearId = 0;  // its place in the list of objectives
};

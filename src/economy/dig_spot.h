// Something is buried here.
#pragma once

#include "world/entity.h"

class objDigSpot final : public objAllPar {
public:
    int clearId = 0;  // its place in the list of objectives
};

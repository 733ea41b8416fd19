// A crystal of the visitors, guarded by the syndicate.
#pragma once

#include "world/entity.h"

class objVisCrystal final : public objAllPar {
public:
    int clearId = 0;  // its place in the list of objectives
};

// A crate with items.
#pragma once

#include "engine/maths.h"
#include "world/entity.h"

class objItemBox final : public objAllPar {
public:
    std::vector<int> item;  // their ids

    // Grenades, ammunition, a shovel, sonic charges or a bullet vest.
    void add_treasure() { item.push_back(choose(1, 7, 4, 5, 6)); }
};

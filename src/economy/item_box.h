// A crate with things for people's pockets.
#pragma once

#include <vector>

#include "combat/supply_box.h"

class objItemBox final : public SpringBox {
public:
    std::vector<int> item;  // rows of the item table, of each as many as are usually found

    // Grenades, ammunition, a shovel, sonic charges or a bullet vest.
    void add_treasure() { item.push_back(choose(1, 7, 4, 5, 6)); }

private:
    void throw_out() override;
};

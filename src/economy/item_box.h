// A crate with things for people's pockets.
#pragma once

#include <vector>

#include "combat/supply_box.h"
#include "people/items.h"

class objItemBox final : public SpringBox {
public:
    objItemBox() { pushesAdd = true; }

    std::vector<ItemId> item;  // of each as many as are usually found; none once it was opened
    int clearId = -1;          // of the cage around it

    // No shovel: everybody has one, and a second one only fills a pocket.
    void add_treasure() {
        item.push_back(choose(ItemId::grenade, ItemId::ammunition, ItemId::sonido, ItemId::vest));
    }

private:
    void throw_out() override;
};

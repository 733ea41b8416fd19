/*
 * Looks up the fixed facts of an item by its id.
 */
#include "economy/items.h"

#include "sprites/economy.h"

#include <array>

const Item& item_kind(int id) {
    // Rows stand in the order of ItemId, because the id is the index.
    static constexpr std::array<Item, item_count> items = {{
        {},
        {"Grenade", spr::item_grenade, 10, 3, 2},
        {"Syndicard", spr::item_syndicard, 1, 1, 10},
        {"Silver Key", spr::item_silver_key, 10, 1, 5},
        {"Shovel", spr::item_shovel, 1, 1, 5},
        {"Sonido", spr::item_sonic, 10, 3, 5},
        {"Bullet Vest", spr::item_vest, 1, 1, 5},
        {"Ammunition", spr::item_ammo, 3, 1, 5},
    }};
    // Ids out of range get the blank entry of item_none.
    return items[id > 0 && id < item_count ? static_cast<std::size_t>(id) : 0];
}

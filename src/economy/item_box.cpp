#include "economy/item_box.h"

#include <utility>

#include "economy/item_pickup.h"
#include "people/items.h"
#include "world/objectives.h"

// In a fan.
void objItemBox::throw_out() {
    Objectives::clear(objectives().totPrison, clearId);
    constexpr double apart = 33;
    double beside = -apart * (static_cast<double>(item.size()) - 1) / 2;
    for (const ItemId id : std::exchange(item, {})) {
        auto& thing = eject<objEjectItem>(beside);
        thing.item = id;
        thing.am = item_kind(id).found;
        beside += apart;
    }
}

/*
 * Empties a crate: clears the cage around it, if it had one, and throws its things out side by
 * side.
 */
#include "economy/item_box.h"

#include <utility>

#include "economy/item_pickup.h"
#include "effects/text_boxes.h"
#include "people/items.h"
#include "world/objectives.h"

// In a fan.
void objItemBox::throw_out() {
    if (clearId >= 0) {
        Objectives::clear(objectives().totPrison, clearId);
        show_text({.text = "Cage " + objectives().cages().tally(),
                   .x = x,
                   .y = y - 64,
                   .bottom = c_red,
                   .time = 150});
    }
    constexpr double apart = 33;
    // Centred on the crate: three things go to -33, 0 and 33, a single one to 0.
    double beside = -apart * (static_cast<double>(item.size()) - 1) / 2;
    // The list is emptied as it is read, so nothing is thrown out twice.
    for (const ItemId id : std::exchange(item, {})) {
        auto& thing = eject<objEjectItem>(beside);
        thing.item = id;
        thing.am = item_kind(id).found;
        beside += apart;
    }
}

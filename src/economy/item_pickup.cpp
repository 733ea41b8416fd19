/*
 * Lets things lie on the ground and get into people's pockets. A touch takes one if there is room;
 * otherwise use() swaps it for the chosen one, and both ways end in be_pocketed(). Things thrown
 * from a box become such pickups where they land, and the fallen leave theirs through the same
 * drop_item().
 */
#include "economy/item_pickup.h"

#include "combat/item_weapon.h"
#include "people/human.h"
#include "people/items.h"
#include "players/action_probe.h"
#include "players/hud.h"

void objItemItem::create() {
    objItemPar::create();
    // Only a start, so that it has an icon; drop_item() puts the real thing in its place.
    hold(ItemId::grenade, 1);
    image_index = choose(0, 1);
    image_speed = 0;
}

void objItemItem::hold(ItemId id, int count) {
    getitem = id;
    getam = count;
    sprite_index = item_kind(id).icon;
}

void objItemItem::contact(GameObject& by) {
    io = by;
    objHuman* person = as<objHuman>(&by);
    // The dead touch things too, but do not take them.
    const bool takes = person && !person->by_ai() && gt(person->hp, 0);
    if (takes && add_item(*person, getitem, getam) >= 0) be_pocketed();
}

// Changes places with the chosen one, if nothing else has answered.
void objItemItem::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (!person || person->by_ai()) return;
    const auto name = [](ItemId id) { return std::string(item_kind(id).name); };
    const ItemSlot& given = person->item[static_cast<std::size_t>(person->itemCur)];
    const bool has_room = find_room(*person, getitem, getam) >= 0;
    if (!has_room && given.id == getitem) return;  // that pocket is full of them
    if (!probe.claim(Turn::leftovers, has_room ? "Take" : "Swap " + name(given.id) + " for " + name(getitem)))
        return;
    io = by;
    if (add_item(*person, getitem, getam) < 0) {
        ItemSlot& chosen = person->item[static_cast<std::size_t>(person->itemCur)];
        // Dropped before the slot is overwritten, and where this pickup first lay, not where it is
        // now.
        drop_item({xstart, ystart}, chosen.id, chosen.count);
        chosen = {getitem, getam};
        hud().refresh();
    }
    be_pocketed();
}

void objItemItem::be_pocketed() {
    be_taken({.flash = 0.8,
              .text = std::string(item_kind(getitem).name) + "  +" + std::to_string(getam),
              .size = 1,
              .above = 48});
}

SpriteId objEjectItem::picture() const { return item_kind(item).icon; }
void objEjectItem::land() { drop_item(position(), item, am); }

objItemItem& drop_item(Vec2 at, ItemId id, int count) {
    auto& item = instance_create<objItemItem>(at.x, at.y);
    item.hold(id, count);
    return item;
}

void leave_belongings(HumanTraits& fallen, int player, Vec2 at) {
    leave_weapons(fallen, player, at);
    // The slot is looked up anew after each card is spent, until none is found, so it does not
    // matter how spending changes the pockets.
    for (int slot; (slot = find_item(fallen, ItemId::syndicard)) >= 0; spend_item(fallen, slot))
        drop_item(at, ItemId::syndicard);
}

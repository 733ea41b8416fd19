#include <algorithm>

#include "people/human_record.h"
#include "people/items.h"
#include "players/hud.h"

int find_item(const HumanTraits& person, ItemId id) {
    for (int slot = 0; slot < person.maxItems; ++slot)
        if (person.item[static_cast<std::size_t>(slot)].id == id) return slot;
    return -1;
}

// On a pile that has room for all of them, else in an empty pocket, however many they are.
int find_room(const HumanTraits& person, ItemId id, int count) {
    int slot = 0;
    const auto fits = [&](const ItemSlot& pile) {
        return pile.id == id && pile.count + count <= item_kind(id).stack;
    };
    while (slot < person.maxItems && !fits(person.item[static_cast<std::size_t>(slot)])) ++slot;
    return slot < person.maxItems ? slot : find_item(person, ItemId::none);
}

int add_item(HumanTraits& person, ItemId id, int count) {
    const int slot = find_room(person, id, count);
    if (slot < 0) return slot;
    ItemSlot& pile = person.item[static_cast<std::size_t>(slot)];
    pile = {id, pile.count + count};
    hud().refresh();
    return slot;
}

// An empty pocket is filled by those behind it. What was chosen stays so. If it was the last of its kind, an
// empty pocket is chosen: no key ever uses what its player hasn't chosen.
void spend_item(HumanTraits& person, int slot) {
    hud().refresh();
    const auto spent = person.item.begin() + slot, end = person.item.begin() + person.maxItems;
    const ItemId kind = spent->id;
    if (--spent->count > 0) return;
    std::move(spent + 1, end, spent);
    *(end - 1) = {};
    int& chosen = person.itemCur;
    if (chosen == slot) {
        const int more = find_item(person, kind);
        chosen = more >= 0 ? more : find_item(person, ItemId::none);
    } else if (chosen > slot) {
        --chosen;
    }
}

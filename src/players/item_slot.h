// A pocket, and what it holds.
#pragma once

enum class ItemId : int;  // people/items.h

struct ItemSlot {
    ItemId id{};  // none
    int count = 0;
    bool operator==(const ItemSlot&) const = default;
};

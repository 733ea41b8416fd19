// What people carry in their pockets.
#pragma once

#include <string_view>

#include "engine/ids.h"

struct Item {
    std::string_view name;
    SpriteId icon;
    int stack = 1;  // so many fit into a pocket that holds some already
    int found = 1;  // in a box
    int price = 0;
};
inline constexpr int item_count = 8;
const Item& item_kind(int id);  // row 0 is nothing

class objHuman;

enum class ItemUse : unsigned char { held, pressed, released };
void use_item(objHuman& person, int item, ItemUse key);  // a row of the item table; 0 does nothing
void spend_item(objHuman& person, int slot);             // one of those in a pocket
void use_shovel(objHuman& person);

void play_gesture(objHuman& person);  // digs, or holds the device of an open menu: its customA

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
enum ItemId : int {
    item_none,
    item_grenade,
    item_syndicard,
    item_silver_key,
    item_shovel,
    item_sonido,
    item_vest,
    item_ammunition,
    item_count
};
const Item& item_kind(int id);

class objHuman;

// ---- Pockets: full ones first, then empty ones
int add_item(objHuman& person, int id, int count);  // gives the slot that took them all, -1 if there is none
int find_item(const objHuman& person, int id);      // gives the first slot that holds one, or -1
void spend_item(objHuman& person, int slot);        // one of those in it

enum class ItemUse : unsigned char { held, pressed, released };
void use_item(objHuman& person, int item, ItemUse key);
void use_shovel(objHuman& person);

void play_gesture(objHuman& person);  // digs, or holds the device of an open menu: its customA

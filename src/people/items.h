// What people carry in their pockets.
#pragma once

#include <string_view>

#include "engine/ids.h"

// Saved people name what they carry by these numbers.
enum class ItemId : int { none, grenade, syndicard, silverKey, shovel, sonido, vest, ammunition, count };

class objHuman;
struct HumanTraits;
enum class ItemUse : unsigned char { held, pressed, released };

struct Item {
    ItemId id;
    std::string_view name;
    SpriteId icon;
    std::string_view purpose;
    int stack = 1;  // so many fit into a pocket that holds some already
    int found = 1;  // in a box
    int price = 0;
    void (*use)(objHuman& person, ItemUse key) = nullptr;  // follows the key
};
const Item& item_kind(ItemId id);

// ---- Pockets: full ones first, then empty ones
// Both give the slot that takes them all, -1 if there is none.
int find_room(const HumanTraits& person, ItemId id, int count);
int add_item(HumanTraits& person, ItemId id, int count);
int find_item(const HumanTraits& person, ItemId id);  // gives the first slot that holds one, or -1
void spend_item(HumanTraits& person, int slot);       // one of those in it

void use_item(objHuman& person, ItemId item, ItemUse key);
void use_shovel(objHuman& person);

void play_gesture(objHuman& person);  // digs, or holds the device of an open menu: its customA

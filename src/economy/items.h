// What people carry in their pockets.
#pragma once

class objHuman;

enum class ItemUse : unsigned char { held, pressed, released };
void use_item(objHuman& person, int item, ItemUse key);  // a row of the item table; 0 does nothing

void play_gesture(objHuman& person);  // digs, or holds the device of an open menu: its customA

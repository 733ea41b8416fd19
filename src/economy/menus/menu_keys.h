// What the players' menus have in common: keys and buttons, and their sounds.
#pragma once

#include "players/controls.h"
#include "world/entity.h"

// How far a pair of controls moves a selection in this step: -1, 0 or 1. A push of the left stick counts as
// left, right, up or down.
int menu_way(int player, Control back, Control on);
// Moves a selection with them. From left to right it goes round. Up and down it ticks also at its ends, but
// there the press is left to others, who close the menu.
void select(int& selected, int count, int player, Control back, Control on);
// In a house: the action key. Who presses it again on his way in has seen nothing yet, and means the door.
bool has_chosen(const GameObject& customer);
void play_menu_sound(SoundId sound);
inline void stand_still(GameObject& customer) { customer.acting().hmove = customer.acting().vmove = 0; }

// What the menus over a player's panel have in common: keys and buttons, sounds, letters, icons.
#pragma once

#include <span>

#include "engine/draw.h"
#include "players/controls.h"
#include "world/entity.h"

// How far a pair of controls moves a selection in this step: -1, 0 or 1.
inline int menu_way(int player, Control back, Control on) {
    return control_pressed(player, on) - control_pressed(player, back);
}
// Moves a selection with them. It stays inside and ticks also at its ends, but there the press is left to
// others.
void select(int& selected, int count, int player, Control back, Control on);
void play_menu_sound(SoundId sound);
inline void stand_still(GameObject& customer) { customer.acting().hmove = customer.acting().vmove = 0; }

void draw_menu_text(Vec2 at, const Text& text, Color colour, double size = 1, double widest = 1e9);
void draw_menu_price(SpriteId icon, Vec2 at, int amount, Color colour, Color tint = c_white,
                     double angle = 90);

// What lies under a menu. It tells how to leave.
void draw_menu_panel(Vec2 middle, int player);       // of shops and houses
void draw_menu_drawer(Vec2 lowest_row, int player);  // with a grid of icons

// Rows of icons in their niches, the first row lowest.
struct MenuCell {
    SpriteId icon;
    Color colour;
    bool locked = false, chosen = false;
    Color outline = c_black;
};
void draw_menu_grid(Vec2 lowest, int columns, std::span<const MenuCell> cells);

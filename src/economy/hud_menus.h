// The menus over a player's panel: build, weapon shop, skills, home. They step while they are open.
#pragma once

#include "world/entity.h"

void con_step_build(GameObject& customer);
void con_step_wep(GameObject& customer);
void con_step_skills(GameObject& customer);
void con_step_home(GameObject& customer);

// Over the middle of the player's panel, as far as the menu has slid in. It covers the panel, but not while
// its player walks about with what is to be placed.
bool menu_covers_panel(int player);
void con_draw_build(Vec2 panel, int player);
void con_draw_wep(Vec2 panel, int player);
void con_draw_skills(Vec2 panel, int player);
void con_draw_home(Vec2 panel, int player);

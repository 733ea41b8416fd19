// What falls to the ground for players to pick up.
#pragma once

#include "world/entity.h"

void drop_cash(Vec2 at);
void drop_car_key(Vec2 at, GameObject& car);
void drop_item(Vec2 at, int item);  // one of a row of the item table
void drop_cell(Vec2 at);            // power for what players build

// What broken things leave behind.
void drop_wood(Vec2 at, double angle);
void drop_stone(Vec2 at, Color colour);
void drop_tools(Vec2 at);

// Flights of the players' ship that it makes by itself.
#pragma once

#include "world/entity.h"

void fly_ship_to(GameObject& ship, Vec2 goal);  // unless it already flies somewhere
void lower_ship(GameObject& ship, bool low);    // into the pit of the hangar, or back: its layer and shadow
void replace_ship(Vec2 at);                     // a new one, unless a player is aboard the present one

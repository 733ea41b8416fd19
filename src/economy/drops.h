// What falls to the ground for players to pick up.
#pragma once

#include "world/entity.h"

void drop_cash(Vec2 at);
void drop_car_key(Vec2 at, GameObject& car);

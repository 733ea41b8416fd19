// The car that drives the players into a new world: up the road to its middle, with everybody aboard and
// nobody's hands on the wheel. When it has let them out it calls players_arrived().
#pragma once

#include "world/grid.h"

void spawn_start_car(bool near);        // near: they are almost there
bool is_beside_way_in(CellIndex cell);  // too close for anything that kills

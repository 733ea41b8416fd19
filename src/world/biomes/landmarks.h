// What all districts of houses have: places that players look for, parked cars, courts. `front` is the
// direction of the road.
#pragma once

#include "world/biomes/cell_frame.h"

struct Blueprint;

void put_parking(const CellFrame& at);  // beside a road
void put_court(const CellFrame& at);

// Nobody needs two of them in one street: they say no if another one is near.
bool put_filling_station(const CellFrame& at, int front);
bool put_hospital(const CellFrame& at, int front, int ruin, const Blueprint* blueprint);
bool put_restaurant(const CellFrame& at, int front);
bool put_weapon_store(const CellFrame& at, int front);
bool put_tool_store(const CellFrame& at, int front);

// What all districts of houses have: places that players look for, parked cars, courts. `front` is the
// direction of the road.
#pragma once

#include "world/biomes/cell_frame.h"

struct Blueprint;

void put_parking(const CellFrame& at);  // beside a road
void put_court(const CellFrame& at);
void put_filling_station(const CellFrame& at, int front);
void put_hospital(const CellFrame& at, int front, int ruin, const Blueprint* blueprint);
void put_restaurant(const CellFrame& at, int front);
void put_weapon_store(const CellFrame& at, int front);
void put_tool_store(const CellFrame& at, int front);

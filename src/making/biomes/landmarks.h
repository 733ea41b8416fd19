// What all districts of houses have: places that players look for, parked cars, courts.
#pragma once

#include "making/biomes/cell_frame.h"

void put_parking(const CellFrame& at);  // beside a road

// Nobody needs two of them in one street: they say no if another one is near.
bool put_court(const CellFrame& at);
bool put_filling_station(const CellFrame& at);
bool put_hospital(const CellFrame& at);
bool put_restaurant(const CellFrame& at);
bool put_weapon_store(const CellFrame& at);
bool put_tool_store(const CellFrame& at);

void clear_doorways();  // lamps and hydrants of the street stand beside the doors of shops

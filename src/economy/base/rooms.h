// How the home base is dug out of the rock, room by room. A room runs from its entrance cell towards
// `facing`: 0, 90, 180 or 270.
#pragma once

#include "world/grid.h"

// What lies in a cell, and the walls that stand in it.
struct BaseCell {
    short floor = 0;  // tile of the floor's atlas
    Color colour = c_white;
    int walls = -1;    // frame of `base_wall`, -1 for none
    double angle = 0;  // of the walls
    Color paint = c_white;
    SpriteId decor;
};

void set_base_generic(CellIndex at, const BaseCell& cell);
void set_base_empty(CellIndex at, short floor, Color colour);  // takes walls and decoration away

void set_base_main(int facing);                          // everything, around the middle
void set_base_embark(CellIndex middle, int facing);      // where the map stands, across `facing`
void set_base_garage(CellIndex entrance, int facing);    // the hangar: a bay for each player
void set_base_rectroom(CellIndex entrance, int facing);  // Spare: a room without a use

void lay_out_base();  // of a new game

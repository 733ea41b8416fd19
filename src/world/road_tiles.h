// Which piece of road a cell shows.
#pragma once

#include "world/grid.h"

// A piece of the road atlas, 0 to 3 across and 0 or 1 down in its style's two rows, and how it is mirrored.
struct RoadPiece {
    int column = 0, row = 0;
    int xs = 1, ys = 1;
};

// Does the road of a cell go on to the next one in this direction? One of the two is 1 or -1, the other 0.
bool road_leads(const Cell& cell, int right, int down);

// Do cars drive here? Both sides of a road cell are pavement.
bool on_carriageway(double x, double y);

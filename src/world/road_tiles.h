// Which piece of road a cell shows.
#pragma once

#include "world/grid.h"

// A piece of the road atlas, 0 to 3 across and 0 or 1 down in its style's two rows, and how it is mirrored.
struct RoadPiece {
    int column = 0, row = 0;
    int xs = 1, ys = 1;
};

// Does a thing that could be removed lie across the way between two road cells?
bool joint_is_cut(CellIndex from, CellIndex to);

// Joins a road cell to its neighbours: notes in the grid where the road leads, and sets the traffic lights of
// a crossing. A removable thing that lies across a joint cuts it, unless `cut_joints` is off.
RoadPiece road_tile(int i, int j, bool cut_joints = true);

// Do cars drive here? Both sides of a road cell are pavement.
bool on_carriageway(double x, double y);

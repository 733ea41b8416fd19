// How road cells are joined to their neighbours.
#pragma once

#include "world/road_tiles.h"

// Does a thing that could be removed lie across the way between two road cells?
bool joint_is_cut(CellIndex from, CellIndex to);

// Joins a road cell to its neighbours: notes in the grid where the road leads, and sets the traffic lights of
// a crossing. A removable thing that lies across a joint cuts it. In a saved level the road leads where it
// did.
RoadPiece road_tile(int i, int j, bool as_saved);

// Neither a street nor a track is only a few cells long, and streets end where they are straight. Districts
// lay their own roads, so this comes after them.
void even_out_roads();

// The ground of the whole world as triangles, each layer drawn with one call: floor, roads, painted marks,
// and the relief of each for the light. The tiles come from `atlas_floor`, `atlas_overlay` and `atlas_road`.
#pragma once

#include <vector>

#include "engine/maths.h"
#include "world/road_tiles.h"

// Makes the meshes in look() from the grid. A piece for each cell of its list of roads. The ground is darker
// and browner under trees.
void build_ground_meshes(std::vector<RoadPiece> road_pieces, const std::vector<Vec2>& trees = {});

// Cars stand at `at`, beside a track that lies in this direction: the grass there is worn away.
void wear_layby(Vec2 at, double to_track);

// Spare: only the part of it that is in view, without the meshes. The result are the cells that were drawn.
// Marks on closed ground wait for the next picture, which shows them above people.
std::vector<CellIndex> draw_grid_base();   // the floor
std::vector<CellIndex> draw_grid_world();  // paved roads

// The ground of the whole world as triangles, each layer drawn with one call: floor, roads, painted marks,
// and the relief of each for the light. The tiles come from `atlas_floor`, `atlas_overlay` and `atlas_road`.
#pragma once

#include <span>

#include "world/road_tiles.h"

// Makes the meshes in look() from the grid. A piece for each cell of its list of roads.
void build_ground_meshes(std::span<const RoadPiece> road_pieces);

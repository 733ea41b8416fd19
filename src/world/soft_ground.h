// Natural ground is soft: its colours run into each other where two districts meet. Only such ground has
// beaches. Streets, yards and plazas end at their border.
#pragma once

#include <optional>

#include "engine/color.h"
#include "world/grid.h"

inline bool is_soft(const Cell& cell) { return !cell.block && (cell.shoreSpr || cell.roadSpr == 0); }

// The beach that goes with how the ground is painted, also where the cell has none.
SpriteId shore_of(const Cell& cell);

// At any place, measured in cells, for ground that is painted as that of a `shore`. Nothing where no soft
// ground touches it.
std::optional<Color> soft_ground_colour(double i, double j, SpriteId shore);
// For a beach, which lies on a cell of water: goes on from the land around it.
Color beach_colour(double i, double j);
bool beach_has_one_colour(int i, int j);  // all over its cell

// The same of roads, which mix with those of their own style.
std::optional<Color> road_colour(double i, double j, int style);

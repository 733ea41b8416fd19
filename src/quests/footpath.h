// Ways for players who don't keep to the roads.
#pragma once

#include <vector>

#include "engine/maths.h"

// The corners at which they turn, and the goal.

// On foot, past houses, high fences and water, unless he swims. Empty: none leads there.
std::vector<Vec2> find_footpath(Vec2 from, Vec2 to, bool swims = false);

// By boat, to the bank nearest to the goal.
std::vector<Vec2> find_waterway(Vec2 from, Vec2 to);

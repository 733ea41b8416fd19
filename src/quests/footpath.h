// Ways for players on foot, past houses, high fences and water.
#pragma once

#include <vector>

#include "engine/maths.h"

// The corners at which it turns, and the goal. Empty: none leads there.
std::vector<Vec2> find_footpath(Vec2 from, Vec2 to);

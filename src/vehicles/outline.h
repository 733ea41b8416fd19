// The rim of a body, for sparks, dents and blows that meet it somewhere.
#pragma once

#include <vector>

#include "engine/ids.h"
#include "engine/maths.h"

// Points along the edge of a sprite's mask, 8 px apart, as for a body that faces right. Worked out once.
const std::vector<Vec2>& outline_of(SpriteId sprite, double scale);

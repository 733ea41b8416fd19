// The dark plate that words lie on, so that they are read on any ground: as large as they need, with the same
// corners everywhere.
#pragma once

#include "engine/maths.h"

void draw_plate(const Rect& place, double alpha);

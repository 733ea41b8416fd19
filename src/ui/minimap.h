// The round map in the upper right corner: what lies around the camera, and who is about.
#pragma once

#include "engine/maths.h"
#include "engine/view.h"

inline constexpr double minimap_radius = 150;
inline constexpr Vec2 minimap_middle{gui_width - 16 - minimap_radius, 16 + minimap_radius};

void draw_minimap();

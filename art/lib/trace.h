// Finds the shape that collides in what was painted.
#pragma once
#include <vector>

#include "art/lib/picture.h"
#include "engine/sprite_data.h"

// 1 to 4 convex polygons of up to 8 corners that cover the opaque texels, in texels from the upper left
// corner.
std::vector<MaskPolygon> trace(const Picture& picture);

// A convex outline, clockwise, with no more corners than a mask may have: the ones that keep the most area.
MaskPolygon largest_inside(std::vector<MaskPoint> outline);

// The polygons with the edges of the box round them.
MaskShape mask_of(std::vector<MaskPolygon> polygons);

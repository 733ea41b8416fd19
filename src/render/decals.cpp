#include "render/decals.h"

#include <cmath>

void add_decal(const DrawRecord& decal) {
    const double i = std::floor(decal.x / Decals::decGridCellSz),
                 j = std::floor(decal.y / Decals::decGridCellSz);
    const bool inside = i >= 0 && j >= 0 && i < Decals::decGridSz && j < Decals::decGridSz;
    if (inside && sprite_exists(decal.sprite))
        decals().at(static_cast<int>(i), static_cast<int>(j)).push_back(decal);
}

#include "effects/decals.h"

#include <cmath>

#include "world/game_flow.h"

void add_decal(const DrawRecord& decal) {
    const double i = std::floor(decal.x / Decals::decGridCellSz),
                 j = std::floor(decal.y / Decals::decGridCellSz);
    const bool inside = i >= 0 && j >= 0 && i < Decals::decGridSz && j < Decals::decGridSz;
    if (!inside || !sprite_exists(decal.sprite)) return;
    const std::size_t cell = static_cast<std::size_t>(i * Decals::decGridSz + j);
    std::vector<DrawRecord>& here = decals().cells[cell];
    std::size_t& own = decals().worlds_own[cell];
    if (!game_flow().ready)
        ++own;
    else if (here.size() >= own + Decals::most)
        here.erase(here.begin() + static_cast<std::ptrdiff_t>(own));
    here.push_back(decal);
}

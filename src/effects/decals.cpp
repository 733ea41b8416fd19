#include "effects/decals.h"

#include <algorithm>
#include <cmath>

#include "world/game_flow.h"

namespace {

// Number of the cell, -1 outside the world.
int cell_at(double x, double y) {
    const double i = std::floor(x / Decals::decGridCellSz), j = std::floor(y / Decals::decGridCellSz);
    const bool inside = i >= 0 && j >= 0 && i < Decals::decGridSz && j < Decals::decGridSz;
    return inside ? static_cast<int>(i * Decals::decGridSz + j) : -1;
}

void add_to(std::size_t cell, const DrawRecord& decal) {
    std::vector<DrawRecord>& here = decals().cells[cell];
    std::size_t& own = decals().worlds_own[cell];
    if (!game_flow().ready)
        ++own;
    else if (here.size() >= own + Decals::most)
        here.erase(here.begin() + static_cast<std::ptrdiff_t>(own));
    here.push_back(decal);
}

}  // namespace

void add_decal(const DrawRecord& decal) {
    const int cell = cell_at(decal.x, decal.y);
    if (cell >= 0 && sprite_exists(decal.sprite)) add_to(static_cast<std::size_t>(cell), decal);
}

void add_body(std::span<const DrawRecord> parts) {
    const int place = cell_at(parts.front().x, parts.front().y);
    if (place < 0) return;
    const auto cell = static_cast<std::size_t>(place);
    std::vector<DrawRecord>& here = decals().cells[cell];
    const auto first = here.begin() + static_cast<std::ptrdiff_t>(decals().worlds_own[cell]);
    const auto begins_body = [&](const DrawRecord& mark) { return mark.sprite == parts.front().sprite; };
    if (std::count_if(first, here.end(), begins_body) >= Decals::most_bodies) {
        const auto oldest = std::find_if(first, here.end(), begins_body);
        here.erase(oldest, oldest + static_cast<std::ptrdiff_t>(parts.size()));
    }
    for (const DrawRecord& part : parts) add_to(cell, part);
}

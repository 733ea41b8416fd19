#include "effects/decals.h"

#include <algorithm>
#include <cmath>

#include "effects/world_view.h"
#include "sprites/effects.h"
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

// Its pool is the first of its marks.
void carry_away(const Decals::Body& body) {
    std::vector<DrawRecord>& here = decals().cells[static_cast<std::size_t>(cell_at(body.x, body.y))];
    const auto pool = std::ranges::find_if(here, [&body](const DrawRecord& mark) {
        return mark.sprite == spr::decal_blood && mark.x == body.x && mark.y == body.y;
    });
    if (here.end() - pool >= body_parts) here.erase(pool, pool + body_parts);
}

}  // namespace

void add_decal(const DrawRecord& decal) {
    const int cell = cell_at(decal.x, decal.y);
    if (cell >= 0 && sprite_exists(decal.sprite)) add_to(static_cast<std::size_t>(cell), decal);
}

void add_body(std::span<const DrawRecord, body_parts> parts) {
    const DrawRecord& pool = parts.front();
    const int place = cell_at(pool.x, pool.y);
    if (place < 0) return;
    const auto cell = static_cast<std::size_t>(place);
    std::vector<Decals::Body>& bodies = decals().bodies;
    const auto lies_here = [place](const Decals::Body& body) { return cell_at(body.x, body.y) == place; };
    if (std::ranges::count_if(bodies, lies_here) >= Decals::most_bodies) {
        const auto oldest = std::ranges::find_if(bodies, lies_here);
        carry_away(*oldest);
        bodies.erase(oldest);
    }
    for (const DrawRecord& part : parts) add_to(cell, part);
    bodies.push_back({pool.x, pool.y});
}

void carry_bodies_away(double gs) {
    std::erase_if(decals().bodies, [gs](Decals::Body& body) {
        body.lies.count(gs);
        if (body.lies.running() || !world_view().is_far_from({body.x, body.y})) return false;
        carry_away(body);
        return true;
    });
}

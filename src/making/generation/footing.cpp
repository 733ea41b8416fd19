/*
 * Lays a grid of places over the world, shuts those under water or solid things, and counts
 * outwards from all roads how many steps away each open place lies. The later questions turn a
 * position into its place and read that count, so whatever is built after a Footing is unknown to
 * it.
 */
#include "making/generation/footing.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "world/entity.h"

namespace {

constexpr int place = 32, places = 256 / place;  // a person fits into one, and so many lie along a cell

// What can be leapt over leaves its places open, so a plot behind such a thing still counts as
// reached.
bool stops_people(const objAllPar& one) {
    return one.typeCollision && one.typePar == TypePar::fixed && !one.typeJumpOver;
}

}  // namespace

// The gaps between houses run along the edges of cells: these have to lie in the middle of places.
Footing::Footing(bool swimming) {
    const WorldGrid& grid = world_grid();
    // The grid begins half a place before the world, which takes one place more per side than the
    // cells hold.
    const int side = grid.gridSz * places + 1;
    ground = mp_grid_create(-place / 2.0, -place / 2.0, side, side, place, place);
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j)
            if (grid.at(i, j).water && !swimming)
                mp_grid_add_rectangle(ground, i * 256, j * 256, i * 256 + 255, j * 256 + 255);
    for (const objAllPar& one : instances<objAllPar>())
        if (stops_people(one)) mp_grid_add_instances(ground, one);

    steps.resize(ground.blocked.size());
    std::vector<CellIndex> reached, next;
    // A place keeps the first number it gets. Rounds go outwards one step at a time, so that is
    // also the smallest.
    const auto visit = [&](int column, int row, int way) {
        if (!ground.is_free(column, row)) return;
        std::uint16_t& here = steps[static_cast<std::size_t>(row * side + column)];
        if (here > 0) return;
        here = static_cast<std::uint16_t>(way);
        next.push_back({column, row});
    };
    // Starts at the centre of a road cell: cell 2 gives place 2 * 8 + 4 = 20, and 20 * 32 = 640 =
    // 2 * 256 + 128.
    for (const CellIndex road : grid.road)
        visit(road.i * places + places / 2, road.j * places + places / 2, 1);
    for (int way = 2; !next.empty(); ++way) {
        std::swap(reached, next);
        next.clear();
        for (const CellIndex at : reached) {
            visit(at.i + 1, at.j, way);
            visit(at.i - 1, at.j, way);
            visit(at.i, at.j + 1, way);
            visit(at.i, at.j - 1, way);
        }
    }
}

CellIndex Footing::place_of(Vec2 at) const {
    return {static_cast<int>((at.x - ground.left) / place), static_cast<int>((at.y - ground.top) / place)};
}

int Footing::steps_to(CellIndex at) const {
    return ground.is_free(at.i, at.j) ? steps[static_cast<std::size_t>(at.j * ground.columns + at.i)] : 0;
}

// Goes back to the road, always nearer to it.
bool Footing::reaches_past(Vec2 at, Vec2 middle, double half) const {
    // Follows one falling line of steps, such as 3, 2, 1, and takes no detour. The starting place
    // itself may lie in the square.
    CellIndex here = place_of(at);
    while (steps_to(here) > 1) {
        const CellIndex before = here;
        for (const int way : {0, 90, 180, 270}) {
            const CellIndex next = ahead(before, way);
            const Vec2 off = ground.centre(next.i, next.j) - middle;
            if (steps_to(next) == steps_to(before) - 1 && std::max(std::abs(off.x), std::abs(off.y)) > half)
                here = next;
        }
        if (here == before) return false;
    }
    return steps_to(here) == 1;
}

bool Footing::is_free(Vec2 at) const {
    const Cell cell = world_grid().look_at(at.x, at.y);
    return !cell.clear && cell.over < 0 && reaches(at);
}

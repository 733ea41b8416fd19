#include "quests/footpath.h"

#include <algorithm>
#include <limits>
#include <optional>
#include <utility>

#include "engine/activation.h"
#include "engine/path_grid.h"
#include "world/entity.h"
#include "world/grid.h"

namespace {

constexpr double cell = WalkingGround::cell;

// Low fences are leapt over, and what moves may be gone before a player is there.
PathGrid ground_around(Vec2 from, Vec2 to, bool swims) {
    const double margin = swims ? 1024 : 512;
    const auto is_forbidden = [](const Cell& at) { return at.forbidden(); };
    const auto is_forbidden_or_wet = [](const Cell& at) {
        return at.forbidden() || (at.water && at.roadSpr < 0);
    };
    auto [area, ground] = walking_ground(from, to, margin, swims ? is_forbidden : is_forbidden_or_wet);
    for (const Instance* one : instances_within(area))
        if (is<objObstaclePar>(*one) && !static_cast<const objAllPar*>(one)->typeJumpOver)
            mp_grid_add_instances(ground, *one);
    return ground;
}

bool is_open(const PathGrid& ground, Vec2 at) {
    return ground.is_free(static_cast<int>((at.x - ground.left) / ground.cell_width),
                          static_cast<int>((at.y - ground.top) / ground.cell_height));
}

bool is_open_between(const PathGrid& ground, Vec2 from, Vec2 to) {
    const double length = point_distance(from, to);
    for (double way = 0; way < length; way += ground.cell_width / 4)
        if (!is_open(ground, from + (to - from) * (way / length))) return false;
    return true;
}

// Who leans against a fence stands in a blocked cell: the way begins beside him, on his side of it.
std::optional<Vec2> step_off(const PathGrid& ground, Vec2 from) {
    for (const double reach : {0.0, cell, 2 * cell})
        for (double way = 0; way < 360; way += 45) {
            const Vec2 at = from + polar(reach, way);
            if (is_open(ground, at) && !collision_line<objObstaclePar>(from.x, from.y, at.x, at.y)) return at;
        }
    return {};
}

// Only where it turns, and the goal itself.
std::vector<Vec2> corners_of(const std::vector<Vec2>& path, const PathGrid& ground, Vec2 goal) {
    std::vector<Vec2> corners;
    Vec2 last = path.front();
    for (std::size_t i = 1; i < path.size(); ++i) {
        if (is_open_between(ground, last, path[i])) continue;
        last = path[i - 1];
        corners.push_back(last);
    }
    corners.push_back(goal);
    return corners;
}

}  // namespace

std::vector<Vec2> find_footpath(Vec2 from, Vec2 to, bool swims) {
    PathGrid ground = ground_around(from, to, swims);
    mp_grid_clear_rectangle(ground, to.x, to.y, to.x, to.y);
    const std::optional<Vec2> start = step_off(ground, from);
    const auto found = start ? mp_grid_path(ground, *start, to, true) : std::nullopt;
    return found ? corners_of(*found, ground, to) : std::vector<Vec2>{};
}

std::vector<Vec2> find_waterway(Vec2 from, Vec2 to) {
    constexpr double size = 256;
    const WorldGrid& world = world_grid();
    const auto centre = [](CellIndex cell) { return Vec2{cell_pos(cell.i), cell_pos(cell.j)}; };
    PathGrid sea = mp_grid_create(0, 0, world.gridSz, world.gridSz, size, size);
    std::fill(sea.blocked.begin(), sea.blocked.end(), true);
    struct Reached {
        CellIndex cell;
        double way = 0;
    };
    std::vector<Reached> reached{{{pos_cell(from.x), pos_cell(from.y)}}};
    CellIndex bank = reached.front().cell;
    double least = std::numeric_limits<double>::infinity();
    for (std::size_t next = 0; next < reached.size(); ++next) {
        const Reached here = reached[next];
        constexpr double on_foot = 2;  // so much slower than a boat
        const double whole = here.way + on_foot * point_distance(centre(here.cell), to);
        if (whole < least) bank = here.cell, least = whole;
        for (const CellIndex step : {CellIndex{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const CellIndex cell{here.cell.i + step.i, here.cell.j + step.j};
            if (!world.inside(cell.i, cell.j) || !world.at(cell.i, cell.j).water) continue;
            std::uint8_t& blocked = sea.blocked[static_cast<std::size_t>(cell.j) * sea.columns + cell.i];
            if (std::exchange(blocked, false)) reached.push_back({cell, here.way + size});
        }
    }
    std::vector<Vec2> way{to};
    if (bank == reached.front().cell) return way;
    if (const auto found = mp_grid_path(sea, from, centre(bank), true)) {
        const std::vector<Vec2> corners = corners_of(*found, sea, centre(bank));
        way.insert(way.begin(), corners.begin(), corners.end());
    }
    return way;
}

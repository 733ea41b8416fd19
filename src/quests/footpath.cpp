#include "quests/footpath.h"

#include <optional>

#include "engine/activation.h"
#include "engine/path_grid.h"
#include "world/entity.h"
#include "world/grid.h"

namespace {

constexpr double cell = WalkingGround::cell;

// The syndicate leaves alone who stays on its roads.
bool is_shunned(const Cell& cell) { return cell.water || (cell.syndi && cell.roadSpr < 0); }

// Low fences are leapt over, and what moves may be gone before a player is there.
PathGrid ground_around(Vec2 from, Vec2 to) {
    constexpr double margin = 512;
    auto [area, ground] = walking_ground(from, to, margin, is_shunned);
    for (const Instance* one : instances_within(area))
        if (is<objObstaclePar>(*one) && !static_cast<const objAllPar*>(one)->typeJumpOver)
            mp_grid_add_instances(ground, *one);
    return ground;
}

bool is_open(const PathGrid& ground, Vec2 at) {
    return ground.is_free(static_cast<int>((at.x - ground.left) / cell),
                          static_cast<int>((at.y - ground.top) / cell));
}

bool is_open_between(const PathGrid& ground, Vec2 from, Vec2 to) {
    const double length = point_distance(from, to);
    for (double way = 0; way < length; way += cell / 4)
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

}  // namespace

std::vector<Vec2> find_footpath(Vec2 from, Vec2 to) {
    PathGrid ground = ground_around(from, to);
    mp_grid_clear_rectangle(ground, to.x, to.y, to.x, to.y);
    const std::optional<Vec2> start = step_off(ground, from);
    const auto found = start ? mp_grid_path(ground, *start, to, true) : std::nullopt;
    if (!found) return {};
    std::vector<Vec2> corners;
    Vec2 last = *start;
    for (std::size_t i = 1; i < found->size(); ++i) {
        if (is_open_between(ground, last, (*found)[i])) continue;
        last = (*found)[i - 1];
        corners.push_back(last);
    }
    corners.push_back(to);
    return corners;
}

#include "vehicles/lanes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/collision.h"
#include "world/road_tiles.h"

namespace {

constexpr double half = 128;  // of a cell
constexpr int back(int heading) { return (heading + 180) % 360; }

CellIndex neighbour(CellIndex cell, int heading) {
    constexpr CellIndex steps[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};
    const CellIndex step = steps[heading / 90];
    return {cell.i + step.i, cell.j + step.j};
}

Vec2 centre(CellIndex cell) { return {cell_pos(cell.i), cell_pos(cell.j)}; }

bool is_blocked(Vec2 from, Vec2 to) {
    return instance_number<objRouteBlocker>() > 0 &&
           collision_line<objRouteBlocker>(from.x, from.y, to.x, to.y, {.exact = true});
}

// The first turn of the shortest way along the roads, -1 if none leads there. Roads side by side need not
// meet. Nobody turns back if a detour of some cells does as well.
int heading_to(CellIndex from, double heading, Vec2 goal) {
    constexpr int detour = 8;
    const CellIndex end = get_nearest_road(goal.x, goal.y, 20);
    if (end.i < 0 || end == from) return -1;
    struct Reached {
        CellIndex cell;
        int first;  // the turn that led there
        int steps;
    };
    std::vector<Reached> reached, behind;
    for (const int exit : road_exits(from)) {
        const bool turns_back = std::fabs(angle_difference(exit, heading)) > 100;
        (turns_back ? behind : reached).push_back({neighbour(from, exit), exit, 1});
    }
    const int size = world_grid().gridSz;
    std::vector<bool> known(static_cast<std::size_t>(size) * size);
    const auto mark = [&](CellIndex cell) -> std::vector<bool>::reference {
        return known[static_cast<std::size_t>(cell.j) * size + cell.i];
    };
    mark(from) = true;
    for (std::size_t next = 0;; ++next) {
        if (next == reached.size() || reached[next].steps > detour)
            reached.insert(reached.end(), behind.begin(), behind.end()), behind.clear();
        if (next == reached.size()) return -1;
        const Reached here = reached[next];
        if (here.cell == end) return here.first;
        for (const int exit : road_exits(here.cell)) {
            const CellIndex cell = neighbour(here.cell, exit);
            if (mark(cell)) continue;
            mark(cell) = true;
            reached.push_back({cell, here.first, here.steps + 1});
        }
    }
}

}  // namespace

// ---- One cell
//
// Counted from its middle, `along` the heading on entering and `aside` to the right of it. A bend to the
// right has its centre in the corner (-128, 128), one to the left in (-128, -128).

double Lane::turn_begins() const { return out == back(in) ? half : 0; }

double Lane::radius(double aside) const {
    if (out == back(in)) return std::max(1.0, std::fabs(aside));
    return out == (in + 270) % 360 ? half - aside : half + aside;
}

double Lane::length(double aside) const {
    if (!bends()) return 2 * half;
    if (out == back(in)) return 2 * half + std::numbers::pi * radius(aside);
    return radius(aside) * std::numbers::pi / 2;
}

Vec2 Lane::at(double way, double aside) const {
    Vec2 own{way - half, aside};
    const double r = radius(aside), turned = (way - turn_begins()) / r * 180 / std::numbers::pi;
    if (out == back(in)) {
        if (turned > 180)
            own = {half + r * std::numbers::pi - way, -aside};
        else if (turned > 0)
            own = {r * dsin(turned), aside * dcos(turned)};
    } else if (bends()) {
        const double side = out == (in + 270) % 360 ? 1 : -1;
        own = {r * dsin(turned) - half, side * (half - r * dcos(turned))};
    }
    return centre(cell) + polar(own.x, in) + polar(own.y, in + 270);
}

double Lane::passed(Vec2 place, double aside) const {
    const Vec2 away = place - centre(cell);
    const double along = away.x * dcos(in) - away.y * dsin(in);
    const double right_of = away.x * dsin(in) + away.y * dcos(in);
    if (!bends()) return along + half;
    const double r = radius(aside);
    if (out == back(in)) {
        if (along > 0)
            return half + r * std::numbers::pi / 180 * point_direction(0, 0, right_of * sign(aside), -along);
        return right_of * aside > 0 ? along + half : half + r * std::numbers::pi - along;
    }
    const double side = out == (in + 270) % 360 ? 1 : -1;
    const double turned = point_direction(0, 0, half - side * right_of, -(along + half));
    return (turned > 180 ? turned - 360 : turned) * std::numbers::pi / 180 * r;
}

// ---- The network

std::vector<int> road_exits(CellIndex cell) {
    const WorldGrid& grid = world_grid();
    std::vector<int> exits;
    if (!grid.inside(cell.i, cell.j)) return exits;
    const Cell& here = grid.at(cell.i, cell.j);
    if (here.roadSpr < 0) return exits;
    for (const int heading : {0, 90, 180, 270}) {
        const CellIndex next = neighbour(cell, heading);
        const bool leads_there =
            road_leads(here, next.i - cell.i, next.j - cell.j) && grid.look(next.i, next.j).roadSpr >= 0;
        if (leads_there && !is_blocked(centre(cell), centre(next))) exits.push_back(heading);
    }
    return exits;
}

Lane lane_from(CellIndex cell, int in, std::optional<Vec2> goal) {
    std::vector<int> exits = road_exits(cell);
    const bool crossing = exits.size() > 2;
    if (goal) {
        const int wanted = heading_to(cell, in, *goal);
        if (std::ranges::find(exits, wanted) != exits.end()) return {cell, in, wanted, crossing};
    }
    std::erase(exits, back(in));
    if (exits.empty()) return {cell, in, back(in)};
    const int chance = irandom(static_cast<double>(exits.size()) - 1);
    return {cell, in, exits[static_cast<std::size_t>(chance)], crossing};
}

Lane lane_after(const Lane& lane, std::optional<Vec2> goal) {
    if (goal && get_nearest_road(goal->x, goal->y, 20) == lane.cell) goal.reset();  // it is there by then
    return lane_from(neighbour(lane.cell, lane.out), lane.out, goal);
}

Lane lane_at(CellIndex cell, double heading, std::optional<Vec2> goal) {
    const std::vector<int> exits = road_exits(cell);
    if (exits.empty()) return {};
    if (const int way = goal ? heading_to(cell, heading, *goal) : -1; way >= 0) heading = way;
    const int out = *std::ranges::min_element(
        exits, {}, [heading](int exit) { return std::fabs(angle_difference(exit, heading)); });
    const bool straight = exits.size() == 1 || std::ranges::find(exits, back(out)) != exits.end();
    const int other = exits.front() == out ? exits.back() : exits.front();
    return {cell, straight ? out : back(other), out, exits.size() > 2};
}

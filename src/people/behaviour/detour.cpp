// Walkers look only a step ahead, so a courtyard or a long wall can hold them. Who gets no closer to its goal
// for a while plans a way round all that stands there.
#include <algorithm>
#include <cmath>

#include "engine/path_grid.h"
#include "environment/fence.h"
#include "people/behaviour/behaviour.h"

namespace {

// Whoever and whatever stands. Fences are leapt over, and what else is low if there is no way round it.
// Whoever goes to something solid gets up to it.
bool is_obstacle(const objAllPar& one, Vec2 goal, bool leaps) {
    return one.typeCollision && lt(std::fabs(one.spd), 0.5) &&
           (!one.typeJumpOver || (!leaps && !is_fence(one))) && !one.collision_point(goal.x, goal.y, one);
}

std::optional<std::vector<Vec2>> plan_way(const objHuman& person, Vec2 to, bool leaps, double cell) {
    const double margin = 20 * cell;
    const Vec2 from = person.position();
    const auto is_sea = [](const Cell& at) { return at.water; };
    const auto is_nothing = [](const Cell&) { return false; };
    auto [area, ground] = walking_ground(from, to, margin, swims(person) ? is_nothing : is_sea, cell);
    for (const objAllPar& one :
         collision_rectangle_list<objAllPar>(area.left, area.top, area.right, area.bottom))
        if (is_obstacle(one, to, leaps)) mp_grid_add_instances(ground, one);
    for (const Vec2 end : {from, to}) mp_grid_clear_rectangle(ground, end.x, end.y, end.x, end.y);
    return mp_grid_path(ground, from, to, true);
}

}  // namespace

std::optional<Vec2> next_stop(objHuman& person, Vec2 goal) {
    HumanMind::Detour& way = person.detour;
    const double left = point_distance(person.position(), goal);
    if (!way.leads_to(goal)) {
        way = {.goal = goal, .nearest = left};
        // Who is escorted doesn't creep along a fence first.
        if (person.escortNo >= 0 && !has_way_to(person, goal)) way.stuck = way.patience;
    }
    if (left < way.nearest - 8) {
        way.nearest = left;
        way.stuck = 0;
    }
    constexpr double plans_again = 200, farthest = 1200;
    const double waited = way.stuck - way.patience;
    way.stuck += person.gs;
    if (ge(waited, 0) && lt(std::fmod(waited, plans_again), person.gs) && left < farthest) {
        constexpr double wide = WalkingGround::cell, narrow = wide / 2;
        auto found = plan_way(person, goal, false, wide);
        if (!found) found = plan_way(person, goal, false, narrow);  // it is between a fence and a house
        if (!found) found = plan_way(person, goal, true, narrow);   // a parked car shuts it in
        way.stops = std::move(found).value_or(std::vector<Vec2>{});
        std::ranges::reverse(way.stops);
    }
    if (way.stops.empty()) return {};
    const auto distance = [&](Vec2 stop) { return point_distance(person.position(), stop); };
    const auto nearest = std::ranges::min_element(way.stops, {}, distance);
    way.stops.erase(nearest + 1, way.stops.end());  // a leap passes some of them by
    const Vec2 next = way.stops.back(), then = way.stops.size() > 1 ? way.stops.end()[-2] : next;
    if (distance(next) < 8 || distance(then) < point_distance(next, then)) way.stops.pop_back();
    return way.stops.empty() ? std::nullopt : std::optional(way.stops.back());
}

// Walkers look only a step ahead, so a courtyard or a long wall can hold them. Who gets no closer to its goal
// for a while plans a way round all that stands there.
#include <algorithm>
#include <cmath>

#include "engine/path_grid.h"
#include "people/behaviour/behaviour.h"

namespace {

// Whoever and whatever stands. Fences are leapt over. Nobody leaps over cars if there is a way round them.
// Whoever goes to something solid gets up to it.
bool is_obstacle(const objAllPar& one, Vec2 goal, bool over_cars) {
    return one.typeCollision && lt(std::fabs(one.spd), 0.5) &&
           (!one.typeJumpOver || (one.typeObj == TypeObj::vehicle && !over_cars)) &&
           !one.collision_point(goal.x, goal.y, one);
}

PathGrid ground_between(Vec2 from, Vec2 to, bool over_cars) {
    constexpr double margin = 640;
    auto [area, ground] = walking_ground(from, to, margin, [](const Cell& cell) { return cell.water; });
    for (const objAllPar& one :
         collision_rectangle_list<objAllPar>(area.left, area.top, area.right, area.bottom))
        if (is_obstacle(one, to, over_cars)) mp_grid_add_instances(ground, one);
    for (const Vec2 end : {from, to}) mp_grid_clear_rectangle(ground, end.x, end.y, end.x, end.y);
    return ground;
}

}  // namespace

std::optional<Vec2> next_stop(objHuman& person, Vec2 goal) {
    HumanMind::Detour& way = person.detour;
    const double left = point_distance(person.position(), goal);
    if (!way.leads_to(goal)) way = {.goal = goal, .nearest = left};
    if (left < way.nearest - 8) {
        way.nearest = left;
        way.stuck = 0;
    }
    constexpr double plans_again = 200, farthest = 1200;
    const double waited = way.stuck - way.patience;
    way.stuck += person.gs;
    if (ge(waited, 0) && lt(std::fmod(waited, plans_again), person.gs) && left < farthest) {
        const auto plan = [&](bool over_cars) {
            return mp_grid_path(ground_between(person.position(), goal, over_cars), person.position(), goal,
                                true);
        };
        std::optional<std::vector<Vec2>> found = plan(false);
        if (!found) found = plan(true);  // a parked car shuts it in
        way.stops = std::move(found).value_or(std::vector<Vec2>{});
        std::ranges::reverse(way.stops);
    }
    if (way.stops.empty()) return {};
    const auto distance = [&](Vec2 stop) { return point_distance(person.position(), stop); };
    const auto nearest = std::ranges::min_element(way.stops, {}, distance);
    way.stops.erase(nearest + 1, way.stops.end());  // a leap over a fence passes some of them by
    if (distance(way.stops.back()) < 8) way.stops.pop_back();
    return way.stops.empty() ? std::nullopt : std::optional(way.stops.back());
}

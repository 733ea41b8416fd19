/*
 * Moves players, or the vehicle they sit in, to a free spot near a friend or a given place. The
 * search tries circles of growing radius, and a test for each kind of body decides which ground
 * suits it. What passes is set down at once, with a trail of rings. Where a vehicle finds no spot,
 * its players may be let out instead. Racers are placed by another search, which follows the
 * course backwards from the next ring.
 */
#include "game/bring_along.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "ship/ship.h"
#include "sprites/effects.h"
#include "vehicles/boat.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/heli.h"
#include "vehicles/lanes.h"
#include "world/grid.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/road_tiles.h"

bool stands_free(const GameObject& body, Vec2 at) {
    // Overlap alone doesn't matter: things with `typeCollision` off, such as wheat, leave the spot
    // free.
    for (const objAllPar& one : body.instance_place_list<objAllPar>(at.x, at.y))
        if (one.typeCollision) return false;
    return true;
}

bool can_be_moved(const GameObject& body) {
    const objHuman* person = as<objHuman>(&body);
    if (!person) return const_cast<GameObject&>(body).crew();  // not in the air, under a canopy
    return !person->seated() && !person->boards() && !person->boarding().exitVeh && !person->off_its_feet() &&
           !person->frozen() && person->visit.service == objHuman::Visit::Service::none;
}

bool nobody_steers(const GameObject& body) {
    const std::vector<int> aboard = players_in(body);
    // `all_of` is true for an empty list, so without the check for `empty()` a car with no players
    // would pass.
    return can_be_moved(body) && !aboard.empty() && std::ranges::all_of(aboard, is_away);
}

namespace {

bool at_sea(Vec2 at) { return world_grid().look_at(at.x, at.y).block; }
bool on_road(Vec2 at) { return world_grid().look_at(at.x, at.y).path > 0; }

// A trail in his colour shows who has gone where.
void set_down(GameObject& body, Vec2 at) {
    // Needs at least one player in the body, as `front()` of an empty list is undefined.
    const Color colour = player_colour(players_in(body).front());
    const Vec2 from = body.position(), way = at - from;
    const double length = point_distance(from, at);
    constexpr double apart = 60;
    // Over 120 units, rings appear at 0 and 60 with starts 0 and 10, before the last one's 20. A
    // length of zero skips the loop, and with it the division.
    for (double gone = 0; gone < length; gone += apart)
        ef_fade(from + way * (gone / length), spr::fx_ring, colour,
                {.alpha = 0.7, .size = 0.12, .start = 20 * gone / length, .disSpd = 0.03});
    body.x = at.x;
    body.y = at.y;
    if (objHuman* person = as<objHuman>(&body)) person->stay_here();  // or he would walk back
    ef_fade(at, spr::fx_ring, colour, {.alpha = 0.9, .size = 0.2, .growth = 0.04, .start = 20});
}

// Where `suits` says so, as near as there is room. In the same picture as all others, if one can hold them.
template <class Suits>
bool set_down_near(GameObject& body, Vec2 there, double nearest, double farthest, Suits suits) {
    const Rect seen = room_beside_friends(body);
    // A rectangle turned inside out means that no picture holds everybody, so the view then sets
    // no limit.
    const bool all_apart = seen.left > seen.right || seen.top > seen.bottom;
    // From 80 to 400 this tries radii 80, 120 and so on up to 360, with twelve directions each;
    // `farthest` itself is left out.
    for (double away = nearest; away < farthest; away += 40)
        for (int turn = 0; turn < 360; turn += 30) {
            const Vec2 at = there + polar(away, turn);
            if (!(all_apart || seen.contains(at)) || !suits(at) || !stands_free(body, at)) continue;
            set_down(body, at);
            return true;
        }
    return false;
}

}  // namespace

bool bring_along(GameObject& body, const GameObject& to) {
    return bring_to(body, to.position(), to.image_angle, nobody_steers(body));
}

// Unawares he would be shot before he knows it.
bool bring_to(GameObject& body, Vec2 there, double heading, bool unawares) {
    const auto land = [unawares](Vec2 at) { return !at_sea(at) && !(unawares && is_forbidden(at)); };
    if (is<objHeli>(body) || is<objShip>(body))
        return set_down_near(body, there, 200, 800, [](Vec2) { return true; });
    // Roads come first, out to 760. Open land is only the second choice, closer in, and only if
    // the goal itself is on land.
    if (is<objCarParent>(body) && (set_down_near(body, there, 160, 800, on_road) ||
                                   (land(there) && set_down_near(body, there, 160, 400, land))))
        return true;
    if (is<objBoat>(body) && set_down_near(body, there, 240, 800, at_sea)) return true;

    const bool walks = !is<objVehiclePar>(body);
    if (walks && !at_sea(there)) {
        const auto meets_cars = [&body](Vec2 at) {
            return body.collision_circle<objVehiclePar>(at.x, at.y, 100);
        };
        return set_down_near(body, there, 80, 400, [&](Vec2 at) {
            return land(at) && !on_carriageway(at.x, at.y) && !meets_cars(at);
        });
    }
    // With heading 0, a spot at 180 degrees passes and one at 90 doesn't.
    if (is<objHuman>(body)) {  // swims, where no boat runs him over
        const auto behind = [&](Vec2 at) {
            return std::fabs(angle_difference(point_direction(there, at), heading)) > 120;
        };
        return set_down_near(body, there, 240, 600, behind);
    }
    // Still false after they got out, since nobody has been brought yet. Those who come unawares
    // stay seated if the goal is forbidden ground.
    if (!unawares || !is_forbidden(there)) let_players_out(body);
    return false;
}

void take_aboard(objHuman& person, GameObject& vehicle) {
    // Moved first, so that the trail starts where he was and not at the seat.
    set_down(person, vehicle.position());
    take_seat(person, vehicle);
}

void let_players_out(GameObject& vehicle) {
    if (!vehicle.crew()) return;
    const Crew& crew = *vehicle.crew();
    // From the last place to the first, so that the numbers still to come hold even if a leaver's
    // place closes up.
    for (int place = crew.humans() - 1; place >= 0; --place)
        if (crew.human[static_cast<std::size_t>(place)].record.player >= 0)
            vehicle_human_exit(vehicle, place);
}

namespace {

struct OnCourse {
    Vec2 at;
    double heading;
};

// The way to the next ring, from there back over some cells.
std::vector<OnCourse> course_before(const std::vector<Vec2>& rings, int next) {
    // Direction of the leg that starts at ring `from`, rounded to a quarter turn: 350 degrees
    // rounds to 4 quarters, and `% 4` makes that 0. Indices off either end use the first or last
    // leg, and a single ring gives 0. `rings` must not be empty.
    const auto heading = [&rings](int from) {
        const std::size_t end = rings.size() - 1, ring = static_cast<std::size_t>(std::max(from, 0));
        if (end == 0) return 0;
        const Vec2 here = rings[std::min(ring, end - 1)], there = rings[std::min(ring, end - 1) + 1];
        return static_cast<int>(std::lround(point_direction(here, there) / 90)) % 4 * 90;
    };
    std::vector<OnCourse> course;
    constexpr int cells = 5;
    // For `next` 7 this visits rings 7 down to 2; near the start it stops at ring 0.
    for (int ring = next; ring >= std::max(0, next - cells); --ring) {
        const Vec2 middle = rings[static_cast<std::size_t>(ring)];
        const Lane lane{{pos_cell(middle.x), pos_cell(middle.y)}, heading(ring - 1), heading(ring)};
        // From the lane's end backwards, so the whole list runs from the next ring towards the
        // start. The heading comes from two points one unit apart, which makes it follow a bend.
        for (double way = lane.length(); way > 0; way -= 40)
            course.push_back({lane.at(way), point_direction(lane.at(way - 1), lane.at(way))});
    }
    return course;
}

}  // namespace

bool set_down_behind(objVehiclePar& car, const objVehiclePar& first, const std::vector<Vec2>& rings,
                     int next) {
    const std::vector<OnCourse> course = course_before(rings, next);
    const auto from_first = [&first](const OnCourse& one) {
        return point_distance(one.at, first.position());
    };
    const double angle = car.image_angle;
    // Starts at the point closest to the first car and goes on through the list, thus only further
    // back along the course, never ahead of him.
    for (auto place = std::ranges::min_element(course, {}, from_first); place != course.end(); ++place) {
        constexpr double nearest = 220, farthest = 700;
        if (from_first(*place) < nearest || from_first(*place) > farthest) continue;
        // Turned before the test, because the room it needs depends on its angle. If every place
        // fails, the old angle is put back below.
        car.image_angle = place->heading;
        if (!stands_free(car, place->at)) continue;
        set_down(car, place->at);
        car.dir = car.chassiDir = car.image_angle;
        constexpr double rolls = 5;
        // With gas given, a leader at 12 passes on 12, and one at 3 still gives 5.
        car.spd =
            lt(car.vmove, 0) ? std::max(first.spd, rolls) : 0;  // who gives no gas could not stop in time
        car.slide = {};
        return true;
    }
    car.image_angle = angle;
    return false;
}

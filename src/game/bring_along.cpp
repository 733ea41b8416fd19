#include "game/bring_along.h"

#include <algorithm>
#include <cmath>
#include <vector>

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
    return can_be_moved(body) && !aboard.empty() && std::ranges::all_of(aboard, is_away);
}

namespace {

bool at_sea(Vec2 at) { return world_grid().look_at(at.x, at.y).block; }
bool on_road(Vec2 at) { return world_grid().look_at(at.x, at.y).path > 0; }

// A trail in his colour shows who has gone where.
void set_down(GameObject& body, Vec2 at) {
    const Color colour = player_colour(players_in(body).front());
    const Vec2 from = body.position(), way = at - from;
    const double length = point_distance(from, at);
    constexpr double apart = 60;
    for (double gone = 0; gone < length; gone += apart)
        ef_fade(from + way * (gone / length), spr::fx_ring, colour,
                {.alpha = 0.7, .size = 0.12, .start = 20 * gone / length, .disSpd = 0.03});
    body.x = at.x;
    body.y = at.y;
    if (objHuman* person = as<objHuman>(&body)) person->stay_here();  // or he would walk back
    ef_fade(at, spr::fx_ring, colour, {.alpha = 0.9, .size = 0.2, .growth = 0.04, .start = 20});
}

// Where `suits` says so, as near as there is room.
template <class Suits>
bool set_down_near(GameObject& body, Vec2 there, double nearest, double farthest, Suits suits) {
    for (double away = nearest; away < farthest; away += 40)
        for (int turn = 0; turn < 360; turn += 30) {
            const Vec2 at = there + polar(away, turn);
            if (!suits(at) || !stands_free(body, at)) continue;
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
    if (is<objHuman>(body)) {  // swims, where no boat runs him over
        const auto behind = [&](Vec2 at) {
            return std::fabs(angle_difference(point_direction(there, at), heading)) > 120;
        };
        return set_down_near(body, there, 240, 600, behind);
    }
    if (!unawares || !is_forbidden(there)) let_players_out(body);
    return false;
}

void take_aboard(objHuman& person, GameObject& vehicle) {
    set_down(person, vehicle.position());
    take_seat(person, vehicle);
}

void let_players_out(GameObject& vehicle) {
    if (!vehicle.crew()) return;
    const Crew& crew = *vehicle.crew();
    for (int place = crew.humans() - 1; place >= 0; --place)
        if (crew.human[static_cast<std::size_t>(place)].record.player >= 0)
            vehicle_human_exit(vehicle, place);
}

void set_down_behind(objVehiclePar& car, const objVehiclePar& first) {
    const double angle = car.image_angle;
    for (double behind = 220; behind < 500; behind += 40)
        for (const double aside : {0, 70, -70}) {
            Vec2 at = first.position() + rot_cord(-behind, aside, first.image_angle);
            if (!on_road(at)) continue;
            car.image_angle = first.image_angle;
            const Lane lane = lane_at({pos_cell(at.x), pos_cell(at.y)}, first.image_angle);
            if (lane.known()) {
                const double way = lane.passed(at);
                at = lane.at(way);
                car.image_angle = point_direction(at, lane.at(way + 1));
            }
            if (!stands_free(car, at)) continue;
            set_down(car, at);
            car.dir = car.chassiDir = car.image_angle;
            car.spd = lt(car.vmove, 0) ? first.spd : 0;  // who gives no gas could not stop in time
            car.slide = {};
            return;
        }
    car.image_angle = angle;
}

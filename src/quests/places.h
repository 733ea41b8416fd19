// Where in the world people can wait for players, things can lie and cars can stand.
#pragma once

#include <optional>

#include "world/entity.h"

class objHuman;
class objVehiclePar;
struct VehicleKind;

bool is_at_roadside(Vec2 at);                             // a car can stop beside it
bool can_be_met(Vec2 at);                                 // who waits there is seen, and a road leads to him
bool is_open_kerb(Vec2 at, Vec2 road);                    // who waits there can walk to a car on it
bool is_open_between(Vec2 from, Vec2 to);                 // straight on, across fields and roads
bool is_free(Vec2 at, bool on_syndicate_ground = false);  // for somebody or something

bool find_goal(objHuman& giver, bool on_syndicate_ground);        // somewhere on dry land, for `prepare`
constexpr bool is_rather_straight(double way, double distance) {  // or the arrow would lead astray
    return way < 1.6 * distance + 256;
}

// ---- In sight of who gets out at `arrival`
bool is_seen_from(Vec2 arrival, Vec2 at, bool in_picture = true);

// Beside a road: there customers wait, and cars stand.
struct Kerb {
    Vec2 at, road;
    double along = 0;  // the road's direction

    double to_road() const { return along == 0 ? (at.y > road.y ? 90 : 270) : at.x > road.x ? 180 : 0; }
};
std::optional<Kerb> find_kerb_in_sight(Vec2 arrival, double nearest, double farthest, double length);

// ---- Cars. Null: there is no room
objVehiclePar& park_at(const Kerb& place, const VehicleKind& kind);
objVehiclePar* park_beside(objHuman& owner, const VehicleKind& kind, bool locked);  // at a road
// A short run away from players and owner.
objVehiclePar* park_round_the_corner(const VehicleKind& kind, const objHuman& owner);

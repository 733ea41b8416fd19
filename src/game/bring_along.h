// Players whom friends don't have to wait for are set down beside them, with what they sit in.
#pragma once

#include <vector>

#include "world/entity.h"

class objHuman;
class objVehiclePar;

bool stands_free(const GameObject& body, Vec2 at);
bool can_be_moved(const GameObject& body);   // its players are in the middle of nothing
bool nobody_steers(const GameObject& body);  // and away: if several sit in a car, all of them

// Where there is room for such a body near a friend: cars on the road, boats at sea, people out of the
// traffic. If there is none because cars don't swim and boats don't walk, its players get out, and can be
// brought by themselves in the next steps.
bool bring_along(GameObject& body, const GameObject& to);
// The same at a place where something drives that way. Never on the syndicate's ground if it comes unawares.
bool bring_to(GameObject& body, Vec2 there, double heading, bool unawares);
void take_aboard(objHuman& person, GameObject& vehicle);  // from wherever he is
void let_players_out(GameObject& vehicle);

// On the course of a race behind the first one, facing the next ring. It stands there, or is as fast as he
// while its driver gives gas. False if the first one is too far off the course.
bool set_down_behind(objVehiclePar& car, const objVehiclePar& first, const std::vector<Vec2>& rings,
                     int next);

// What the syndicate guards its ground with.
#pragma once

#include <vector>

#include "world/entity.h"
#include "world/objectives.h"

void place_syndi_tower(double x, double y);   // a tower with a gun on top
void place_syndi_turret(double x, double y);  // a gun on the ground

// Ground of the syndicate between its roads is a base for as long as one of these stands there.
std::vector<ObjectiveSpot> find_bases();
void gun_falls(const GameObject& gun);  // with the last one the base has fallen

// How buildings are turned to their road and furnished.
#pragma once

#include "environment/building.h"

extern const Blueprint bp_home, bp_restau, bp_appartment, bp_hospital, bp_ruin;

// For further blueprints: turns the front towards a road beside its cell; of several, the last of left,
// right, up, down. Without a road it stays as it is.
void face_road(objBuild& house);

// Puts a thing against a wall: slides it towards the house until just before they touch. It goes again if it
// stands in something else.
void settle(GameObject& thing, const objBuild& house, double dir, double step = 2);

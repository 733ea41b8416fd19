// The car that drives the players into a new world.
#pragma once

#include "engine/maths.h"

// A dark grey "Vus" (colour 4210752) that heads up the screen at its top speed, with every player's person
// aboard and nobody's hands on the wheel: its AI state is "start", and it is never cleared away. When it has
// let everybody out it calls players_arrived().
void spawn_start_car(Vec2 at);

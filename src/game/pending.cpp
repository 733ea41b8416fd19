// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
#include "environment/day_clock.h"
#include "environment/weather.h"
#include "people/crowd.h"
#include "people/human.h"
#include "people/kinds.h"
#include "people/player_people.h"
#include "ship/flight.h"
#include "world/buildings/entrance.h"
#include "world/game_flow.h"
#include "world/generation/generation.h"
#include "world/rooms.h"

// ---- What generation places and asks for
void fly_ship_to(GameObject&, Vec2) {}
void replace_ship(Vec2) {}
void lower_ship(GameObject&, bool) {}

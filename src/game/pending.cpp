// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
#include "economy/quests.h"
#include "economy/races.h"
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

// ---- Economy
void quests_step() {}
void quests_draw_gui() {}
void quest_fail() {}
void offer_quest(objHuman&) {}
void place_taxi_customer(int, int, const HumanKind*) {}
void quests_prep(objHuman&) {}
void quests_apply(objHuman&, objHuman&) {}
void quests_accept(objHuman&, GameObject&) {}
void quest_loses(objHuman&) {}
void taxi_customer_leaves(objHuman&) {}

// ---- What generation places and asks for
void fly_ship_to(GameObject&, Vec2) {}
void replace_ship(Vec2) {}
void lower_ship(GameObject&, bool) {}
void q_load_races(int, int) {}
void drive_to_race(GameObject&) {}

// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
//
// The developers' tools (game/debug_tools.cpp) still lack those that need things from below. At the mouse:
//   T held                  a farm civilian, who stays there: AI state "idle". In the home base only with the
//                           debug panel open
//   Alt + left              an AI ambulance (objCarPlain, car_ambu) with two paramedics
//   Ctrl + right            objSprayCash with am 5, hs 32
//   Alt + right             objItemBox with one or two random items, each as many as one purchase gives
//   K + right held          a car that explodes in two frames, if no wreck lies within 64 px
//   L + right held          three objEBullet in random directions: speed 30, yellow, length 3, dmg 5, no team
//   Ctrl + middle           objSpinFloor, five times its size
// And K without Ctrl: the crews of all police cars get out, which stand still from then on.
#include "economy/base_rooms.h"
#include "economy/dig_spots.h"
#include "economy/level_save.h"
#include "economy/profiles.h"
#include "economy/quests.h"
#include "economy/races.h"
#include "enemies/swarm.h"
#include "enemies/syndi.h"
#include "engine/view.h"
#include "environment/day_clock.h"
#include "environment/weather.h"
#include "people/crowd.h"
#include "people/kinds.h"
#include "people/player_people.h"
#include "people/wanted.h"
#include "render/camera.h"
#include "render/wipes.h"
#include "ship/flight.h"
#include "ui/gui_layer.h"
#include "ui/hud.h"
#include "vehicles/boats.h"
#include "vehicles/kinds.h"
#include "vehicles/start_car.h"
#include "vehicles/traffic.h"
#include "world/biomes/syndimaze.h"
#include "world/game_flow.h"
#include "world/rooms.h"

// ---- Camera and wipes. Until they come, the view stands around the camera and wipes act at once.
void objCamera::create() {}
void objCamera::step() {
    camera_set_view_size(1920 * zoom, 1080 * zoom);
    camera_set_view_pos(x - 960 * zoom, y - 540 * zoom);
}
objCamera* camera() {
    for (objCamera& eye : instances<objCamera>()) return &eye;
    return nullptr;
}
void fade_from(const WipeStyle&) {}
void fade_to(RoomId room, const WipeStyle&) { room_goto(room); }
void fade_to_respawn() {
    players_fall_in();
    game_flow().allDead = false;
}
bool wiping() { return false; }

// ---- People and police
double civilians_about() { return 0; }
void spawn_civilian_humans() {}
Ref<GameObject> drop_player(int, Vec2) { return {}; }
void wanted_step() {}
void wanted_add(GameObject*, double, double) {}

// ---- Vehicles
void spawn_start_car(Vec2) {}
void spawn_civilian_cars() {}
void spawn_popo_cars() {}
void spawn_ambu_cars() {}

// ---- Time and weather
void tod_step() {}
void water_step() {}
void rain_step() {}
void wind_step() {}

// ---- Economy
void quests_step() {}
void quest_fail() {}
void dig_spots_glitter(double) {}
bool save_all() { return false; }
void prof_init() {}
void prof_load(int) {}
void xp_add(int, double, GameObject&) {}

// ---- Enemies
void spawn_water_visitor(int, int) {}

// ---- Menus and the home base. Until they come, the menu begins a game at once.
void open_main_menu() { room_goto(rooms.game); }
void open_pause_screen() { room_goto(rooms.game); }
void open_home_base() { begin_game(GameMode::base); }

// ---- Pictures
void draw_gui_layer() {}

// ---- HUD
void redraw_hud(int) {}

// ---- Kinds of vehicles and people
struct VehicleKind {};
const VehicleKind car_adel, car_ambu, car_eraser, car_lorry, car_lux, car_oso, car_taxi, car_trav, car_vann,
    car_vengine, car_vus, mc_moto;
struct HumanKind {};
const HumanKind human_civi_farm, human_civi_industry, human_civi_rich, human_civi_suburb, human_crim;

// ---- What generation places and asks for
void place_syndi_guard(double, double, double) {}
void moor_boat(double, double, double) {}
void bio_syndimaze_cell(const CellFrame&, int, MazePart) {}
void fly_ship_to(GameObject&, Vec2) {}
void lay_out_base() {}
void q_load_races(int, int) {}
bool load_all() { return false; }

// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
#include "economy/base_rooms.h"
#include "economy/level_save.h"
#include "economy/races.h"
#include "enemies/syndi.h"
#include "people/kinds.h"
#include "render/camera.h"
#include "render/wipes.h"
#include "vehicles/boats.h"
#include "vehicles/kinds.h"
#include "world/biomes/cell_frame.h"
#include "world/generation/prison.h"
#include "world/portal.h"

// ---- Camera
void objCamera::create() {}
void objCamera::step() {}
void objCamera::show_place(double, double) {}
objCamera* camera() { return nullptr; }

// ---- Kinds of vehicles and people
struct VehicleKind {};
const VehicleKind car_adel, car_ambu, car_eraser, car_lorry, car_lux, car_oso, car_taxi, car_trav, car_vann,
    car_vengine, car_vus, mc_moto;
struct HumanKind {};
const HumanKind human_civi_farm, human_civi_industry, human_civi_rich, human_civi_suburb, human_crim;

// ---- What generation places and asks for
void edge_wall(const CellFrame&, const EdgeWall&) {}
void build_prison(double, double) {}
void place_syndi_guard(double, double, double) {}
void moor_boat(double, double, double) {}
void gen_transport_cell(CellIndex, CellIndex) {}
void lay_out_base() {}
void q_load_races(int, int) {}
bool load_all(std::string_view) { return false; }

// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
#include "people/kinds.h"
#include "render/camera.h"
#include "render/wipes.h"
#include "vehicles/kinds.h"
#include "world/biomes/cell_frame.h"
#include "world/portal.h"

// ---- Camera
void objCamera::create() {}
void objCamera::step() {}

// ---- Kinds of vehicles and people
struct VehicleKind {};
const VehicleKind car_adel, car_ambu, car_eraser, car_lorry, car_lux, car_oso, car_taxi, car_trav, car_vann,
    car_vengine, car_vus, mc_moto;
struct HumanKind {};
const HumanKind human_civi_farm, human_civi_industry, human_civi_rich, human_civi_suburb, human_crim;

// ---- Generation
void edge_wall(const CellFrame&, const EdgeWall&) {}
void biome_border_decal(const CellFrame&) {}
void gen_digspot(const CellFrame&) {}
void gen_transport_cell(CellIndex, CellIndex) {}
void gen_base() {}
void gen_final2() {}

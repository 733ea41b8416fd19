// Who lives and drives where. Cells without a rule stay empty: the sea, the ruined city, syndicate ground.
#include "engine/maths.h"
#include "making/biomes/biomes.h"
#include "people/kinds.h"
#include "vehicles/kinds.h"

// The rule holds a function, not a finished draw, so each call chooses anew. Vehicles are given as
// pointers to the kinds, which lets put_parking tell by address whether two are the same. No
// people are named here, so that part of Spawn keeps its default.
const SpawnRule spawn_forest{"spawn_forest", [] {
                                 return Spawn{choose(&car_vengine, &car_vann, &car_oso, &car_adel, &car_trav,
                                                     &car_taxi, &car_ambu, &mc_moto, &car_vus)};
                             }};
// Like the forest without taxi, ambulance and motorcycle, and also without people.
const SpawnRule spawn_swamp{
    "spawn_swamp",
    [] { return Spawn{choose(&car_vengine, &car_vann, &car_oso, &car_adel, &car_trav, &car_vus)}; }};
const SpawnRule spawn_farm{"spawn_farm", [] {
                               return Spawn{
                                   choose(&car_vann, &car_oso, &car_adel, &car_trav, &car_taxi, &car_vus),
                                   &human_civi_farm};
                           }};
// Lorries drive only here and in the city.
const SpawnRule spawn_industry{
    "spawn_industry", [] {
        return Spawn{choose(&car_vann, &car_lorry, &car_trav, &car_taxi, &car_ambu, &mc_moto, &car_vus),
                     &human_civi_industry};
    }};
const SpawnRule spawn_rich{
    "spawn_rich", [] {
        // The only rule with car_eraser; vans and lorries are left out.
        return Spawn{choose(&car_eraser, &car_lux, &car_vengine, &car_taxi, &car_ambu, &mc_moto),
                     &human_civi_rich};
    }};
// The city's: its people are half criminals.
const SpawnRule spawn_city{
    "spawn_city", [] {
        // Vehicle and person are drawn independently, so either kind of person may come with any
        // of the vehicles.
        return Spawn{choose(&car_adel, &car_vann, &car_lorry, &car_trav, &car_taxi, &mc_moto, &car_vus),
                     choose(&human_civi_suburb, &human_crim)};
    }};
// The suburb's.
const SpawnRule spawn_suburb{"spawn_suburb", [] {
                                 // The longest list, with ten kinds, each named once and so
                                 // equally likely.
                                 return Spawn{choose(&car_adel, &car_vengine, &car_vann, &car_lux, &car_trav,
                                                     &car_oso, &car_taxi, &car_ambu, &mc_moto, &car_vus),
                                              &human_civi_suburb};
                             }};

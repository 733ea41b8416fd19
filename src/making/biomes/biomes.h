// The districts of the game, each painted by the file of its name beside this one, and who is met there.
#pragma once

#include "world/biome.h"

extern const Biome bio_city, bio_rich, bio_suburb, bio_industry, bio_ruined_city, bio_syndi;
extern const Biome bio_forest, bio_forestflower, bio_swamp, bio_farm, bio_ocean;
extern const Biome bio_foresttall, bio_none;  // Spare: in no generated world

// A cell without a rule brings nobody: the sea, syndicate ground, the ruined city.
extern const SpawnRule spawn_forest, spawn_swamp, spawn_farm, spawn_industry, spawn_rich;
extern const SpawnRule spawn_city, spawn_suburb;

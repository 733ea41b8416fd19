// The map that every new world follows: its colours, its ten biomes, and the four main paths.
#pragma once

void draw_world_colours();
void carve_forest_map();

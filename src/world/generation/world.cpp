/*
 * Empties the grid to closed ocean and has the forest map carved into it, with random numbers that
 * follow from one seed. The seed is set before the first cell is touched, because clearing already
 * draws the mirroring of the floor pieces.
 */
#include <algorithm>
#include <chrono>

#include "engine/log.h"
#include "sounds.h"
#include "world/biomes/biomes.h"
#include "world/generation/forest_map.h"
#include "world/generation/generation.h"

namespace {

void clear_grid() {
    WorldGrid& grid = world_grid();
    // The size stays as it was. resize drops the old path grid, so it must come before the new one
    // is made.
    grid.resize(grid.gridSz);
    grid.pathGrid = mp_grid_create(0, 0, grid.gridSz, grid.gridSz, 256, 256);
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) {
            mp_grid_add_cell(grid.pathGrid, i, j);
            Cell& cell = grid.at(i, j);
            cell.biome = &bio_ocean;
            cell.amb = cell.ambN = snd::amb_default;
            cell.ambR = snd::rain_open;
            cell.xs = static_cast<signed char>(choose(1, -1));
            cell.ys = static_cast<signed char>(choose(1, -1));
        }
}

}  // namespace

Color draw_water_colour() {
    const Color lagoon = make_colour_rgb(50, 255, 200);
    // Lagoon stands twice among six, so it comes up one time in three.
    return choose(make_colour_rgb(50, 255, 255), lagoon, make_colour_rgb(100, 230, 255),
                  make_colour_rgb(0, 150, 200), make_colour_rgb(50, 100, 255), lagoon);
}

void gen_world() {
    randomize();
    lvSeed = lvSeedWanted ? *lvSeedWanted : irandom(999999999);
    // A wanted seed serves one world; the next draws its own again.
    lvSeedWanted.reset();
    random_set_seed(lvSeed);
    show_debug_message(std::to_string(lvSeed));
    clear_grid();
    gen_map_forest();
}

/*
 * Draws the colours of a new world at random and carves its four main paths from the middle
 * outwards. The carver takes the districts along them from the table of runs. Both parts write to
 * shared state: the colours to the generation and the day clock, the paths through the carver.
 */
#include "making/generation/forest_map.h"

#include "making/biomes/biomes.h"
#include "making/generation/carver.h"
#include "world/day_clock.h"

namespace {

// Every main path starts in the first one.
// clang-format off
constexpr BiomeRun runs[] = {
    // biome             length      reach    filled filler  thickness  always
    {&bio_forest,       {10.5, 15}, {50, 0}, false, true,   {2, 3},    true},
    {&bio_forestflower, {10.5, 15}, {50, 0}, false, true,   {2, 3},    true},
    {&bio_swamp,        {10.5, 15}, {50, 0}, false, true,   {2, 3},    true},
    {&bio_farm,         {14, 10},   {3, 4},  true,  false,  {2, 4},    true},
    {&bio_industry,     {14, 15},   {2, 4},  true,  false,  {2, 4},    true},
    {&bio_city,         {28, 10},   {3, 4},  true,  false,  {2, 4},    false},
    {&bio_rich,         {21, 15},   {2, 3},  true,  false,  {2, 4},    false},
    {&bio_suburb,       {21, 15},   {3, 5},  true,  false,  {2, 4},    false},
    {&bio_syndi,        {21, 10},   {3, 3},  false, false,  {2, 3},    false, true},
    {&bio_ruined_city,  {21, 10},   {2, 4},  false, false,  {2, 2},    false},
};
// clang-format on

// No world's meadows look like bad weather, and none glare.
Color evened(Color green) {
    // Weighs the channels by how bright they look to the eye. It cannot be 0 here, as the grass
    // has been mixed with grey before.
    const double bright =
        0.3 * colour_get_red(green) + 0.59 * colour_get_green(green) + 0.11 * colour_get_blue(green);
    // Goes three quarters of the way to a brightness of 158. Grass of (101, 126, 136) has 119.6,
    // so it is multiplied by about 1.24 and ends near 148.
    const double by = lerp(1, 158 / bright, 0.75);
    return make_colour_rgb(colour_get_red(green) * by, colour_get_green(green) * by,
                           colour_get_blue(green) * by);
}

}  // namespace

void draw_world_colours() {
    Generation& world = generation();
    // Copies the water's colour, which therefore has to be set before this is called.
    world.floorCol = world.rainCol = world.waterCol;
    world.waterA = 0.3;
    const Color grass =
        choose(make_colour_rgb(10, 60, 80), make_colour_rgb(0, 100, 30), make_colour_rgb(40, 100, 60),
               make_colour_rgb(50, 160, 80), make_colour_rgb(60, 100, 110), make_colour_rgb(150, 200, 0));
    world.grassCol = merge_colour(grass, make_colour_rgb(192, 192, 192), 0.5);
    // Takes the mixed colour before it is evened, so daylight still differs in brightness from
    // world to world.
    day_clock().dayL = {colour_get_red(world.grassCol) / 256.0, colour_get_green(world.grassCol) / 256.0,
                        colour_get_blue(world.grassCol) / 256.0};
    world.grassCol = evened(world.grassCol);
}

void carve_forest_map() {
    constexpr int steps = 70;
    const int middle = world_grid().midGrid;
    constexpr PathStyle busy, quiet{.sideEvery = {5, 10}};
    Carver carver(runs);
    int dir = choose(0, 90, 180, 270);
    // The paths leave at right angles, the two busy ones next to each other. The angle may pass
    // 360: from 270 it goes on to 360, 450 and 540.
    for (const PathStyle& style : {busy, busy, quiet, quiet}) {
        carver.main_path({middle, middle}, steps, dir, style);
        dir += 90;
    }
}

// The map of every world: its colours, its ten biomes, and four main paths that leave the centre.
#include "world/generation/forest_map.h"
#include "world/biomes/cell_frame.h"
#include "world/generation/carver.h"

namespace {

// Every main path starts in the first one.
constexpr BiomeRun runs[] = {
    {.biome = &bio_forest,
     .runLength = 10.5,
     .runLengthRnd = 15,
     .edgeStep = 50,
     .filler = true,
     .ownThickness = true,
     .thicknessRnd = 3},
    {.biome = &bio_forestflower,
     .runLength = 10.5,
     .runLengthRnd = 15,
     .edgeStep = 50,
     .filler = true,
     .ownThickness = true,
     .thicknessRnd = 3},
    {.biome = &bio_swamp,
     .runLength = 10.5,
     .runLengthRnd = 15,
     .edgeStep = 50,
     .filler = true,
     .ownThickness = true,
     .thicknessRnd = 3},
    {.biome = &bio_farm,
     .runLength = 14,
     .runLengthRnd = 10,
     .edgeStep = 3,
     .edgeStepRnd = 4,
     .edgeFill = true,
     .ownThickness = true},
    {.biome = &bio_industry,
     .runLength = 14,
     .runLengthRnd = 15,
     .edgeStep = 2,
     .edgeStepRnd = 4,
     .edgeFill = true,
     .ownThickness = true},
    {.biome = &bio_city,
     .runLength = 28,
     .runLengthRnd = 10,
     .edgeStep = 3,
     .edgeStepRnd = 4,
     .edgeFill = true},
    {.biome = &bio_rich,
     .runLength = 21,
     .runLengthRnd = 15,
     .edgeStep = 2,
     .edgeStepRnd = 3,
     .edgeFill = true},
    {.biome = &bio_suburb,
     .runLength = 21,
     .runLengthRnd = 15,
     .edgeStep = 3,
     .edgeStepRnd = 5,
     .edgeFill = true},
    {.biome = &bio_syndi,
     .runLength = 21,
     .runLengthRnd = 10,
     .edgeStep = 3,
     .edgeStepRnd = 3,
     .thicknessRnd = 3,
     .noPortalStart = true},
    {.biome = &bio_ruined_city,
     .runLength = 21,
     .runLengthRnd = 10,
     .edgeStep = 2,
     .edgeStepRnd = 4,
     .thicknessRnd = 2},
};

// Water, floor and rain start with one shared colour, drawn once; a separate draw for each would
// let them differ.
void draw_colours() {
    Generation& world = generation();
    world.waterCol = world.floorCol = world.rainCol = draw_water_colour();
    world.waterA = 0.3;
    const Color grass =
        choose(make_colour_rgb(10, 60, 80), make_colour_rgb(0, 100, 30), make_colour_rgb(40, 100, 60),
               make_colour_rgb(50, 160, 80), make_colour_rgb(60, 100, 110), make_colour_rgb(150, 200, 0));
    // Halfway to a light grey, which takes the edge off the strong tones: (0, 100, 30) becomes
    // (96, 146, 111).
    world.grassCol = merge_colour(grass, make_colour_rgb(192, 192, 192), 0.5);
}

// The start direction is random, but the four paths are a quarter turn apart, so together they
// leave the middle on all four sides.
void carve() {
    constexpr int steps = 70;
    const int middle = world_grid().midGrid;
    constexpr PathStyle busy, quiet{.sideEvery = 5, .sideEveryRnd = 10};
    Carver carver(runs);
    int dir = choose(0, 90, 180, 270);
    // The order matters: the two busy paths are neighbours, and so are the quiet ones. From 180
    // the busy ones go 180 and 270, the quiet ones 360 and 450, which point the same way as 0 and
    // 90.
    for (const PathStyle& style : {busy, busy, quiet, quiet}) {
        carver.main_path({middle, middle}, steps, dir, style);
        dir += 90;
    }
}

// Goes over the whole grid, not just the carved cells: clear_grid has made everything ocean
// beforehand, so cells that no path reached have a biome to paint them too.
void paint() {
    const int size = world_grid().gridSz;
    for (int j = 0; j < size; ++j)
        for (int i = 0; i < size; ++i) {
            const CellFrame at(i, j);
            at.biome.paint(at);
        }
}

}  // namespace

// Painting comes last, when all four paths lie in the grid. The colours are drawn from the same
// random sequence as the paths, so swapping these calls would give another world for the same
// seed.
void gen_map_forest() {
    draw_colours();
    carve();
    paint();
}

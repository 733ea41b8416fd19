// world_map SEED COUNT FILE.png: draws the maps of COUNT worlds side by side, without playing them: ground by
// biome, main roads white, side roads black. Squares: purple pearls, cyan crystals, red cages, green
// packages.
#include <stb_image_write.h>

#include <cstdio>
#include <cstdlib>
#include <map>

#include "engine/game_loop.h"
#include "game/start.h"
#include "making/biomes/biomes.h"
#include "world/entity.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/objectives.h"

namespace {

// Pixels per cell, and maps per row of the picture.
constexpr int zoom = 4, columns = 5;

// A biome that isn't listed here is drawn yellow.
const std::map<const Biome*, Color> colours = {
    {&bio_ocean, make_colour_rgb(40, 90, 160)},        {&bio_forest, make_colour_rgb(40, 120, 50)},
    {&bio_forestflower, make_colour_rgb(90, 160, 60)}, {&bio_swamp, make_colour_rgb(60, 90, 60)},
    {&bio_farm, make_colour_rgb(220, 190, 90)},        {&bio_industry, make_colour_rgb(110, 110, 120)},
    {&bio_city, make_colour_rgb(90, 90, 200)},         {&bio_rich, make_colour_rgb(230, 150, 200)},
    {&bio_suburb, make_colour_rgb(190, 120, 70)},      {&bio_syndi, make_colour_rgb(200, 40, 40)},
    {&bio_ruined_city, make_colour_rgb(100, 60, 40)}};

struct Picture {
    int width, height;
    // Needs width and height, so it must stay declared after them. The bytes start at zero, which
    // leaves the gaps between the maps black.
    std::vector<unsigned char> bytes =
        std::vector<unsigned char>(static_cast<std::size_t>(width) * height * 3);

    // Doesn't clip: the whole square must lie inside the picture.
    void fill(int x, int y, int size, Color colour) {
        for (int row = y; row < y + size; ++row)
            for (int column = x; column < x + size; ++column) {
                // Rows follow each other without padding, three bytes a pixel. In a picture 600
                // wide, x 10 and y 2 start at byte (1200 + 10) * 3 = 3630.
                unsigned char* pixel = &bytes[(static_cast<std::size_t>(row) * width + column) * 3];
                pixel[0] = static_cast<unsigned char>(colour_get_red(colour));
                pixel[1] = static_cast<unsigned char>(colour_get_green(colour));
                pixel[2] = static_cast<unsigned char>(colour_get_blue(colour));
            }
    }
};

void draw_world(Picture& picture, int left, int top) {
    const WorldGrid& grid = world_grid();
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i) {
            const Cell& cell = grid.at(i, j);
            const int x = left + i * zoom, y = top + j * zoom;
            const auto known = colours.find(cell.biome);
            picture.fill(x, y, zoom, known == colours.end() ? c_yellow : known->second);
            // Leaves a rim of 1 px, so the biome under a road still shows.
            if (cell.path) picture.fill(x + 1, y + 1, zoom - 2, cell.path == 1 ? c_white : c_black);
        }
    const Objectives& all = objectives();
    const std::pair<const std::vector<ObjectiveSpot>&, Color> kinds[] = {{all.totPearl, visCol},
                                                                         {all.totCrystal, c_aqua},
                                                                         {all.totPrison, c_red},
                                                                         {all.totHiddenPack, c_lime}};
    // Drawn after all the ground so that no cell covers a square. Where squares overlap, the later
    // kind wins.
    for (const auto& [spots, colour] : kinds)
        for (const ObjectiveSpot& spot : spots) {
            const int x = left + pos_cell(spot.x) * zoom, y = top + pos_cell(spot.y) * zoom;
            // A white square of 10 px under a coloured one of 8 makes a rim of 1 px. Both are
            // centred on the cell and reach up to 3 px into its neighbours.
            picture.fill(x - 3, y - 3, zoom + 6, c_white);
            picture.fill(x - 2, y - 2, zoom + 4, colour);
        }
}

}  // namespace

int main(int argc, char** argv) {
    if (argc != 4) {
        std::fprintf(stderr, "usage: world_map SEED COUNT FILE.png\n");
        return 2;
    }
    const int seed = std::atoi(argv[1]), count = std::max(std::atoi(argv[2]), 1);
    // The 4 px extra are the gap to the next map.
    const int side = world_grid().gridSz * zoom + 4;
    // Rounds the rows up: 7 worlds need (7 + 4) / 5 = 2 rows, each 5 maps wide.
    Picture picture{side * std::min(count, columns), side * ((count + columns - 1) / columns)};
    game_load(false);
    add_types_and_rooms();
    for (int n = 0; n < count; ++n) {
        // Has to be set before start_game() for the world to be made from it. Seed 10 and count 3
        // draw 10, 11 and 12.
        session().lvSeedWanted = seed + n;
        start_game("world");
        do game_step();
        while (!game_flow().ready);
        // Draws before the next start_game() replaces the grid and the objectives. World n = 7
        // goes to column 2 of row 1, counted from 0.
        draw_world(picture, n % columns * side, n / columns * side);
    }
    // A stride of 0 tells stb that the rows are tightly packed. It returns 0 when writing fails,
    // which becomes exit code 1.
    return stbi_write_png(argv[3], picture.width, picture.height, 3, picture.bytes.data(), 0) ? 0 : 1;
}

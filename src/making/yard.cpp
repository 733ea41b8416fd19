/*
 * Turns a drawn plan into land, roads, houses and syndicate ground around the middle of the world.
 * Its land is first made dry and given to a district, then roads are marked, what is still water
 * becomes ocean, and the signs are painted last. The passes over land share one walk that leaves
 * out the sea of the plan.
 */
#include "making/yard.h"

#include <array>

#include "enemies/strongholds.h"
#include "environment/building.h"
#include "making/biomes/cell_frame.h"
#include "making/buildings/blueprints.h"
#include "sprites/world.h"

namespace {

// ~ sea   . meadow   + road   h house with a door   s syndicate ground   S the same with a turret
constexpr std::array<std::string_view, 25> plan{
    "~~~~~~~~~~~~~~~~~~~~~~~~~",  //
    "~.......................~",  //
    "~.+++++++++++++++++++++.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.hhhhh...+.........+.~",  //
    "~.+++++++++++++++++++++.~",  //
    "~.+.hhhhh...+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+.........+.~",  //
    "~.+.........+....sss..+.~",  //
    "~.+.........+....sSs..+.~",  //
    "~.+++++++++++++++++++++.~",  //
    "~.......................~",  //
    "~~~~~~~~~~~~~~~~~~~~~~~~~",  //
};
// 25 rows give 12, so row 12 and column 12, both roads, cross in the middle of the world.
constexpr int half = plan.size() / 2;

// Of the cell at a distance from the middle.
char sign(int right, int down) {
    // Tested before the cast, which would make a negative index huge. The turret, 6 to the right
    // and 9 down, is read from row 21, column 18.
    const bool drawn = std::abs(right) <= half && std::abs(down) <= half;
    return drawn ? plan[static_cast<std::size_t>(half + down)][static_cast<std::size_t>(half + right)] : '~';
}

// The outermost ring of the plan is sea and is passed over, so the grid needs 11 cells on every
// side of its middle.
template <class Visit>
void each_cell(Visit visit) {
    const int middle = world_grid().midGrid;
    for (int down = -half; down <= half; ++down)
        for (int right = -half; right <= half; ++right)
            if (const char drawn = sign(right, down); drawn != '~')
                visit(CellIndex{middle + right, middle + down}, drawn);
}

// As paths of generated worlds do: four main roads leave the middle, all others are side roads.
void carve_roads() {
    WorldGrid& grid = world_grid();
    const CellIndex middle{grid.midGrid, grid.midGrid};
    // Steps 0 to 10 reach from the middle to the ring road, 10 cells away. Every arm begins in the
    // middle, which therefore stands in mainPath four times.
    for (const int dir : {90, 0, 270, 180})
        for (int step = 0; step < half - 1; ++step) {
            const CellIndex at = ahead(middle, dir, step);
            grid.mainPath.push_back(at);
            grid.at(at.i, at.j).path = 1;
        }
    // Needs the main roads marked already: their cells join road here too, but the mark 1 keeps
    // them out of sidePath.
    each_cell([&grid](CellIndex at, char drawn) {
        if (drawn != '+') return;
        grid.road.push_back(at);
        if (grid.at(at.i, at.j).path == 1) return;
        grid.at(at.i, at.j).path = 2;
        grid.sidePath.push_back(at);
    });
}

void paint(const CellFrame& at, char drawn) {
    const bool syndicate = drawn == 's' || drawn == 'S';
    lay_ground(at, {.colour = syndicate ? c_red : make_colour_rgb(90, 110, 60),
                    .effect = at.on_road() ? FloorEf::asphalt : FloorEf::grass,
                    .spawn = syndicate ? nullptr : &spawn_suburb,
                    .shore = spr::shore_grass});
    at.cell.syndi = syndicate;
    if (drawn == 'S') place_syndi_turret(at.cellX, at.cellY);
    if (drawn == 'h') {
        BuildingLooks flats = family_house();
        flats.blueprint = &bp_appartment;
        put_building<objBuildPlain>(at.to(0, 0), flats);
    }
}

}  // namespace

void lay_out_yard() {
    WorldGrid& grid = world_grid();
    each_cell([&grid](CellIndex at, char) {
        Cell& cell = grid.at(at.i, at.j);
        cell.biome = &bio_suburb;
        cell.block = cell.water = false;
        // Counted along rows and columns, not straight: the cell of the turret gets 6 + 9 = 15.
        cell.no = static_cast<short>(std::abs(at.i - grid.midGrid) + std::abs(at.j - grid.midGrid));
        grid.area.push_back(at);
    });
    carve_roads();
    for (int j = 0; j < grid.gridSz; ++j)
        for (int i = 0; i < grid.gridSz; ++i)
            if (grid.at(i, j).water) bio_ocean.paint(CellFrame(i, j));
    // The ground depends on whether a cell is on a road, so the roads must be carved by now.
    each_cell([](CellIndex at, char drawn) { paint(CellFrame(at.i, at.j), drawn); });
    generation().areaInfo[0].name = "The Yard";
}

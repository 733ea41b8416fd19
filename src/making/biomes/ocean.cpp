#include "making/biomes/cell_frame.h"
#include "sounds/environment.h"

namespace {

// The sea between the land. It counts for the rest of the big set pieces: beyond a strip of it they may come
// again.
void paint(const CellFrame& at) {
    Cell& cell = at.cell;
    cell.spr = -1;
    cell.floorEf = FloorEf::ocean;
    cell.amb = cell.ambN = snd::amb_sea;
    name_area(at, "Ocean");
    count_down_modules();

    for (int i = at.i - 1; i <= at.i + 1; ++i)
        for (int j = at.j - 1; j <= at.j + 1; ++j)
            if (gget_floor(i, j)) cell.floorEf = FloorEf::shore;
    if (cell.floorEf == FloorEf::shore) world_grid().shoreCell.push_back({at.i, at.j});
}

}  // namespace

const Biome bio_ocean{"bio_ocean", paint};

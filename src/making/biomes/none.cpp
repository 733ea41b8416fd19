#include "making/biomes/cell_frame.h"
#include "sounds/environment.h"

namespace {

// Nothing at all, with the sound of the sea.
void paint(const CellFrame& at) {
    at.cell.spr = -1;
    at.cell.amb = at.cell.ambN = snd::amb_sea;
    name_area(at, "none");
    if (!at.on_road()) count_down_modules();
}

}  // namespace

const Biome bio_none{"bio_none", paint};

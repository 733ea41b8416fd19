#include "game/path_marks.h"

#include "sprites/effects.h"
#include "world/generation.h"

void mark_paths() {
    WorldGrid& grid = world_grid();
    const auto mark = [](CellIndex at) -> objTestObj& {
        auto& marker = instance_create<objTestObj>(cell_pos(at.i), cell_pos(at.j));
        marker.sprite_index = spr::debug_marker;
        return marker;
    };
    for (const CellIndex at : grid.sidePath) {
        objTestObj& marker = mark(at);
        marker.image_blend = c_aqua;
        marker.image_xscale = marker.image_yscale = 1.5;
        marker.image_alpha = 0.5;
    }
    for (const CellIndex at : grid.mainPath) mark(at).image_blend = c_blue;
    for (const CellIndex at : generation().gridEnd) grid.at(at.i, at.j).col = c_orange;
}

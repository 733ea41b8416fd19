/*
 * Keeps what the camera sees and turns it into ranges of floor and decal cells. read() has to come
 * before count_visible(), which works on the view it stored; follow() notes the camera's cell on
 * its own.
 */
#include "effects/world_view.h"

#include <cmath>

#include "effects/decals.h"
#include "engine/view.h"
#include "world/grid.h"

namespace {
// Two more than fit, since the border may cut through cells on both sides. Those at the far edge end there.
void count_cells(double from, double length, double cell, int cells, int& first, int& count) {
    first = static_cast<int>(std::floor(from / cell));
    if (first < 0) first = 0;
    count = static_cast<int>(std::floor(length / cell)) + 2;
    // With 20 cells, first 15 and count 9, the sum 24 passes 19, so count becomes 5: cells 15 to
    // 19. A view wholly past the end gets 0.
    if (first + count > cells - 1) count = std::max(cells - first, 0);
}
}  // namespace

void WorldView::read() {
    c_vx = camera_get_view_x();
    c_vy = camera_get_view_y();
    c_cw = camera_get_view_width();
    c_ch = camera_get_view_height();
}

void WorldView::count_visible() {
    const int size = world_grid().gridSz;
    count_cells(c_vx, c_cw, 256, size, floor.column, floor.columns);
    count_cells(c_vy, c_ch, 256, size, floor.row, floor.rows);
    count_cells(c_vx, c_cw, Decals::decGridCellSz, Decals::decGridSz, decals.column, decals.columns);
    count_cells(c_vy, c_ch, Decals::decGridCellSz, Decals::decGridSz, decals.row, decals.rows);
}

void WorldView::follow(double x, double y) {
    const int column = pos_cell(x), row = pos_cell(y);
    // Taken before camw is replaced; a jump over several cells still counts as 1.
    shiftw = static_cast<int>(clamp(column - camw, -1, 1));
    shifth = static_cast<int>(clamp(row - camh, -1, 1));
    camw = column;
    camh = row;
}

#include "world/road_tiles.h"

#include <cmath>

bool road_leads(const Cell& cell, int right, int down) {
    const int code = right ? cell.roadH : cell.roadV;
    return code == 2 || code == right + down;
}

bool on_carriageway(double x, double y) {
    const Cell cell = world_grid().look_at(x, y);
    if (cell.roadSpr < 0) return false;
    constexpr double half = 84;  // of its width
    const double right = x - cell_pos(pos_cell(x)), down = y - cell_pos(pos_cell(y));
    if (std::abs(cell.roadH) == 1 && std::abs(cell.roadV) == 1)  // a bend, round a corner of the cell
        return std::abs(point_distance(right, down, cell.roadH * 128, cell.roadV * 128) - 128) < half;
    const auto covers = [](int leads, double along, double aside) {
        return leads != 0 && std::abs(aside) < half && (leads == 2 || along * leads > -half);
    };
    return covers(cell.roadH, right, down) || covers(cell.roadV, down, right);
}

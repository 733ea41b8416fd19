/*
 * Keeps the cells of the world and answers questions about them, both for generation and for the
 * running game. Places in pixels become indices through pos_cell, while the probes that look ahead
 * of a path walk in cells with fractions and cut them when they read. WorldGrid::at does not check
 * its indices, so the probes test for the edge first, and other readers go through look, which
 * makes up a closed cell outside.
 */
#include "world/grid.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/maths.h"
#include "world/game_flow.h"

namespace {

// A line of cells that starts beside (x, y). It is cut toward zero like every index.
struct Walk {
    double x, y;
    void go(double distance, double dir) {
        x += lengthdir_x(distance, dir);
        y += lengthdir_y(distance, dir);
    }
};

// To be asked before the indices are cut: -0.5 would be cut to 0 and pass for the first cell.
bool outside(const WorldGrid& grid, double i, double j) {
    return lt(i, 0) || lt(j, 0) || ge(i, grid.gridSz) || ge(j, grid.gridSz);
}

bool is_land(const WorldGrid& grid, double i, double j) {
    return !grid.at(static_cast<int>(i), static_cast<int>(j)).block;
}

// The result holds west, east, north and south in this order. A cell on the rim of the grid gets
// `other` for all four sides, even for those with a neighbour inside: at (0, 5) that is {180, 0,
// 90, 270} for true and four times -1 for false.
template <class Borders>
Sides check_sides(int i, int j, bool other, Borders borders) {
    constexpr struct { int di, dj, dir; } sides[] = {{-1, 0, 180}, {1, 0, 0}, {0, -1, 90}, {0, 1, 270}};
    const WorldGrid& grid = world_grid();
    const bool inner = i > 0 && j > 0 && i < grid.gridSz - 1 && j < grid.gridSz - 1;
    Sides result;
    for (int side = 0; side < 4; ++side) {
        const auto [di, dj, dir] = sides[side];
        result[side] = (inner ? borders(grid.at(i + di, j + dj)) : other) ? dir : -1;
    }
    return result;
}

}  // namespace

// Everything known about the old world goes, and references got from `at` are no longer valid. The
// path grid is left empty, so whoever needs one creates it afterwards. A size of 150 puts the
// middle at 75.
void WorldGrid::resize(int size) {
    area.clear(), mainArea.clear(), mainPath.clear(), sidePath.clear(), road.clear();
    shoreCell.clear();
    pathGrid = {};
    gridSz = size;
    midGrid = size / 2;
    cells_.assign(static_cast<std::size_t>(size) * size, Cell{});
}

Cell WorldGrid::look(int i, int j) const {
    if (i >= 0 && j >= 0 && i < gridSz && j < gridSz) return at(i, j);
    // A copy of the nearest border cell, so changes to it do not reach the grid. look(-3, 10)
    // takes cell (0, 10), closes it and keeps its biome, water and ambience.
    Cell cell = at(std::clamp(i, 0, gridSz - 1), std::clamp(j, 0, gridSz - 1));
    cell.block = true;
    cell.syndi = false;
    cell.biomeSpawn = nullptr;
    cell.roadSpr = -1;
    cell.path = 0;
    cell.roadH = cell.roadV = 0;
    return cell;
}

Cell WorldGrid::look_at(double x, double y) const { return look(pos_cell(x), pos_cell(y)); }

bool WorldGrid::inside(double i, double j) const {
    // Meant for whole indices: in a grid of 150, 149 is inside, but 149.5 is not.
    return i >= 0 && j >= 0 && i <= gridSz - 1 && j <= gridSz - 1;
}

// Rounds down, not toward zero: -1 belongs to cell -1, where a plain cast would give 0 and put it
// inside the world.
int pos_cell(double v) { return static_cast<int>(std::floor(v / 256)); }

CellIndex ahead(CellIndex from, int dir, int cells) {
    constexpr CellIndex unit[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};
    // Folds the direction into 0 to 359 first, so negative ones and full turns work: -90 becomes
    // 270, entry 3, one row down; 450 becomes 90, one row up.
    const CellIndex step = unit[(dir % 360 + 360) % 360 / 90];
    return {from.i + step.i * cells, from.j + step.j * cells};
}

int gget_block(double i, double j) {
    const WorldGrid& grid = world_grid();
    // As a truth value, -1 counts as closed too, so who needs to tell the edge from closed cells
    // must compare the number.
    return outside(grid, i, j) ? -1 : !is_land(grid, i, j);
}

int gget_block_pos(double x, double y) { return game_flow().ready ? gget_block(x / 256, y / 256) : -1; }

int gget_road(double i, double j) {
    const WorldGrid& grid = world_grid();
    return outside(grid, i, j) ? -1 : grid.at(static_cast<int>(i), static_cast<int>(j)).path;
}

bool gget_floor(double i, double j) {
    const WorldGrid& grid = world_grid();
    return !outside(grid, i, j) && !grid.at(static_cast<int>(i), static_cast<int>(j)).water;
}

void set_grid_floor(int i, int j, int spr, Color colour) {
    WorldGrid& grid = world_grid();
    if (!grid.inside(i, j)) return;
    Cell& cell = grid.at(i, j);
    cell.spr = static_cast<short>(spr);
    cell.col = colour;
}

Sides gen_bio_check(int i, int j, const Biome& biome) {
    // Biomes are told apart by their address, so `biome` must be the very object that the cells
    // point to, not a copy.
    return check_sides(i, j, true, [&](const Cell& next) { return next.biome != &biome; });
}

Sides gen_bio_check_inv(int i, int j, const Biome& biome) {
    return check_sides(i, j, false, [&](const Cell& next) { return next.biome == &biome; });
}

Sides gen_wall_check_inv(int i, int j) {
    return check_sides(i, j, false, [](const Cell& next) { return !next.block; });
}

Sides gen_wall_check(int i, int j) {
    // Reads the cell itself without a check, so (i, j) must be inside. With a beach, none of its
    // sides counts.
    const bool beach = static_cast<bool>(world_grid().at(i, j).shoreSpr);
    return check_sides(i, j, false, [&](const Cell& next) { return next.water && !beach; });
}

template <class Hit>
static bool check_line(double x, double y, double dir, double steps, Hit hit) {
    const WorldGrid& grid = world_grid();
    Walk line{x, y};
    for (int step = 0; step < static_cast<int>(steps); ++step) {
        // Steps before it looks, so the starting cell is not tested: from (10, 10) with direction
        // 0 and 3 steps it reads columns 11, 12 and 13. A fraction of a step is dropped.
        line.go(1, dir);
        if (outside(grid, line.x, line.y)) return true;
        if (hit(grid.at(static_cast<int>(line.x), static_cast<int>(line.y)))) return true;
    }
    return false;
}

bool gcheck_line_for_floor(double x, double y, double dir, double steps) {
    return check_line(x, y, dir, steps, [](const Cell& cell) { return !cell.block; });
}

bool gcheck_line_for_road(double x, double y, double dir, double steps) {
    return check_line(x, y, dir, steps, [](const Cell& cell) { return cell.roadSpr >= 0; });
}

bool gcheck_thickline_for_floor(double x, double y, double dir, double steps, double thick) {
    // So far from any step number a cell can hold that the difference exceeds the tolerance of 0
    // every time.
    constexpr double nobody = -1e6;  // land of every path counts
    return gcheck_thickline_for_floor_pid(x, y, dir, steps, thick, nobody, 0);
}

// Only the cells beside the line count, and land of the asking path itself, `pid` give or take `tol`, does
// not.
bool gcheck_thickline_for_floor_pid(double x, double y, double dir, double steps, double thick, double pid,
                                    double tol) {
    const WorldGrid& grid = world_grid();
    Walk line{x, y};
    for (int step = 0; step < static_cast<int>(steps); ++step) {
        line.go(1, dir);
        for (const double side : {dir + 90, dir + 270}) {
            for (int width = 1; width <= static_cast<int>(thick); ++width) {
                // Measured from the line outward on both sides. At (11, 10), heading 0 with a
                // thickness of 2, it reads rows 9, 8, 11 and 12 of column 11, but not the line's
                // own cell.
                Walk beside = line;
                beside.go(width, side);
                if (outside(grid, beside.x, beside.y)) return true;
                const int no = grid.at(static_cast<int>(beside.x), static_cast<int>(beside.y)).no;
                // With `pid` 20 and `tol` 3, land of step 18 is let through and land of step 24
                // stops the path.
                if (is_land(grid, beside.x, beside.y) && std::abs(no - pid) > tol) return true;
            }
        }
    }
    return false;
}

bool gcheck_rect_for_floor(double x1, double y1, double x2, double y2) {
    const WorldGrid& grid = world_grid();
    // Both corners belong to the rectangle: columns 4 to 6 make 3. If the second corner lies
    // before the first, nothing is tested and the answer is false.
    for (int row = 0; row < static_cast<int>(y2 - y1 + 1); ++row)
        for (int column = 0; column < static_cast<int>(x2 - x1 + 1); ++column)
            if (outside(grid, x1 + column, y1 + row) || is_land(grid, x1 + column, y1 + row)) return true;
    return false;
}

CellIndex get_nearest_road(double x, double y, int n) {
    const WorldGrid& grid = world_grid();
    const int ci = pos_cell(x), cj = pos_cell(y);
    // The window has n cells a side but leans left and up when n is odd: around column 10 with n =
    // 3 it covers 8, 9 and 10.
    const int left = static_cast<int>(std::floor(ci - n * 0.5)),
              top = static_cast<int>(std::floor(cj - n * 0.5));
    CellIndex nearest{-1, -1};
    // Pairs compare their first part first: fewer cells away wins, and the distance in pixels
    // decides between equals. If both are equal, the cell found earlier stays.
    std::pair best(1 << 30, 0.0);  // in cells, and within them
    for (int j = std::max(top, 0); j < std::min(top + n, grid.gridSz); ++j)
        for (int i = std::max(left, 0); i < std::min(left + n, grid.gridSz); ++i) {
            if (grid.at(i, j).roadSpr < 0) continue;
            const std::pair distance((i - ci) * (i - ci) + (j - cj) * (j - cj),
                                     point_distance(cell_pos(i), cell_pos(j), x, y));
            if (distance >= best) continue;
            best = distance;
            nearest = {i, j};
        }
    return nearest;
}

RoadCell road_nearest_to_obj(int i, int j, double x, double y) {
    const WorldGrid& grid = world_grid();
    RoadCell nearest;
    // Both the queue of the search and the record of what was visited, so loops in the road come
    // to an end.
    std::vector<CellIndex> reached;
    const auto reach = [&](int column, int row) {
        const CellIndex at{column, row};
        // look answers without a road outside the grid, which stops the search at the edge.
        if (grid.look(column, row).roadSpr < 0 || std::ranges::find(reached, at) != reached.end()) return;
        reached.push_back(at);
        const double distance = point_distance(cell_pos(column), cell_pos(row), x, y);
        if (nearest.cell.i < 0 || distance < nearest.distance) nearest = {at, distance};
    };
    reach(i, j);
    for (std::size_t n = 0; n < reached.size(); ++n) {
        // A copy, because reach may grow the vector and move its elements; the index loop is
        // needed for the same reason.
        const CellIndex from = reached[n];
        reach(from.i + 1, from.j), reach(from.i - 1, from.j);
        reach(from.i, from.j - 1), reach(from.i, from.j + 1);
    }
    return nearest;
}

WalkingGround walking_ground(Vec2 from, Vec2 to, double margin, bool (*is_closed)(const Cell& cell),
                             double cell) {
    const Rect both{std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x),
                    std::max(from.y, to.y)},
        area = both.grown(margin);
    // The extra one covers the remainder of the division: 650 pixels with cells of 32 give 20 + 1
    // columns.
    PathGrid grid = mp_grid_create(area.left, area.top, static_cast<int>((area.right - area.left) / cell) + 1,
                                   static_cast<int>((area.bottom - area.top) / cell) + 1, cell, cell);
    for (int i = pos_cell(area.left); i <= pos_cell(area.right); ++i)
        for (int j = pos_cell(area.top); j <= pos_cell(area.bottom); ++j)
            if (is_closed(world_grid().look(i, j)))
                mp_grid_add_rectangle(grid, i * 256, j * 256, i * 256 + 255, j * 256 + 255);
    return {area, std::move(grid)};
}

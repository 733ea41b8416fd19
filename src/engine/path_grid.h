// Ways over a coarse grid of free and blocked cells: routes of vehicles over the roads, of the droid through
// the base. One step around obstacles that stand anywhere is mp_potential_step_object's work (see
// collision.h).
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/maths.h"

class Instance;

// An empty grid has no cells: blocking does nothing, and no way leads anywhere.
struct PathGrid {
    double left = 0, top = 0, cell_width = 1, cell_height = 1;
    int columns = 0, rows = 0;
    std::vector<std::uint8_t> blocked;  // row by row

    bool is_free(int column, int row) const {
        return column >= 0 && row >= 0 && column < columns && row < rows && !blocked[row * columns + column];
    }
    Vec2 centre(int column, int row) const {
        return {left + (column + 0.5) * cell_width, top + (row + 0.5) * cell_height};
    }
};

PathGrid mp_grid_create(double left, double top, int columns, int rows, double cell_width,
                        double cell_height);
void mp_grid_add_cell(PathGrid& grid, int column, int row);

// Every cell that the rectangle touches, both corners included: 256 i to 256 i + 255 is one cell of 256 px.
void mp_grid_add_rectangle(PathGrid& grid, double x1, double y1, double x2, double y2);
void mp_grid_clear_rectangle(PathGrid& grid, double x1, double y1, double x2, double y2);

// Every cell that the instance's mask reaches into; one that only its box touches stays free.
void mp_grid_add_instances(PathGrid& grid, const Instance& instance);

// The shortest way over free cells: the start, the centres of the cells between, the goal. Diagonal steps
// never cut the corner of a blocked cell. Nothing when an end is blocked or outside, or when no way leads
// there.
std::optional<std::vector<Vec2>> mp_grid_path(const PathGrid& grid, Vec2 from, Vec2 to, bool diagonals);

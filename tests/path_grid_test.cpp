/*
 * Checks the path finder on grids of blocked cells. Small maps drawn as text pin down exact way
 * points and the searches that must give nothing, while rectangles are checked by counting the
 * cells left free. Random maps then compare the length of each way with distances from a slow
 * relaxation that shares only the grid with the search.
 */
#include "engine/path_grid.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <string_view>

namespace {

// '#' is blocked. Cells of 10 px from the origin.
PathGrid grid_of(std::initializer_list<std::string_view> rows) {
    // The first row sets the width, so there must be at least one row and no later row may be
    // shorter, or the loop below reads past its end.
    PathGrid grid =
        mp_grid_create(0, 0, static_cast<int>(rows.begin()->size()), static_cast<int>(rows.size()), 10, 10);
    int row = 0;
    for (const std::string_view line : rows) {
        for (int column = 0; column < grid.columns; ++column)
            if (line[column] == '#') mp_grid_add_cell(grid, column, row);
        ++row;
    }
    return grid;
}

int free_cells(const PathGrid& grid) {
    return static_cast<int>(std::count(grid.blocked.begin(), grid.blocked.end(), 0));
}

double length(const std::vector<Vec2>& way) {
    double sum = 0;
    for (std::size_t i = 1; i < way.size(); ++i) sum += point_distance(way[i - 1], way[i]);
    return sum;
}

TEST(PathGrid, RectanglesTouchBothCorners) {
    PathGrid grid = mp_grid_create(0, 0, 10, 10, 256, 256);
    // With cells of 256 px, 256 and 511 both fall in cell 1, so one cell goes: 100 - 1 = 99.
    mp_grid_add_rectangle(grid, 256, 256, 511, 511);
    EXPECT_EQ(free_cells(grid), 99);
    EXPECT_FALSE(grid.is_free(1, 1));
    // The corners may come in either order. Cells 1 to 2 both ways make four, of which (1, 1) is
    // already blocked: 99 - 3 = 96.
    mp_grid_add_rectangle(grid, 512, 512, 256, 256);  // 512 lies in the next cell
    EXPECT_EQ(free_cells(grid), 96);
    // 2400 / 256 is 9.4, so only the last row is hit, over its full width: 96 - 10 = 86.
    mp_grid_add_rectangle(grid, -1e9, 2400, 1e9, INFINITY);
    EXPECT_EQ(free_cells(grid), 86);
    mp_grid_clear_rectangle(grid, -500, -500, -1, -1);  // wholly outside
    EXPECT_EQ(free_cells(grid), 86);
    mp_grid_clear_rectangle(grid, -1, -1, 9999, 9999);
    EXPECT_EQ(free_cells(grid), 100);
}

TEST(PathGrid, WaysRunFromTheStartOverCentresToTheGoal) {
    const PathGrid grid = grid_of({"..#.",  //
                                   ".#..",  //
                                   "....", "###."});
    // Start and goal take the place of their own cells' centres: (5, 5) and (35, 5) are not on the
    // way.
    const auto straight = mp_grid_path(grid, {2, 2}, {33, 7}, false);
    ASSERT_TRUE(straight);
    EXPECT_EQ(*straight,
              (std::vector<Vec2>{{2, 2}, {5, 15}, {5, 25}, {15, 25}, {25, 25}, {35, 25}, {35, 15}, {33, 7}}));
    EXPECT_EQ(*mp_grid_path(grid, {2, 2}, {8, 8}, true), (std::vector<Vec2>{{2, 2}, {8, 8}}));

    // No way through the gap between two blocked cells that meet at a corner, nor past a single corner.
    const auto with_diagonals = mp_grid_path(grid, {5, 5}, {25, 15}, true);
    ASSERT_TRUE(with_diagonals);
    EXPECT_EQ(*with_diagonals, (std::vector<Vec2>{{5, 5}, {5, 15}, {5, 25}, {15, 25}, {25, 25}, {25, 15}}));
}

TEST(PathGrid, NoWayIsNothing) {
    PathGrid grid = grid_of({".#.", ".#.", ".##"});
    EXPECT_FALSE(mp_grid_path(grid, {5, 5}, {25, 5}, true));  // walled off
    EXPECT_FALSE(mp_grid_path(grid, {5, 5}, {15, 5}, true));  // blocked goal
    EXPECT_FALSE(mp_grid_path(grid, {15, 5}, {5, 5}, true));  // blocked start
    EXPECT_FALSE(mp_grid_path(grid, {5, 5}, {5, 30}, true));  // just outside
    // -0.1 has to round down to cell -1. Cut towards zero it would land in cell 0 and find a way.
    EXPECT_FALSE(mp_grid_path(grid, {-0.1, 5}, {5, 5}, true));
    EXPECT_FALSE(mp_grid_path(PathGrid(), {0, 0}, {0, 0}, false));
    PathGrid empty;
    mp_grid_add_cell(empty, 0, 0);
    mp_grid_add_rectangle(empty, 0, 0, 100, 100);
}

TEST(PathGrid, WaysAreTheShortest) {
    std::mt19937 dice(3);
    for (int round = 0; round < 60; ++round) {
        const bool diagonals = round % 2;
        PathGrid grid = mp_grid_create(0, 0, 12, 9, 10, 10);
        for (int i = 0; i < 35; ++i) mp_grid_add_cell(grid, dice() % 12, dice() % 9);
        // Each search starts in this cell, so it must be free whatever the dice said.
        grid.blocked[0] = 0;
        // All distances from the first cell, by relaxing every step until nothing changes.
        std::vector<double> distance(grid.blocked.size(), INFINITY);
        distance[0] = 0;
        for (bool changed = true; changed;) {
            changed = false;
            for (int row = 0; row < 9; ++row)
                for (int column = 0; column < 12; ++column)
                    for (int down = -1; down <= 1; ++down)
                        for (int right = -1; right <= 1; ++right) {
                            if (right && down && !diagonals) continue;
                            // For a diagonal step the last two are the cells whose corner it
                            // passes. For a straight one they are the target and the cell it
                            // leaves.
                            if (!grid.is_free(column + right, row + down) ||
                                !grid.is_free(column + right, row) || !grid.is_free(column, row + down))
                                continue;
                            const double there = distance[row * 12 + column] + 10 * std::hypot(right, down);
                            double& known = distance[(row + down) * 12 + column + right];
                            // The margin keeps rounding from counting as a change, so the passes
                            // come to an end.
                            if (there < known - 1e-6) known = there, changed = true;
                        }
        }
        for (int row = 0; row < 9; ++row)
            for (int column = 0; column < 12; ++column) {
                // (5, 5) is the centre of the first cell, so every leg joins two centres and the
                // lengths compare directly.
                const auto way = mp_grid_path(grid, {5, 5}, grid.centre(column, row), diagonals);
                const double expected = distance[row * 12 + column];
                ASSERT_EQ(way.has_value(), grid.is_free(column, row) && std::isfinite(expected));
                if (way) {
                    ASSERT_NEAR(length(*way), expected, 1e-6);
                }
            }
    }
}

}  // namespace

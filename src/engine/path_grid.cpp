/*
 * Blocks and frees cells of a grid and finds shortest ways over the free ones. Places in pixels
 * become a column and a row through one helper, and what lies outside the grid lands on a cell
 * that does not count as free. Rectangles and instance masks write the bytes of `blocked`, which
 * the search reads back through `may_step`. The search is an A* that runs backwards from the goal;
 * a second pass then walks from the start along falling costs and collects the points.
 */
#include "engine/path_grid.h"

#include <algorithm>
#include <limits>
#include <queue>

#include "engine/spatial.h"

namespace {

struct Step {
    int right, down, cost;
};
// The costs stand to each other as 1 to the root of 2, and sums of whole numbers compare exactly.
constexpr int straight = 985, diagonal = 1393;
// The four straight steps come first, so a search without diagonals just uses the first four.
constexpr Step steps[] = {{1, 0, straight},  {0, -1, straight},  {-1, 0, straight}, {0, 1, straight},
                          {1, -1, diagonal}, {-1, -1, diagonal}, {-1, 1, diagonal}, {1, 1, diagonal}};

// -1 before the first cell, `count` behind the last one.
int cell_at(double place, double first, double size, int count) {
    // Rounds down, not towards 0: with cells of 256 px, a place 10 px before the first cell gives
    // -1, where a plain cast would give cell 0. Clamping before the cast keeps far places within
    // an int.
    return static_cast<int>(clamp(std::floor((place - first) / size), -1, count));
}

// A diagonal step also needs both cells beside it free. The step back asks for the same two, so a
// way found from the goal can be walked from the start.
bool may_step(const PathGrid& grid, int column, int row, Step step) {
    return grid.is_free(column + step.right, row + step.down) &&
           (step.cost == straight ||
            (grid.is_free(column + step.right, row) && grid.is_free(column, row + step.down)));
}

// The corners may come in any order. A rectangle wholly before the grid ends at -1 and one wholly
// behind it begins at `count`, so the loops do not run for either.
void set_rectangle(PathGrid& grid, double x1, double y1, double x2, double y2, bool blocked) {
    const int first_column = std::max(0, cell_at(std::min(x1, x2), grid.left, grid.cell_width, grid.columns));
    const int last_column = cell_at(std::max(x1, x2), grid.left, grid.cell_width, grid.columns);
    const int first_row = std::max(0, cell_at(std::min(y1, y2), grid.top, grid.cell_height, grid.rows));
    const int last_row = cell_at(std::max(y1, y2), grid.top, grid.cell_height, grid.rows);
    for (int row = first_row; row <= std::min(last_row, grid.rows - 1); ++row)
        for (int column = first_column; column <= std::min(last_column, grid.columns - 1); ++column)
            grid.blocked[row * grid.columns + column] = blocked;
}

}  // namespace

PathGrid mp_grid_create(double left, double top, int columns, int rows, double cell_width,
                        double cell_height) {
    return {left,
            top,
            cell_width,
            cell_height,
            columns,
            rows,
            std::vector<std::uint8_t>(static_cast<std::size_t>(columns) * rows)};
}

// `is_free` is false outside the grid, so the index is only worked out for a cell that exists.
void mp_grid_add_cell(PathGrid& grid, int column, int row) {
    if (grid.is_free(column, row)) grid.blocked[row * grid.columns + column] = true;
}

void mp_grid_add_rectangle(PathGrid& grid, double x1, double y1, double x2, double y2) {
    set_rectangle(grid, x1, y1, x2, y2, true);
}

void mp_grid_clear_rectangle(PathGrid& grid, double x1, double y1, double x2, double y2) {
    set_rectangle(grid, x1, y1, x2, y2, false);
}

// The box picks the cells worth a look, then the mask decides for each. The loops may run over -1
// and `count`, as mp_grid_add_cell passes over those.
void mp_grid_add_instances(PathGrid& grid, const Instance& instance) {
    const TurnedMask mask = mask_of(instance);
    const Vec2 place = instance.position();
    if (mask.empty()) return;
    const Rect& box = mask.box();
    const int first_column = cell_at(place.x + box.left, grid.left, grid.cell_width, grid.columns);
    const int last_column = cell_at(place.x + box.right, grid.left, grid.cell_width, grid.columns);
    const int first_row = cell_at(place.y + box.top, grid.top, grid.cell_height, grid.rows);
    const int last_row = cell_at(place.y + box.bottom, grid.top, grid.cell_height, grid.rows);
    for (int row = first_row; row <= last_row; ++row)
        for (int column = first_column; column <= last_column; ++column) {
            // The mask lies around the instance's own position, so the cell is moved there instead
            // of the mask to the grid.
            const double x = grid.left + column * grid.cell_width - place.x;
            const double y = grid.top + row * grid.cell_height - place.y;
            if (mask.meets_box({x, y, x + grid.cell_width, y + grid.cell_height}))
                mp_grid_add_cell(grid, column, row);
        }
}

std::optional<std::vector<Vec2>> mp_grid_path(const PathGrid& grid, Vec2 from, Vec2 to, bool diagonals) {
    const int start_column = cell_at(from.x, grid.left, grid.cell_width, grid.columns);
    const int start_row = cell_at(from.y, grid.top, grid.cell_height, grid.rows);
    const int goal_column = cell_at(to.x, grid.left, grid.cell_width, grid.columns);
    const int goal_row = cell_at(to.y, grid.top, grid.cell_height, grid.rows);
    // Past this line both ends lie inside the grid, so they may index `left_to_go`.
    if (!grid.is_free(start_column, start_row) || !grid.is_free(goal_column, goal_row)) return {};

    // The search runs from the goal, nearest guess first, until it reaches the start. After that `left_to_go`
    // leads downhill from the start.
    constexpr int unknown = std::numeric_limits<int>::max();
    std::vector<int> left_to_go(grid.blocked.size(), unknown);
    // The cost to the start if nothing stood in the way, so it is never too high. With diagonals,
    // 3 across and 1 down give 3 * 985 + 408 = 3363, the same as two straight steps and one
    // diagonal.
    const auto guess = [&](int column, int row) {
        const int across = std::abs(column - start_column), down = std::abs(row - start_row);
        if (!diagonals) return (across + down) * straight;
        return std::max(across, down) * straight + std::min(across, down) * (diagonal - straight);
    };
    struct Candidate {
        int total, walked, column, row;
        // The queue hands out its largest element, so the lower total has to count as larger.
        // Among equal totals the one that has walked further comes first, as it is nearer to the
        // start.
        bool operator<(const Candidate& other) const {
            return total != other.total ? total > other.total : walked < other.walked;
        }
    };
    std::priority_queue<Candidate> open;
    const int step_count = diagonals ? 8 : 4;
    // Notes a cell only when this way to it is shorter. An earlier, dearer candidate for the cell
    // stays in the queue.
    const auto reach = [&](int column, int row, int walked) {
        int& known = left_to_go[row * grid.columns + column];
        if (walked >= known) return;
        known = walked;
        open.push({walked + guess(column, row), walked, column, row});
    };
    reach(goal_column, goal_row, 0);
    // The start is left on top, not taken out, so an empty queue afterwards means that no way
    // exists.
    while (!open.empty() && !(open.top().column == start_column && open.top().row == start_row)) {
        const Candidate at = open.top();
        open.pop();
        // A shorter way to this cell was found after this candidate was queued.
        if (at.walked > left_to_go[at.row * grid.columns + at.column]) continue;
        for (int i = 0; i < step_count; ++i)
            if (may_step(grid, at.column, at.row, steps[i]))
                reach(at.column + steps[i].right, at.row + steps[i].down, at.walked + steps[i].cost);
    }
    if (open.empty()) return {};

    // Of several shortest ways, the one that goes straight on as long as it can.
    std::vector<Vec2> way{from};
    int column = start_column, row = start_row, heading = 0;
    while (column != goal_column || row != goal_row) {
        const int left = left_to_go[row * grid.columns + column];
        // True if the step lies on a shortest way: the cost there must be less by exactly the
        // price of the step. Without diagonals the costs are multiples of 985, so a diagonal step
        // cannot match.
        const auto leads_on = [&](int i) {
            return may_step(grid, column, row, steps[i]) &&
                   left_to_go[(row + steps[i].down) * grid.columns + column + steps[i].right] ==
                       left - steps[i].cost;
        };
        // Each cell on the way got its cost from a neighbour nearer to the goal, so a fitting step
        // turns up before the table ends.
        if (!leads_on(heading))
            for (heading = 0; !leads_on(heading);) ++heading;
        column += steps[heading].right;
        row += steps[heading].down;
        way.push_back(grid.centre(column, row));
    }
    // The exact goal replaces the centre of its cell. If both ends share one cell, no step was
    // taken and the goal is added, so the way has at least two points.
    if (way.size() > 1)
        way.back() = to;
    else
        way.push_back(to);
    return way;
}

// A corridor of the syndicate that winds through closed ground.
#include <algorithm>

#include "making/generation/carver.h"
#include "making/spare/syndimaze.h"

// Walks one cell per step, furnishes ground that is still closed and turns whenever the count to
// the next turn runs out. Cells that are open already count as steps, but get no furniture. Where
// no way is free it ends early, without an exit.
void Carver::maze_path(CellIndex at, int steps, int dir, int first_turn, const Roll& turn, int no) {
    constexpr std::array dirs{0, 90, 180, 270};
    const WorldGrid& grid = world_grid();
    open_area(nullptr);
    std::vector<CellIndex> corridor;
    int to_turn = irandom(first_turn) + 2;
    for (int step = 0; step < steps && grid.inside(at.i, at.j); ++step) {
        start_step();
        if (--to_turn <= 0) {
            to_turn = turn();
            const auto is_free = [&](int to) {
                return to != (dir + 180) % 360 && !gcheck_line_for_floor(at.i, at.j, to, to_turn + 1);
            };
            // A real turn comes first, straight on only if there is none. The length just drawn is
            // also tested: for 4 it asks for 5 free cells.
            std::optional<int> to = draw_dir(dirs, [&](int way) { return way != dir && is_free(way); });
            if (!to) to = draw_dir(dirs, is_free);
            if (!to) break;  // closed in: the maze ends here
            dir = *to;
        }
        if (grid.at(at.i, at.j).block) {
            claim(at, PathKind::side, false, no);
            // The last step is asked for first, so a maze of one step is all exit.
            const MazePart part = step == steps - 1 ? MazePart::exit
                                  : step == 0       ? MazePart::entrance
                                                    : MazePart::corridor;
            bio_syndimaze_cell({at.i, at.j}, dir, part);
            corridor.push_back(at);
        }
        const CellIndex next = ahead(at, dir);
        at = {std::clamp(next.i, 0, grid.gridSz - 1), std::clamp(next.j, 0, grid.gridSz - 1)};
    }
    clear_path(corridor);
    generation().gridEnd.push_back(at);
}

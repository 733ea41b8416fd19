/*
 * Finds all land that can be walked to from the roads, then opens fences of plots that were not
 * reached. A new gate adds its plot, and whatever lies open behind it, to the visited cells, so
 * that the next plot can go through there.
 */
#include "making/generation/gates.h"

#include <algorithm>
#include <vector>

#include "engine/collision.h"
#include "environment/fence.h"
#include "making/biomes/cell_frame.h"

namespace {

constexpr int sides[] = {270, 90, 0, 180};  // as houses choose their front

// The middle of a cell's side, 128 from its centre, where a fence would stand.
Vec2 between(CellIndex at, int dir) { return Vec2{cell_pos(at.i), cell_pos(at.j)} + polar(128, dir); }

// Where people get to without a leap over a fence.
class Visited {
public:
    Visited() {
        for (const CellIndex road : world_grid().road) walk_from(road);
    }
    bool knows(CellIndex at) const { return cells[place(at)]; }
    void walk_from(CellIndex start) {
        std::vector<CellIndex> next{start};
        while (!next.empty()) {
            const CellIndex at = next.back();
            next.pop_back();
            if (knows(at)) continue;
            cells[place(at)] = true;
            // The floor is asked for first, since knows() does not check the border of the world.
            for (const int dir : sides)
                if (const CellIndex beside = ahead(at, dir);
                    gget_floor(beside.i, beside.j) && !knows(beside) && is_open(between(at, dir)))
                    next.push_back(beside);
        }
    }

private:
    static std::size_t place(CellIndex at) {
        return static_cast<std::size_t>(at.i * world_grid().gridSz + at.j);
    }
    std::vector<bool> cells =
        std::vector<bool>(static_cast<std::size_t>(world_grid().gridSz * world_grid().gridSz));
};

// Without a fence there, or with one of the syndicate, the side is refused and the next one gets
// its turn.
bool make_way(CellIndex from, int dir) {
    const Vec2 side = between(from, dir);
    objFence* fence = collision_circle<objFence>(side.x, side.y, 4);
    return fence && !fence->syndi && open_gate(*fence);
}

}  // namespace

void open_gates() {
    Visited visited;
    // Opens a side with a road first; who has none goes through his neighbour's.
    const auto let_in = [&](bool by_road) {
        bool any = false;
        for (const CellIndex at : world_grid().area) {
            const Cell& cell = world_grid().at(at.i, at.j);
            if (cell.water || cell.syndi || visited.knows(at)) continue;
            // Opening the gate has to stay the last condition, as it changes the world. The search
            // stops at the first success, so a plot gets one gate.
            const auto leads_out = [&](int dir) {
                const CellIndex next = ahead(at, dir);
                return gget_floor(next.i, next.j) && visited.knows(next) &&
                       (!by_road || gget_road(next.i, next.j) > 0) && make_way(at, dir);
            };
            if (std::ranges::none_of(sides, leads_out)) continue;
            visited.walk_from(at);
            any = true;
        }
        return any;
    };
    // Roads are all known from the start, so one pass serves them. The others repeat: behind a
    // plot that was just let in, another may now get out. Each success adds a cell, so this ends.
    let_in(true);
    while (let_in(false))
        ;
}

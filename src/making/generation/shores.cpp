/*
 * Gives water cells their beaches and now and then a pier with boats. Small waters are found
 * first, because their banks use other frames. Then the beach of a cell follows from which of its
 * four sides touch land, and separately from land at its corners. A straight beach may get a pier,
 * which reads its direction from the beach just laid.
 */
#include "making/generation/shores.h"

#include <algorithm>
#include <array>

#include "sprites/world.h"
#include "vehicles/boat.h"
#include "world/grid.h"
#include "world/placement.h"
#include "world/shore.h"
#include "world/soft_ground.h"

namespace {

// Whoever gives it gas must not strand at once.
bool can_sail_off(Vec2 berth, double dir) {
    // The two lines run 200 apart, less than the width of a cell, so no land cell ahead fits
    // between them unnoticed. They are tried from 64 to 352 in steps of 32.
    constexpr double room = 380, half_width = 100;  // beaches reach into the water
    for (double ahead = 64; ahead <= room; ahead += 32)
        for (const double side : {half_width, -half_width}) {
            const Vec2 at = berth + polar(ahead, dir) + polar(side, dir + 90);
            if (gget_floor(pos_cell(at.x), pos_cell(at.y))) return false;
        }
    return true;
}

// A pier needs water ahead and on both sides. Beyond the edge of the world there is enough of it.
void build_bridge(const objShoreEdge& edge) {
    // The beach is turned towards the water, so this is also the way the pier runs out.
    const double dir = edge.image_angle;
    for (const double side : {dir, dir + 90, dir - 90}) {
        const Vec2 there = edge.position() + polar(256, side);
        if (gget_floor(pos_cell(there.x), pos_cell(there.y))) return;
    }
    // Half a cell back from the centre of the water: the pier begins where the land ends.
    const Vec2 start = edge.position() - polar(128, dir);
    auto& bridge = instance_create<objShoreBridge>(start.x, start.y);
    bridge.image_angle = bridge.angStart = dir;
    // The pier has to exist before it can be tested against others. If it meets one it goes again,
    // before any boat is moored.
    if (bridge.place_meeting<objBridgeBlock>(bridge.x, bridge.y)) return instance_destroy(bridge);
    // Each side has a chance of one in three for a boat.
    for (const double side : {dir - 90, dir + 90})
        if (choose(0, 0, 1)) {
            const Vec2 berth = edge.position() + polar(64, dir) + polar(64, side);
            if (can_sail_off(berth, dir)) moor_boat(berth.x, berth.y, dir);
        }
}

// Frames of a beach's sprite. The relief of each follows it.
enum BeachFrame {
    straight = 0,
    straight_2 = 2,
    straight_3 = 4,
    outer_corner = 6,
    inner_corner = 8,
    inlet = 10,
    pond = 12
};

// The cells of all small waters, which have muddy banks instead of beaches.
class Pools {
public:
    // Starting from the shore cells is enough, as water without any shore needs no bank.
    Pools() : seen(static_cast<std::size_t>(size * size)), pool(seen.size()) {
        for (const CellIndex at : world_grid().shoreCell) measure(at);
    }
    bool holds(CellIndex at) const { return pool[place(at)]; }

private:
    static constexpr std::size_t largest = 16;  // cells
    std::size_t place(CellIndex at) const { return static_cast<std::size_t>(at.i * size + at.j); }

    void measure(CellIndex from) {
        std::vector<CellIndex> water;
        // Water that touches the border counts as open however few cells it has.
        bool open = false;  // to the edge of the world
        const auto visit = [&](int i, int j) {
            if (!world_grid().inside(i, j)) return void(open = true);
            // Water seen from an earlier shore cell is not measured twice; its list stays empty
            // and marks nothing.
            if (gget_floor(i, j) || seen[place({i, j})]) return;
            seen[place({i, j})] = true;
            water.push_back({i, j});
        };
        visit(from.i, from.j);
        for (std::size_t n = 0; n < water.size(); ++n) {
            // A copy, since the visits below add to the list and may move its elements.
            const auto [i, j] = water[n];
            visit(i + 1, j);
            visit(i - 1, j);
            visit(i, j + 1);
            visit(i, j - 1);
        }
        if (!open && water.size() <= largest)
            for (const CellIndex at : water) pool[place(at)] = true;
    }

    // Has to stay above the two lists: members are set up in the order they stand here, and the
    // lists take their length from it.
    const int size = world_grid().gridSz;
    std::vector<bool> seen, pool;
};

// Looks like the land beside it, at `land`, and runs out into the water towards `aimDir`.
objShoreEdge& lay_beach(CellIndex at, CellIndex land, BeachFrame frame, int angle, int aimDir, bool pool,
                        int mirrored = 1) {
    const Cell& beside = world_grid().at(land.i, land.j);
    auto& edge = instance_create<objShoreEdge>(cell_pos(at.i), cell_pos(at.j));
    edge.sprite_index = beside.shoreSpr;
    edge.image_index = frame + (pool ? objShoreEdge::pools : 0);
    // Callers add up angles beyond a full turn: 270 + 270 = 540 becomes 180.
    edge.image_angle = angle % 360;
    edge.image_yscale = mirrored;
    edge.aimDir = aimDir % 360;
    edge.image_blend = beach_colour(at.i + 0.5, at.j + 0.5);
    // Without colours of its own the edge keeps the one blend set above.
    if (beach_has_one_colour(at.i, at.j)) return edge;
    for (int row = 0; row <= objShoreEdge::parts; ++row)
        for (int column = 0; column <= objShoreEdge::parts; ++column) {
            const Vec2 from = edge.corner(column, row);
            // The corner is mirrored before it is turned, as the sprite is, so each colour lands
            // where its corner is drawn. Colours are stored row by row.
            const Vec2 place = edge.position() + rot_cord(from.x, from.y * mirrored, edge.image_angle);
            // Colours are asked for in cells, not pixels: 640 is 2.5, the middle of cell 2.
            edge.colours.push_back(beach_colour(place.x / 256, place.y / 256));
        }
    return edge;
}

}  // namespace

void gen_shores() {
    constexpr CellIndex right_up_left_down[] = {{1, 0}, {0, -1}, {-1, 0}, {0, 1}};
    const WorldGrid& grid = world_grid();
    const Pools pools;
    for (const CellIndex at : grid.shoreCell) {
        const bool is_pool = pools.holds(at);
        const auto neighbour = [&](int quarter) {
            // Wraps round, so that k + 1 and k + 2 may run past the last side: quarter 5 is 1, up.
            const CellIndex step = right_up_left_down[quarter & 3];
            return CellIndex{at.i + step.i, at.j + step.j};
        };
        // The floor is checked first, which keeps the grid from being read beyond its border. Land
        // without a shore sprite counts as having no beach.
        const auto has_beach = [&](CellIndex cell) {
            return gget_floor(cell.i, cell.j) && grid.at(cell.i, cell.j).shoreSpr;
        };
        std::array<bool, 4> land;
        for (int k = 0; k < 4; ++k) land[k] = has_beach(neighbour(k));
        const auto sides = std::count(land.begin(), land.end(), true);

        if (sides == 4) {
            // If none of the first three is grass, the fourth land is taken whatever it is.
            int green = 0;  // of several lands, grass looks best all round it
            while (green < 3 && grid.at(neighbour(green).i, neighbour(green).j).shoreSpr != spr::shore_grass)
                ++green;
            const int turn = choose(0, 90, 180, 270);
            lay_beach(at, neighbour(green), pond, turn, 0, is_pool, choose(1, -1));
        }
        for (int k = 0; k < 4; ++k) {
            const int dir = k * 90;
            const bool next = land[(k + 1) & 3], opposite = land[(k + 2) & 3];
            // With three sides of land, the inlet opens to the fourth and looks like the land
            // opposite the opening.
            if (sides == 3 && !land[k]) lay_beach(at, neighbour(k + 2), inlet, dir, dir, is_pool);
            // Two lands that meet match for one k only. Land to the right and up gives k = 0, and
            // the beach aims at 225, down and left, away from both.
            if (sides == 2 && land[k] && next)
                lay_beach(at, neighbour(k), inner_corner, dir + 270, dir + 225, is_pool);
            // Land on opposite sides gets a straight beach each, one for either k.
            if (land[k] && (sides == 1 || (sides == 2 && opposite))) {
                auto& edge = lay_beach(at, neighbour(k), choose(straight, straight_2, straight_3), dir + 180,
                                       dir + 180, is_pool);
                if (choose(false, true)) build_bridge(edge);
            }
            // Land that touches only the corner between this side and the next. A wall may stand on one of
            // them: the beach ends there.
            const CellIndex a = neighbour(k), b = neighbour(k + 1),
                            corner{a.i + b.i - at.i, a.j + b.j - at.j};
            // Where a side has a beach of its own, that one already covers the corner. At least
            // one of the two sides must be water.
            if (has_beach(corner) && !has_beach(a) && !has_beach(b) &&
                (!gget_floor(a.i, a.j) || !gget_floor(b.i, b.j)))
                lay_beach(at, corner, outer_corner, dir, dir + 225, is_pool);
        }
    }
}

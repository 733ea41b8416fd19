#include "making/biomes/street_marks.h"

#include <algorithm>
#include <array>

#include "render/decals.h"
#include "sprites/render.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/placement.h"

namespace {

constexpr double lane = 32, kerb = 82;  // from the middle of a street

struct Marks {
    // Of its own: a world is the same with or without them.
    Random chance{static_cast<std::uint64_t>(session().lvSeed)};
    Vec2 middle;
    double along = 0;  // the street's way

    bool one_in(int n) { return chance.whole(n - 1) == 0; }
    double spread(double most) { return chance.real(2 * most) - most; }
    void put(SpriteId sprite, double frame, double ahead, double aside, double turn, Color colour = c_white,
             double alpha = 1) {
        const Vec2 at = middle + rot_cord(ahead, aside, along);
        add_decal({sprite, frame, at.x, at.y, 1, 1, along + turn, colour, alpha});
    }
    void wear();
    void kerbs();
    void verges();
    void crossing(const std::array<bool, 4>& arms);
};

// On the lanes.
void Marks::wear() {
    const double side = one_in(2) ? lane : -lane;
    if (one_in(5)) put(spr::decal_street, 0, spread(70), side, chance.real(360));
    if (one_in(4)) put(spr::decal_street, 2 + chance.whole(2), spread(90), spread(60), chance.real(360));
    if (one_in(9)) put(spr::decal_street, 5, spread(80), -side, 0);
    if (one_in(7)) put(spr::decal_street, 6 + chance.whole(1), spread(90), side, spread(20), c_white, 0.8);
}

void Marks::kerbs() {
    const double side = one_in(2) ? 1 : -1;
    if (one_in(4)) put(spr::decal_street, 1, spread(90), side * kerb, 0);
    if (one_in(5)) put(spr::decal_leaves, chance.whole(2), spread(90), -side * (kerb + 6), spread(12));
}

// Grass grows over the edge of a pavement.
void Marks::verges() {
    for (const int side : {-1, 1}) {
        const Vec2 beside = middle + rot_cord(0, side * 256, along);
        const Cell ground = world_grid().look_at(beside.x, beside.y);
        if (ground.floorEf != FloorEf::grass || ground.water || one_in(3)) continue;
        const Color grass =
            make_colour_rgb(colour_get_red(ground.col) * 0.55, colour_get_green(ground.col) * 0.65,
                            colour_get_blue(ground.col) * 0.45);
        for (const int half : {-64, 64})
            put(spr::decal_verge, chance.whole(1), half + spread(16), side * 113, side < 0 ? 0 : 180, grass,
                0.9);
    }
}

// Tyres have left their marks where everybody brakes.
void Marks::crossing(const std::array<bool, 4>& arms) {
    if (one_in(2)) put(spr::decal_street, 0, spread(40), spread(40), chance.real(360));
    for (int side = 0; side < 4; ++side) {
        if (!arms[static_cast<std::size_t>(side)] || !one_in(2)) continue;
        along = side * 90;
        put(spr::decal_ruts, chance.whole(1), 70 + chance.real(40), one_in(2) ? lane : -lane, spread(2),
            c_black, 0.18);
    }
}

}  // namespace

void lay_street_marks() {
    constexpr int street = 1;
    const WorldGrid& grid = world_grid();
    Marks marks;
    for (int n = 0; n < grid.gridSz * grid.gridSz; ++n) {
        const CellIndex at{n / grid.gridSz, n % grid.gridSz};
        const Cell& cell = grid.at(at.i, at.j);
        if (cell.roadSpr != street || cell.water) continue;
        const std::array arms{gget_road(at.i + 1, at.j) > 0, gget_road(at.i, at.j - 1) > 0,
                              gget_road(at.i - 1, at.j) > 0, gget_road(at.i, at.j + 1) > 0};
        const auto meeting = std::ranges::count(arms, true);
        marks.middle = {cell_pos(at.i), cell_pos(at.j)};
        if (meeting > 2) {
            marks.crossing(arms);
        } else if (arms[0] == arms[2]) {  // straight
            marks.along = arms[0] ? 0 : 90;
            marks.wear();
            marks.kerbs();
            marks.verges();
        }
    }
}

#include "making/biomes/street_marks.h"

#include <algorithm>
#include <array>

#include "economy/dig_spot.h"
#include "effects/decals.h"
#include "engine/collision.h"
#include "environment/building.h"
#include "making/biomes/biomes.h"
#include "making/biomes/woods.h"
#include "sprites/effects.h"
#include "sprites/world.h"
#include "world/entity.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/placement.h"

namespace {

constexpr double lane = 32, kerb = 82;  // from the middle of a street

struct Mark {
    SpriteId sprite;
    int frame;
    double ahead, aside, turn;
    Color colour = c_white;
    double alpha = 1;
};

struct Marks {
    // Of its own: a world is the same with or without them.
    Random chance{static_cast<std::uint64_t>(session().lvSeed)};
    Vec2 middle;
    double along = 0;  // the street's way

    bool one_in(int n) { return chance.whole(n - 1) == 0; }
    double spread(double most) { return chance.real(2 * most) - most; }
    void put(const Mark& mark) {
        const Vec2 at = middle + rot_cord(mark.ahead, mark.aside, along);
        add_decal(
            {mark.sprite, double(mark.frame), at.x, at.y, 1, 1, along + mark.turn, mark.colour, mark.alpha});
    }
    void wear();
    void kerbs();
    void crossing(const std::array<bool, 4>& arms);
    void yard();
    void home();
    void park(bool rich, Color grass);
    void strips();
    void plot(bool rich);
    void plaza();
    void wasteland(Color earth);
    void meadow();
    void mire();
};

// On the lanes.
void Marks::wear() {
    const double side = one_in(2) ? lane : -lane;
    if (one_in(5)) put({spr::decal_street, 0, spread(70), side, chance.real(360)});
    if (one_in(4)) put({spr::decal_street, 2 + chance.whole(2), spread(90), spread(60), chance.real(360)});
    if (one_in(9)) put({spr::decal_street, 5, spread(80), -side, 0});
    if (one_in(7)) put({spr::decal_street, 6 + chance.whole(1), spread(90), side, spread(20), c_white, 0.8});
}

void Marks::kerbs() {
    const double side = one_in(2) ? 1 : -1;
    if (one_in(4)) put({spr::decal_street, 1, spread(90), side * kerb, 0});
    if (one_in(5)) put({spr::decal_leaves, chance.whole(2), spread(90), -side * (kerb + 6), spread(12)});
}

// Tyres have left their marks where everybody brakes.
void Marks::crossing(const std::array<bool, 4>& arms) {
    if (one_in(2)) put({spr::decal_street, 0, spread(40), spread(40), chance.real(360)});
    for (int side = 0; side < 4; ++side) {
        if (!arms[static_cast<std::size_t>(side)] || !one_in(2)) continue;
        along = side * 90;
        put({spr::decal_ruts, chance.whole(1), 70 + chance.real(40), one_in(2) ? lane : -lane, spread(2),
             c_black, 0.18});
    }
}

// Between tanks and halls: lines for lorries, where they turned, and what they lost.
void Marks::yard() {
    along = one_in(2) ? 0 : 90;
    if (one_in(2))
        put({spr::decal_yard_lines, chance.whole(2), spread(50), spread(50), one_in(2) ? 0.0 : 180.0});
    if (one_in(2)) put({spr::decal_ruts, chance.whole(1), spread(90), spread(90), spread(25), c_black, 0.22});
    if (one_in(2)) put({spr::decal_street, 6 + chance.whole(1), spread(100), spread(100), chance.real(360)});
    if (one_in(2)) put({spr::decal_street, 2 + chance.whole(2), spread(90), spread(90), chance.real(360)});
    if (one_in(4)) put({spr::decal_street, 0, spread(90), spread(90), 0});
}

// Between houses: what people keep there, and what nobody sweeps up.
void Marks::home() {
    along = 90 * chance.whole(3);
    const auto lay = [&](const Mark& mark) {
        const Vec2 at = middle + rot_cord(mark.ahead, mark.aside, along);
        if (!collision_circle<GameObject>(at.x, at.y, 40)) put(mark);
    };
    for (int corner = 0; corner < 4; ++corner)
        if (one_in(2))
            lay({spr::decal_yard_corner, chance.whole(3), corner % 2 ? 70.0 : -70.0,
                 corner / 2 ? 82.0 : -82.0, 0});
    if (one_in(2)) lay({spr::decal_leaves, chance.whole(2), spread(90), -98, spread(12)});
    if (one_in(2)) put({spr::decal_street, 2 + chance.whole(2), spread(100), spread(100), chance.real(360)});
}

// A plot without a house is everybody's garden. Its lawn leans to the colour of the meadows.
void Marks::park(bool rich, Color grass) {
    const int red = colour_get_red(grass), green = colour_get_green(grass), blue = colour_get_blue(grass);
    const double bright = 255.0 / std::max({red, green, blue, 1});
    const Color lean = make_colour_rgb(red * bright, green * bright, blue * bright);
    along = 90 * chance.whole(3);
    constexpr int villas[] = {0, 1, 2, 3, 7, 4, 5}, suburbs[] = {4, 5, 6, 7, 2, 1, 3};
    const int look = (pos_cell(middle.x) + 3 * pos_cell(middle.y)) % 7;  // nobody sees one twice
    put({spr::decal_park, rich ? villas[look] : suburbs[look], 0, 0, 0, merge_colour(c_white, lean, 0.3)});
}

// Between the plots of a suburb.
void Marks::strips() {
    for (const double side : {-1, 1})
        if (!one_in(4)) put({spr::decal_strips, chance.whole(2), -8, side * 112, 0});
    if (one_in(2)) put({spr::decal_strips, chance.whole(2), -112, 0, 90});
}

// Villas have gardens of their own.
void Marks::plot(bool rich) {
    if (const objBuild* house = collision_circle<objBuild>(middle.x, middle.y, 60)) {
        along = house->image_angle;
        if (house->sprite_index == spr::build_station_canopy) return put({spr::decal_park, 8, 0, 0, 90});
        if (!rich) return strips();
    }
    const bool taken = collision_circle<objAllPar>(middle.x, middle.y, 100);
    if (taken || (!rich && one_in(4)))
        home();
    else
        park(rich, generation().grassCol);
}

// Between towers: slabs that were laid anew, drains, and a little green where nothing stands.
void Marks::plaza() {
    constexpr double slab = 64;
    const auto is_free = [&](double aside) {
        const Vec2 from = middle + rot_cord(-112, aside, along), to = middle + rot_cord(112, aside, along);
        const Rect strip = Rect{std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x),
                                std::max(from.y, to.y)}
                               .grown(20);
        return collision_rectangle_list<Instance>(strip.left, strip.top, strip.right, strip.bottom).empty();
    };
    for (int i = 3 + chance.whole(3); i > 0; --i) {
        const Vec2 at = middle + Vec2{chance.whole(3) - 1.5, chance.whole(3) - 1.5} * slab;
        const Color shade = one_in(2) ? c_white : c_black;
        add_decal({spr::px_centre, 0, at.x, at.y, slab - 4, slab - 4, 0, shade, 0.09 + chance.real(0.1)});
    }
    along = 90 * chance.whole(3);
    if (one_in(2)) put({spr::decal_street, chance.whole(1), slab * (chance.whole(2) - 1), slab, 0});
    if (one_in(2)) put({spr::decal_street, 2 + chance.whole(2), spread(100), spread(100), chance.real(360)});
    if (one_in(3)) put({spr::decal_street, 6 + chance.whole(1), spread(100), spread(100), chance.real(360)});
    if (one_in(2)) put({spr::decal_leaves, chance.whole(2), spread(90), spread(100), chance.real(360)});
    for (const double side : {-96, 96})
        if (one_in(2) && is_free(side)) put({spr::decal_strips, chance.whole(2), 0, side, 0});
}

// Where a town stood: remains of its pavement, and weeds that break it up.
void Marks::wasteland(Color earth) {
    along = chance.real(360);
    const Color stone = merge_colour(earth, make_colour_rgb(150, 142, 130), 0.55);
    const Color weeds = make_colour_rgb(64, 84, 40);
    if (!one_in(3)) {
        const double ahead = spread(90), aside = spread(90);
        put({spr::decal_paving, chance.whole(2), ahead, aside, 0, stone, 0.9});
        if (one_in(2))
            put({spr::decal_undergrowth, chance.whole(2), ahead + 30, aside + 22, spread(90), weeds});
    }
    for (int i = chance.whole(3); i > 0; --i)
        put({spr::fx_rubble, chance.whole(3), spread(110), spread(110), chance.real(360), stone});
    if (one_in(3)) put({spr::decal_undergrowth, chance.whole(2), spread(100), spread(100), 0, weeds});
}

// Wild flowers, a few patches together.
void Marks::meadow() {
    if (one_in(2)) return;
    const double ahead = spread(90), aside = spread(90);
    const int kind = chance.whole(3);
    for (int i = 1 + chance.whole(2); i > 0; --i) {
        const Vec2 way{ahead + spread(34), aside + spread(34)}, at = middle + way;
        if (collision_circle<Instance>(at.x, at.y, 24)) continue;
        put({spr::decal_flower, one_in(4) ? chance.whole(3) : kind, way.x, way.y, chance.real(360)});
    }
}

// Water stands wherever the ground is mud.
void Marks::mire() {
    if (!is_marsh(pos_cell(middle.x), pos_cell(middle.y))) return;
    for (const double side : {-1, 1}) {
        const double ahead = side * 48 + spread(16), aside = spread(50);
        const Vec2 at = middle + Vec2{ahead, aside};
        if (!collision_circle<objDigSpot>(at.x, at.y, 90))
            put({spr::decal_puddle, chance.whole(2), ahead, aside, chance.real(360)});
    }
}

}  // namespace

void lay_street_marks() {
    constexpr int street = 1, suburb = 3, industry = 4, villas = 5, ruins = 6,
                  city = 9;  // looks of roads and floors
    const WorldGrid& grid = world_grid();
    Marks marks, plazas;
    for (int n = 0; n < grid.gridSz * grid.gridSz; ++n) {
        const CellIndex at{n / grid.gridSz, n % grid.gridSz};
        const Cell& cell = grid.at(at.i, at.j);
        marks.middle = {cell_pos(at.i), cell_pos(at.j)};
        marks.along = 0;
        if (cell.block || cell.water) continue;
        if (cell.roadSpr < 0 && cell.floorEf == FloorEf::grass) {
            cell.biome == &bio_swamp ? marks.mire() : marks.meadow();
        } else if (cell.roadSpr < 0) {
            if (cell.spr == industry) marks.yard();
            if (cell.over < 0 && (cell.spr == suburb || cell.spr == villas)) marks.plot(cell.spr == villas);
            if (cell.spr == ruins) marks.wasteland(cell.col);
            if (cell.spr == city) {
                plazas.middle = marks.middle;
                plazas.plaza();
            }
        }
        if (cell.roadSpr != street) continue;
        const std::array arms{gget_road(at.i + 1, at.j) > 0, gget_road(at.i, at.j - 1) > 0,
                              gget_road(at.i - 1, at.j) > 0, gget_road(at.i, at.j + 1) > 0};
        const auto meeting = std::ranges::count(arms, true);
        if (meeting > 2) {
            marks.crossing(arms);
        } else if (arms[0] == arms[2]) {  // straight
            marks.along = arms[0] ? 0 : 90;
            marks.wear();
            marks.kerbs();
        }
    }
}

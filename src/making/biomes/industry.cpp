// Tanks, factories and halls behind wire. What stands about between them blows up easily.
#include "environment/building.h"
#include "environment/building_parts.h"
#include "environment/explode_decor.h"
#include "environment/fence.h"
#include "making/biomes/cell_frame.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

constexpr Color grey = make_colour_rgb(64, 64, 64), light_grey = make_colour_rgb(128, 128, 128);

void put_tanks(const CellFrame& at) {
    // The corners lie 64 off the middle on both axes, so neighbouring tanks stand 128 apart. One
    // draw for each corner settles sprite, layers and height together, which keeps the tall sprite
    // from ending up on a low stack.
    for (const Vec2 corner : {Vec2{64, -64}, Vec2{-64, 64}, Vec2{-64, -64}, Vec2{64, 64}}) {
        const bool tall = choose(false, true);
        put_building<objBuildPlain>(at.to(0, 0) + corner,
                                    {.sprite = tall ? spr::build_tank_tall : spr::build_tank_short,
                                     .layers = tall ? 6 : 3,
                                     .height = tall ? 0.03 : 0.02,
                                     .colour = grey,
                                     .roof = light_grey});
    }
}

// Up to three chimneys stand in a row behind it.
void put_factory(const CellFrame& at) {
    static constexpr HousePaint paints[] = {{grey, light_grey},
                                            {make_colour_rgb(80, 45, 35), make_colour_rgb(190, 115, 90)},
                                            {make_colour_rgb(45, 60, 70), make_colour_rgb(120, 150, 175)},
                                            {make_colour_rgb(55, 65, 45), make_colour_rgb(150, 165, 120)}};
    const HousePaint& paint = paint_of(at, paints);
    // The factory is shifted 40 to one side of this axis and the chimneys 80 to the other, so 120
    // lie between the two rows. With along = 0 the factory lies towards 90 and the chimneys
    // towards 270, spread along 0.
    const int along = any_side();
    put_building<objBuildPlain>(at.to(along + 90, 40), {.sprite = spr::build_factory,
                                                        .layers = irandom(2) + 3,
                                                        .height = 0.02,
                                                        .colour = paint.foot,
                                                        .roof = paint.roof,
                                                        .angle = along});
    // Each place is left empty half of the time, so one factory in eight has no chimney at all. A
    // negative offset makes polar step backwards along the axis.
    for (const double offset : {-80, 0, 80}) {
        if (choose(false, true)) continue;
        const Vec2 place = at.to(along - 90, 80) + polar(offset, along);
        auto& chimney = instance_create<objBuildTall>(place.x, place.y);
        chimney.szStart = chimney.image_xscale = chimney.image_yscale = 2;
        chimney.dress({.sprite = spr::build_stack,
                       .layers = irandom(2) + 4,
                       .growth = -0.1,
                       .colour = make_colour_rgb(128, 0, 0),
                       .roof = c_orange});
    }
}

void put_hall(const CellFrame& at) {
    auto& hall = put_building<objBuildPlain>(at.to(0, 0), {.sprite = spr::build_hall,
                                                           .layers = irandom(2) + 2,
                                                           .height = 0.02,
                                                           .growth = 0,
                                                           .colour = make_colour_rgb(192, 192, 192),
                                                           .roof = c_white});
    // Starts at 1 so that the lowest slice keeps the look it was built with. Each one above gets
    // its own turn and a frame from 1 to 3, which makes the roofs of halls differ; with two layers
    // only the top one changes.
    for (std::size_t n = 1; n < hall.slices.size(); ++n) {
        hall.slices[n].ang = any_side();
        hall.slices[n].ind = choose(1, 2, 3);
    }
}

void put_fuel(const CellFrame& at) {
    const int count = choose(1, 2), along = any_side();
    for (int n = 0; n < count; ++n) {
        // One tank stands in the middle. Two stand at -64 and 64 along the axis, as n * 128 - 64
        // gives for n = 0 and 1.
        const Vec2 place = at.to(along, count == 1 ? 0 : n * 128 - 64);
        auto& tank = instance_create<objExplodeDecor>(place.x, place.y);
        tank.image_angle = choose(0, 180);
        tank.image_index = choose(0, 1);
        tank.image_blend = make_colour_rgb(128, 0, 0);
        tank.layerDisM = 0.15;
        // Gives 3 or 4, as irandom includes its bound; the spread below lies between 8 and 16.
        tank.explos = 3 + irandom(1);
        tank.explosDsAdd = 8 + random(8);
        tank.decalInd = 2;
        tank.hitSnd = snd::tank_hit;
    }
}

void put_crates(const CellFrame& at) {
    auto& crates = instance_create<objCreateCluster>(at.cellX, at.cellY);
    // A goal of 2 to 5, set on the cluster after it is created.
    crates.goal = irandom(3) + 2;
    crates.szrnd = 0.4;
}

// What a cell off the road may hold.
enum Plot : int { tanks, factory, hall, fuel, crates };

// Returns false if nothing was put on the cell. Only the fuel tanks can refuse; the other modules
// place their things unconditionally. A new Plot needs its own case, since default takes any other
// number for crates.
bool put_module(const CellFrame& at, int number, ModuleRow& row) {
    switch (number) {
        case tanks:
            put_tanks(at);
            break;
        case factory:
            put_factory(at);
            break;
        case hall:
            put_hall(at);
            break;
        case fuel:
            // Asked before anything else, so that a refusal leaves the row without a rest and the
            // cell without tanks.
            if (!take_place(at, Landmark::fuelTanks, 1.3)) return false;
            // The second number falls between 5 and 15, for the crates below too.
            row.rest_after(3, irandom(10) + 5);
            put_fuel(at);
            break;
        default:
            row.rest_after(2, irandom(10) + 5);
            put_crates(at);
    }
    return true;
}

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 4,
                    .colour = grey,
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_industry,
                    .spawn = &spawn_industry});
    name_area(at, std::string(choose("Up", "Zord", "A&K", "Level", "Fudura")) + " Industial");
    edge_wall(at, {.sprite = spr::wall_built, .colour = make_colour_rgb(192, 192, 192)});
    // Only borders to land get a fence. Turning it by side - 90 lays it across the way out: the
    // fence on side 0 is placed with angle -90. Its strength is set on the fence that put_fence
    // returns.
    for (const int side : land_borders(at))
        put_fence(at.to(side), side - 90, spr::fence_industry, c_white).hp = 10;
    if (!at.on_road())
        place_module(at, {tanks, factory, hall, fuel, fuel, crates},
                     [&](int number, ModuleRow& row) { return put_module(at, number, row); });
}

}  // namespace

const Biome bio_industry{"bio_industry", paint};

// What was left of a town. Nobody lives here any more, but visitors nest between the walls.
#include "effects/decals.h"
#include "enemies/visitors.h"
#include "engine/draw.h"
#include "environment/fence.h"
#include "environment/tree.h"
#include "making/biomes/cell_frame.h"
#include "making/buildings/blueprints.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "vehicles/kinds.h"
#include "vehicles/start_car.h"
#include "vehicles/wreck.h"

namespace {

SpriteId any_ruin() { return choose(spr::build_ruin_1, spr::build_ruin_2, spr::build_ruin_3); }

void put_ruin(const CellFrame& at) {
    auto& ruin = put_building<objBuildPlain>(at.to(0, 0), {.sprite = any_ruin(),
                                                           .layers = irandom(5) + 3,
                                                           .height = 0.025,
                                                           .colour = make_colour_rgb(17, 12, 6),
                                                           .roof = make_colour_rgb(170, 120, 60),
                                                           .blueprint = &bp_ruin});
    for (Slice& floor : ruin.slices) floor.ind = irandom(2);
    // The ruin itself shows the frame of its lowest floor, so this must come after the loop that
    // draws the frames.
    ruin.image_index = ruin.slices.front().ind;
    // There are 3 to 8 layers, so the top is never the lowest floor. It replaces the frame from
    // the loop with 3 or 4 and goes 0.45 of the way to the pale colour.
    Slice& top = ruin.slices.back();  // open, and its broken edges are bleached
    top.ind = 3 + irandom(2);
    top.col = merge_colour(top.col, make_colour_rgb(235, 225, 205), 0.45);
}

// The ground plan of a house, with rubble strewn about.
void lay_razed_house(const CellFrame& at) {
    const Color ground = at.cell.col;
    // The values follow the order of the fields: sprite, frame, place, scales, angle, colour,
    // alpha. The x scale of -1 or 1 mirrors half of the plans, and the blend of 0.45 to 0.75 keeps
    // them lighter than the ground.
    add_decal({spr::decal_razed_house, random(3), at.cellX, at.cellY, choose(-1.0, 1.0), 1,
               double(any_side()), merge_colour(ground, make_colour_rgb(200, 175, 145), 0.45 + random(0.3)),
               1});
    for (int pieces = 3 + irandom(2); pieces > 0; --pieces) {
        const Vec2 place = at.to(0, 0) + random_way(0, 150);
        const double size = 1 + random(1);
        add_decal({spr::fx_rubble, random(sprite_get_number(spr::fx_rubble)), place.x, place.y, size, size,
                   random(360), merge_colour(ground, make_colour_rgb(235, 215, 190), 0.65), 1});
    }
}

void put_dead_trees(const CellFrame& at) {
    double dir = random(360);
    for (int trees = choose(1, 2); trees > 0; --trees) {
        const Vec2 place = at.to(dir, random(100));
        auto& tree = instance_create<objTreeTop>(place.x, place.y);
        tree.sprite_index = spr::tree_dead;
        tree.image_blend = make_colour_rgb(128, 0, 0);
        tree.image_xscale = tree.image_yscale = 0.8 + random(0.2);
        tree.woodCol = make_colour_rgb(64, 0, 0);
        tree.fallMax = 60;
        // Sends the second tree to roughly the opposite side: after 30 degrees it stands somewhere
        // between 165 and 255.
        dir += 180 + random_range(-45, 45);
    }
}

// What the sun has left of their paint.
constexpr Color faded[] = {make_colour_rgb(150, 185, 205), make_colour_rgb(225, 160, 135),
                           make_colour_rgb(222, 206, 160), make_colour_rgb(160, 196, 165),
                           make_colour_rgb(214, 208, 200)};

// They stand as everybody left them in the panic, on the right or lower side of the road: whoever wants to
// get through has the other one.
void put_wrecks(const CellFrame& at) {
    if (choose(false, true)) return;
    // A road running up or down moves wrecks 72 to 96 to the right, one running across moves them
    // as far down. On an axis without a road they may lie anywhere within 128 of the middle. At a
    // crossing both hold, which leaves the lower right corner.
    const bool upright = at.roadU > 0 || at.roadD > 0, across = at.roadR > 0 || at.roadL > 0;
    const auto beside = [](bool road) { return road ? random_range(72, 96) : random_range(-128, 128); };
    // At a corner only one of them has room.
    for (int wrecks = choose(1, 2, 2, 2), tries = 0; wrecks > 0 && tries < 50; ++tries) {
        const VehicleKind* kind = nullptr;
        // Draws again while it gets the panzer, so the list must hold at least one other kind.
        // irandom includes its bound, hence the size less one.
        do kind = car_kinds()[static_cast<std::size_t>(irandom(car_kinds().size() - 1.0))];
        while (kind == &car_panzer);
        const double angle = random(360), length = sprite_get_width(kind->body);
        const double right = beside(upright), down = beside(across);
        const Vec2 off{right, down}, place = at.to(0, 0) + off;
        if (collision_circle<objCarWreck>(place.x, place.y, 64)) continue;
        // A fence would push it back on to the road, and so would a wall that begins beyond the cell.
        const auto sticks_out = [&](double aside, double along, int border) {
            // Adds the half length of the body, as far as it points along this axis, to the
            // offset. A body 120 long at offset 80 reaches 140 when it lies along the axis and is
            // refused, but lying across it stays at 80 and fits. A closed border allows 110, an
            // open one 122.
            return aside + length / 2 * std::abs(along) > (is_open(at.to(border)) ? 122 : 110);
        };
        if (sticks_out(off.x, lx(angle), 0) || sticks_out(off.y, ly(angle), 270)) continue;
        if (collision_circle<objFence>(place.x, place.y, length * 0.45)) continue;  // of the cell above
        --wrecks;
        auto& wreck = instance_create<objCarWreck>(place.x, place.y);
        wreck.sprite_index = kind->body;
        wreck.image_index = kind->chassiInd + 2;
        wreck.image_angle = angle;
        // The colour follows from the place without a random draw: a sum of 1003 leaves 3 and
        // takes the fourth colour.
        wreck.image_blend = faded[static_cast<std::size_t>(place.x + place.y) % std::size(faded)];
        wreck.creationClear = false;
    }
}

// What a cell off the road may hold.
enum Plot : int { ruin, razed_house, dead_trees, nest };

// False means that the cell got nothing. Only the nest, which is the default case, can refuse.
bool put_module(const CellFrame& at, int number, ModuleRow& row) {
    switch (number) {
        case ruin:
            put_ruin(at);
            break;
        case razed_house:
            lay_razed_house(at);
            break;
        case dead_trees:
            put_dead_trees(at);
            break;
        default:
            // Tested before the nest and the cooldown, so a refused cell does not hold back the
            // next nest. A nest that is placed sets a cooldown of 20 to 25.
            if (is_beside_way_in({at.i, at.j})) return false;
            place_visitor_nest(at.cellX, at.cellY, choose(3, 4, 5));
            row.cooldown = irandom(5) + 20;
    }
    return true;
}

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 6,
                    .colour = make_colour_rgb(70, 30, 5),
                    .effect = FloorEf::asphalt,
                    .day = snd::amb_town,
                    .civilians = 15,
                    .shore = spr::shore_earth,
                    .roadColour = make_colour_rgb(176, 168, 158)});
    name_area(at, std::string(choose("Calim", "Lamia", "Keyyo", "Wassia", "Amaresh")) + " Urbans");
    // The fences have to stand before the wrecks are laid, because put_wrecks looks for them to
    // find free room.
    fence_borders(at, spr::fence_brown, make_colour_rgb(147, 58, 22), high_fence);
    if (at.on_road()) {
        put_wrecks(at);
    } else {
        place_module(at, {ruin, razed_house, dead_trees, nest},
                     [&](int number, ModuleRow& row) { return put_module(at, number, row); });
        gen_digspot(at);
    }
}

}  // namespace

const Biome bio_ruined_city{"bio_ruined_city", paint};

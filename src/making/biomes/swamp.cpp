// Murky ground under jungle trees, with pools, reeds and giant mushrooms.
#include "effects/water.h"
#include "environment/building_parts.h"
#include "environment/plants.h"
#include "environment/shroom.h"
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

constexpr Color mud = make_colour_rgb(76, 54, 30);

Color murky() {
    return merge_colour(merge_colour(generation().grassCol, make_colour_rgb(163, 200, 126), 0.7), c_black,
                        0.5);
}

// Lighter than the murky ground.
Color leaves() { return merge_colour(murky(), make_colour_rgb(190, 215, 150), 0.4); }

objTreeTop& plant_tree(Vec2 place) {
    const bool dead = choose(false, false, false, true);
    constexpr Color bark = make_colour_rgb(112, 104, 84);
    objTreeTop& tree =
        plant_large_tree(place, dead ? spr::tree_dead : spr::tree_tall, dead ? bark : leaves());
    tree.trunkThick = 16 + random(4);
    return tree;
}

void put_mushrooms(const CellFrame& at) {
    auto& patch = instance_create<objCreateCluster>(at.cellX, at.cellY);
    patch.object = type_of<objShroom>();
    patch.goal = 3 + irandom(8);
    patch.size = 0.7;
    patch.szrnd = 0.3;
    patch.anyAngle = true;
}

// Can people still get from each side of the cell to all others, around it?
bool has_way_round(const CellFrame& at) {
    const bool dry[] = {gget_floor(at.i + 1, at.j), gget_floor(at.i + 1, at.j - 1),
                        gget_floor(at.i, at.j - 1), gget_floor(at.i - 1, at.j - 1),
                        gget_floor(at.i - 1, at.j), gget_floor(at.i - 1, at.j + 1),
                        gget_floor(at.i, at.j + 1), gget_floor(at.i + 1, at.j + 1)};
    int ways = 0;  // stretches of land around it that touch it
    for (int side = 0; side < 8; side += 2)
        ways += dry[side] && !(dry[(side + 7) % 8] && dry[(side + 6) % 8]);
    return ways <= 1;
}

// A built district that was painted before has only a fence there, and no wall towards water.
bool touches_fence(const CellFrame& at) {
    for (const int side : {0, 90, 180, 270})
        if (!is_open(at.to(side))) return true;
    return false;
}

// The cell becomes water, which gets its beach with the coasts.
void dig_pond(const CellFrame& at) {
    at.cell.water = true;
    at.cell.spr = -1;
    at.cell.floorEf = FloorEf::shore;
    world_grid().shoreCell.push_back({at.i, at.j});
    instance_create<objWaterUnderlay>(at.cellX, at.cellY).image_blend = at.cell.col;
    auto& weed = instance_create<objWaterOverlay>(at.cellX, at.cellY);
    weed.image_blend = at.cell.col;
    weed.image_alpha = 0.3;
    weed.image_angle = any_side();
}

enum class Growth { trees, mushrooms, pond, reeds };

void grow(const CellFrame& at) {
    using enum Growth;
    const Color green = murky();
    const double dir = random(360);
    constexpr double woods = 1.1;
    Growth growth = is_marsh(at.i, at.j) ? choose(pond, pond, reeds) : choose(mushrooms, pond);
    if (wood_depth(at.i, at.j) > woods) growth = trees;
    if (growth == pond && (!has_way_round(at) || touches_fence(at)))
        growth = choose(reeds, reeds, mushrooms, mushrooms, mushrooms);
    switch (growth) {
        case trees:
            grow_group(at, choose(2, 3, 4), 108, dir, [&](Vec2 place) {
                const objTreeTop& tree =
                    plant_tree(place + Vec2{random_range(-16, 16), random_range(-16, 16)});
                lay_around(tree, 96, [&](Vec2 by) { lay_undergrowth(by, green); });
            });
            break;
        case mushrooms:
            put_mushrooms(at);
            break;
        case pond:
            dig_pond(at);
            break;
        case reeds: {
            const int apart = choose(64, 96);
            grow_group(at, choose(3, 4, 5), apart, dir, [&](Vec2 place) {
                auto& bush = instance_create<objBush>(place.x, place.y);
                bush.sprite_index = spr::bush_swamp;
                bush.image_blend = leaves();
            });
        }
    }
}

void paint(const CellFrame& at) {
    const Color swampCol = murky();
    lay_ground(at, {.floor = 7,
                    .colour = is_marsh(at.i, at.j) ? merge_colour(swampCol, mud, 0.8)
                                                   : merge_colour(swampCol, mud, 0.4),
                    .effect = FloorEf::grass,
                    .day = snd::amb_swamp_day,
                    .night = snd::amb_forest_night,
                    .rain = snd::rain_soft,
                    .spawn = &spawn_swamp,
                    .shore = spr::shore_grass,
                    .road = 0,
                    .roadColour = merge_colour(make_colour_rgb(155, 118, 83), swampCol, 0.35)});
    name_area(at, "Forest");
    if (at.blocks() >= 2) {
        grow_at_shore(at, [&](Vec2 place) { plant_tree(place); });
    } else if (!at.on_road()) {
        grow(at);
        gen_digspot(at);
    }
    if (at.on_road()) put_forest_lamp(at);
}

}  // namespace

const Biome bio_swamp{"bio_swamp", paint};

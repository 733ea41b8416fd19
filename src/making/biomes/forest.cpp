// Woods of firs with clearings, bushes and boulders. Here every world begins.
#include "environment/rock.h"
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

// Trees close together, round them a belt of bushes, then open land with rocks.
constexpr double woods = 0.76, belt = 0;

// Needles and leaves darken the ground, the deeper in the woods the more.
double shade(double depth) { return clamp((depth + 0.6) / 1.2, 0, 1); }

void put_boulder(const CellFrame& at) {
    const Vec2 place{at.cellX + choose(64, -64), at.cellY + choose(64, -64)};
    instance_create<objRockBig>(place.x, place.y);
    const Vec2 beside = place + polar(128, random(360));
    if (world_grid().look_at(beside.x, beside.y).path == 0) instance_create<objRock>(beside.x, beside.y);
}

// Ferns, and under trees also old trunks.
void grow_low(Vec2 place, bool in_woods) {
    if (in_woods ? choose(false, false, true) : irandom(7) == 0)
        lay_windfall(place);
    else
        lay_undergrowth(place, generation().grassCol);
}

// Towards each road, where it is seen.
void grow_edge(const CellFrame& at, bool in_woods) {
    for (const int out : {0, 90, 180, 270}) {
        if (!at.has_road(out)) continue;
        const double along = choose(60, -60) + random_range(-20, 20);
        grow_low(at.to(out, 106) + polar(along, out + 90), in_woods);
        if (in_woods && choose(false, true))
            plant_bush(at.to(out, 100) + polar(-along, out + 90), generation().grassCol);
    }
}

enum class Growth { trees, bushes, rocks, boulder, clearing };

Growth growth_at(double depth) {
    using enum Growth;
    if (depth > woods) return trees;
    if (depth > belt) return choose(bushes, bushes, bushes, bushes, bushes, bushes, rocks);
    return choose(bushes, bushes, bushes, rocks, rocks, rocks, rocks, rocks, rocks, rocks, boulder, boulder,
                  boulder, boulder, clearing, clearing);
}

void grow(const CellFrame& at) {
    const Color green = generation().grassCol;
    const double dir = random(360), depth = wood_depth(at.i, at.j);
    const auto anywhere = [](Vec2 place, double off) {  // not in rows
        const double right = random_range(-off, off), down = random_range(-off, off);
        return place + Vec2{right, down};
    };
    const Growth growth = growth_at(depth);
    switch (growth) {
        case Growth::trees:
            grow_group(at, depth > 1.2 ? 4 : 3, 100, dir, [&](Vec2 place) {
                const Vec2 foot = anywhere(place, 20);
                auto& tree = instance_create<objTreeTop>(foot.x, foot.y);
                tree.image_blend = green;
                tree.sprite_index = spr::tree_forest;
                tree.layersDef = 1;  // others hide what is below
            });
            if (choose(false, false, false, true)) lay_windfall(at.to(dir + 60, 100));  // in a gap
            break;
        case Growth::bushes:
            grow_group(at, choose(2, 3, 4), 68, dir,
                       [&](Vec2 place) { plant_bush(anywhere(place, 14), green); });
            lay_undergrowth(at.to(dir + random(360), 50), green);
            break;
        case Growth::rocks:
            grow_group(at, choose(1, 1, 2, 2, 3), 80, dir, [&](Vec2 place) {
                const Vec2 foot = anywhere(place, 24);
                instance_create<objRock>(foot.x, foot.y);
            });
            grow_low(at.to(dir + 60, 70), false);
            break;
        case Growth::boulder:
            put_boulder(at);
            grow_low(at.to(dir, 80), false);
            break;
        case Growth::clearing:
            grow_low(at.to(dir, 60), false);
            break;
    }
    grow_edge(at, growth == Growth::trees || growth == Growth::bushes);
}

void paint(const CellFrame& at) {
    Ground ground = forest_ground();
    ground.shore = spr::shore_grass;
    ground.colour =
        merge_colour(ground.colour, make_colour_rgb(52, 46, 22), 0.5 * shade(wood_depth(at.i, at.j)));
    lay_ground(at, ground);
    name_area(at, "Woods");
    const bool inland = at.blocks() < 2;
    if (inland && !at.on_road()) {
        grow(at);
        gen_digspot(at);
    } else if (const auto place = inland ? std::nullopt : spot_at_shore(at)) {
        instance_create<objTreeTop>(place->x, place->y).image_blend = generation().grassCol;
    }
    if (at.on_road()) put_forest_lamp(at);
}

}  // namespace

const Biome bio_forest{"bio_forest", paint};

// Woods of firs with clearings, bushes and boulders. Here every world begins.
#include "environment/rock.h"
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

// Needles and leaves darken the ground there, also beside a road that leads through the closest of it.
bool is_wooded(const CellFrame& at) { return wood_depth(at.i, at.j) > (at.on_road() ? 0.2 : -1.2); }

int trees_in(double depth) { return depth > 0.9 ? 3 : depth > -0.7 ? 2 : 1; }

void put_boulder(const CellFrame& at) {
    const Vec2 place{at.cellX + choose(64, -64), at.cellY + choose(64, -64)};
    instance_create<objRockBig>(place.x, place.y);
    const Vec2 beside = place + polar(128, random(360));
    if (world_grid().look_at(beside.x, beside.y).path == 0) instance_create<objRock>(beside.x, beside.y);
}

// Towards each road, where it is seen: ferns or a fallen trunk, and a bush.
void grow_edge(const CellFrame& at) {
    for (const int out : {0, 90, 180, 270}) {
        if (!at.has_road(out)) continue;
        const double along = choose(60, -60) + random_range(-20, 20);
        const Vec2 place = at.to(out, 106) + polar(along, out + 90);
        if (choose(false, false, true))
            lay_windfall(place);
        else
            lay_undergrowth(place, generation().grassCol);
        if (choose(false, true)) plant_bush(at.to(out, 100) + polar(-along, out + 90), generation().grassCol);
    }
}

enum class Growth { trees, bushes, rocks, boulder, clearing };

void grow(const CellFrame& at) {
    using enum Growth;
    const Color green = generation().grassCol;
    const double dir = random(360);
    const Growth open =
        choose(bushes, bushes, bushes, bushes, rocks, rocks, rocks, rocks, boulder, boulder, clearing);
    switch (is_wooded(at) ? trees : open) {
        case trees:
            grow_group(at, trees_in(wood_depth(at.i, at.j)), 96, dir,
                       [&, off = Vec2{random_range(-24, 24), random_range(-24, 24)}](Vec2 place) {
                           place = place + off;  // not in rows
                           auto& tree = instance_create<objTreeTop>(place.x, place.y);
                           tree.image_blend = green;
                           tree.sprite_index = spr::tree_forest;
                           tree.layersDef = 1;  // others hide what is below
                       });
            if (choose(false, false, false, true)) lay_windfall(at.to(dir, 100));  // in the gap
            grow_edge(at);
            break;
        case bushes:
            grow_group(at, choose(2, 3, 4), 80, dir, [&](Vec2 place) { plant_bush(place, green); });
            lay_undergrowth(at.to(dir + random(360), 50), green);
            break;
        case rocks:
            grow_group(at, choose(1, 1, 2, 2, 3), 96, dir,
                       [](Vec2 place) { instance_create<objRock>(place.x, place.y); });
            break;
        case boulder:
            put_boulder(at);
            break;
        case clearing:
            break;
    }
}

void paint(const CellFrame& at) {
    Ground ground = forest_ground();
    ground.shore = spr::shore_grass;
    if (is_wooded(at)) ground.colour = merge_colour(ground.colour, make_colour_rgb(52, 46, 22), 0.5);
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

// Woods of firs with clearings, bushes and boulders. Here every world begins.
#include "environment/rock.h"
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

void put_boulder(const CellFrame& at) {
    const Vec2 place{at.cellX + choose(64, -64), at.cellY + choose(64, -64)};
    instance_create<objRockBig>(place.x, place.y);
    const Vec2 beside = place + polar(128, random(360));
    if (world_grid().look_at(beside.x, beside.y).path == 0) instance_create<objRock>(beside.x, beside.y);
}

enum class Growth { trees, bushes, rocks, boulder, clearing };

void grow(const CellFrame& at) {
    using enum Growth;
    const Color green = at.cell.col;
    const double dir = random(360);
    const auto undergrowth = [&](const Instance& plant) {
        lay_around(plant, 80, [&](Vec2 place) { lay_undergrowth(place, green); });
    };
    const Growth open =
        choose(bushes, bushes, bushes, bushes, rocks, rocks, rocks, rocks, boulder, boulder, clearing);
    switch (is_wooded(at, irandom(15) < 5, 0.72) ? trees : open) {
        case trees:
            grow_group(at, choose(1, 2), 96, dir,
                       [&, off = Vec2{random_range(-30, 30), random_range(-30, 30)}](Vec2 place) {
                           place = place + off;  // not in rows
                           auto& tree = instance_create<objTreeTop>(place.x, place.y);
                           tree.image_blend = green;
                           tree.sprite_index = spr::tree_forest;
                           undergrowth(tree);
                       });
            break;
        case bushes:
            grow_group(at, choose(2, 3, 4), 80, dir,
                       [&](Vec2 place) { undergrowth(plant_bush(place, green)); });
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
    lay_ground(at, ground);
    name_area(at, "Woods");
    const bool inland = at.blocks() < 2;
    if (inland && !at.on_road()) {
        grow(at);
        gen_digspot(at);
    } else if (const auto place = inland ? std::nullopt : spot_at_shore(at)) {
        instance_create<objTreeTop>(place->x, place->y).image_blend = at.cell.col;
    }
    if (at.on_road()) put_forest_lamp(at);
}

}  // namespace

const Biome bio_forest{"bio_forest", paint};

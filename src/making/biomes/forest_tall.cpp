// A wood of giants, through whose crowns one sees. No world has one yet.
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sprites/environment.h"

namespace {

void grow(const CellFrame& at) {
    const Color green = at.cell.col;
    // Counting down makes the last tree, n == 1, stand at distance 0, and the ones before it 128
    // out in directions of their own. A draw of 3 gives two outer trees and one in the middle.
    for (int n = choose(2, 3, 4); n > 0; --n) {
        auto& tree = plant_large_tree(at.to(random(360), n == 1 ? 0 : 128), spr::tree_tall, green);
        tree.layersDef = 3;
        tree.image_alpha = 0.9;
        lay_around(tree, 80, [&](Vec2 place) { lay_undergrowth(place, green); });
    }
}

void paint(const CellFrame& at) {
    lay_ground(at, forest_ground());
    edge_wall(at, {.sprite = spr::wall_natural, .colour = generation().grassCol, .ef = 1});
    if (at.blocks() >= 2) {
        // The shore may offer no spot, and then the cell gets no tree.
        if (const auto place = spot_at_shore(at))
            instance_create<objTreeTop>(place->x, place->y).image_blend = at.cell.col;
    } else if (!at.on_road()) {
        grow(at);
        gen_digspot(at);
    }
    if (at.on_road()) put_forest_lamp(at);
}

}  // namespace

const Biome bio_foresttall{"bio_foresttall", paint};

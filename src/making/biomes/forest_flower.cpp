// A dark wood in blossom. Nothing but trees and bushes, and flowers between them.
#include "effects/decals.h"
#include "environment/tree.h"
#include "making/biomes/woods.h"
#include "sounds/environment.h"
#include "sprites/environment.h"
#include "sprites/world.h"

namespace {

// Frame, both scales and angle are drawn afresh for each decal. irandom includes its upper bound,
// so the frame is 0 to 3, and the two scales differ slightly, so a patch may be stretched by up to
// a fifth.
void lay_flowers(Vec2 at) {
    add_decal({.sprite = spr::decal_flower,
               .frame = static_cast<double>(irandom(3)),
               .x = at.x,
               .y = at.y,
               .xscale = 1 + random(0.2),
               .yscale = 1 + random(0.2),
               .angle = random(360),
               .alpha = 0.7});
}

// Much lighter than the ground, or nobody would see the blossoms.
const objTreeTop& plant_tree(const CellFrame& at, Vec2 place) {
    // The blend lies 0.65 of the way to the pale green: a red channel of 100 against 225 comes to
    // about 181.
    return plant_large_tree(place, spr::tree_flower,
                            merge_colour(at.cell.col, make_colour_rgb(225, 255, 225), 0.65));
}

void grow(const CellFrame& at, double dir) {
    const Color green = at.cell.col;
    const auto strew_around = [&](const Instance& plant) {
        lay_around(plant, 96, [&](Vec2 place) {
            if (choose(false, true))
                lay_flowers(place);
            else
                lay_undergrowth(place, green);
        });
    };
    // Two cells in three get trees, the third gets bushes. Both ways strew flowers or undergrowth,
    // evenly drawn, around each plant.
    if (choose(0, 0, 1) == 0) {
        grow_group(at, choose(2, 3, 4), 96, dir, [&](Vec2 place) {
            // The shift of up to 16 on each axis keeps the group from looking planted by rule. The
            // strewing starts from the tree itself, so it follows the shift.
            strew_around(plant_tree(at, place + Vec2{random_range(-16, 16), random_range(-16, 16)}));
        });
    } else {
        grow_group(at, choose(2, 3, 4), 80, dir, [&](Vec2 place) {
            GameObject& bush = plant_bush(place, green);
            bush.sprite_index = spr::bush_flower;
            bush.image_blend = merge_colour(green, c_white, 0.3);
            strew_around(bush);
        });
    }
}

void paint(const CellFrame& at) {
    lay_ground(at, {.floor = 2,
                    .colour = merge_colour(generation().grassCol, c_black, 0.3),
                    .effect = FloorEf::grass,
                    .day = snd::amb_swamp_day,
                    .night = snd::amb_forest_night,
                    .rain = snd::rain_soft,
                    .spawn = &spawn_forest,
                    .shore = spr::shore_grass,
                    .roadColour = make_colour_rgb(155, 118, 83)});
    name_area(at, "Forest");
    // The lamp is asked for separately below, so a road cell with two or more blocks gets both
    // shore trees and a lamp, while digging spots need a cell off the road with fewer than two.
    if (at.blocks() >= 2) {
        grow_at_shore(at, [&](Vec2 place) { plant_tree(at, place); });
    } else if (!at.on_road()) {
        grow(at, random(360));
        gen_digspot(at);
    }
    if (at.on_road()) put_forest_lamp(at);
}

}  // namespace

const Biome bio_forestflower{"bio_forestflower", paint};

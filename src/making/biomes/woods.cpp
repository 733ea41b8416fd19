#include "making/biomes/woods.h"

#include <algorithm>
#include <cmath>

#include "effects/decals.h"
#include "environment/plants.h"
#include "environment/tree.h"
#include "sounds/environment.h"
#include "sprites/world.h"
#include "world/game_flow.h"

Ground forest_ground() {
    return {.floor = 1,
            .colour = generation().grassCol,
            .effect = FloorEf::grass,
            .day = snd::amb_forest_day,
            .night = snd::amb_forest_night,
            .rain = snd::rain_soft,
            .spawn = &spawn_forest,
            .road = 0,
            .roadColour = make_colour_rgb(155, 118, 83)};
}

double wood_depth(int i, int j) {
    const double world = session().lvSeed % 1000;
    return lx(50 * i + world) + ly(50 * j + 2 * world) + lx(28 * (i + j) + 3 * world) +
           ly(37 * (i - j) + 5 * world);
}

void lay_undergrowth(Vec2 at, Color plant) {
    const double size = 0.5 + random(0.7);
    const Color shade = merge_colour(plant, c_black, 0.05 + random(0.3));
    add_decal({.sprite = spr::decal_undergrowth,
               .frame = choose(0.0, 1.0, 2.0),
               .x = at.x,
               .y = at.y,
               .xscale = size + random(0.2),
               .yscale = size + random(0.2),
               .angle = random(360),
               .colour = shade,
               .alpha = 0.8});
}

// Never across the border of its cell, where a fence may stand.
void lay_windfall(Vec2 at) {
    const double size = 0.85 + random(0.3), frame = irandom(3), angle = random(360);
    const auto inside = [size](double place, double along, double across) {
        const double reach = size * (84 * std::fabs(along) + 44 * std::fabs(across)) + 8,
                     room = std::max(0.0, 128 - reach), middle = cell_pos(pos_cell(place));
        return std::clamp(place, middle - room, middle + room);
    };
    add_decal({spr::decal_windfall, frame, inside(at.x, lx(angle), ly(angle)),
               inside(at.y, ly(angle), lx(angle)), size, size, angle, c_white, 1});
}

objTreeTop& plant_large_tree(Vec2 at, SpriteId kind, Color colour) {
    auto& tree = instance_create<objTreeTop>(at.x, at.y);
    tree.sprite_index = kind;
    tree.image_blend = colour;
    tree.image_xscale = tree.image_yscale = 1.5;
    return tree;
}

GameObject& plant_bush(Vec2 at, Color colour) {
    GameObject& bush = choose(0, 0, 1) ? static_cast<GameObject&>(instance_create<objBushFruit>(at.x, at.y))
                                       : instance_create<objBush>(at.x, at.y);
    bush.image_blend = colour;
    return bush;
}

std::optional<Vec2> spot_at_shore(const CellFrame& at) {
    const auto water = [&](int right, int left, int up, int down) {
        return at.blockR == right && at.blockL == left && at.blockU == up && at.blockD == down;
    };
    const double along = choose(64, -64), out = 70 + random(20), cape = choose(90, -90);
    const Vec2 middle{at.cellX, at.cellY};
    if (water(1, 1, 0, 0)) return middle + Vec2{cape, along};
    if (water(0, 0, 1, 1)) return middle + Vec2{along, cape};
    if (water(0, 0, 0, 1)) return middle + Vec2{along, out};
    if (water(0, 0, 1, 0)) return middle + Vec2{along, -out};
    if (water(0, 1, 0, 0)) return middle + Vec2{-out, along};
    if (water(1, 0, 0, 0)) return middle + Vec2{out, along};
    return {};
}

void put_forest_lamp(const CellFrame& at) { put_street_lamp(at, 4, 80, c_orange, 0.2, 1.5); }

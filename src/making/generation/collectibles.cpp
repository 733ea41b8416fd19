#include "making/generation/collectibles.h"

#include "combat/supply_box.h"
#include "economy/dig_spot.h"
#include "economy/hidden_pack.h"
#include "economy/item_box.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi.h"
#include "enemies/syndi_wall.h"
#include "engine/collision.h"
#include "environment/tree.h"
#include "environment/wall.h"
#include "making/generation/carver.h"
#include "sprites/enemies.h"
#include "sprites/environment.h"
#include "sprites/world.h"
#include "world/floor_decal.h"
#include "world/objectives.h"
#include "world/placement.h"

namespace {

bool has_room(double x, double y) { return !collision_circle<objObstaclePar>(x, y, 64); }

template <class Thing>
Thing& hide(std::vector<ObjectiveSpot>& spots, double x, double y) {
    Thing& thing = instance_create<Thing>(x, y);
    thing.clearId = static_cast<int>(spots.size());
    spots.push_back({x, y});
    return thing;
}

// Four soldiers look outward from it, and their ammunition lies between two of them.
void guard_crystal(double x, double y) {
    const double first = random(360);
    for (const double dir : {first, first + 90, first + 180, first + 270}) {
        const Vec2 post = Vec2{x, y} + polar(96, dir);
        place_syndi_guard(post.x, post.y, dir);
    }
    const Vec2 box = Vec2{x, y} + polar(96, first + 45);
    instance_create<objAmmoBox>(box.x, box.y).image_angle = first - 45;
}

// Nothing may grow or lie in a cage, nor hang over it.
void clear_cage(Vec2 middle) {
    constexpr double half = 88, crown = 150;
    for (objAllPar& thing : collision_rectangle_list<objAllPar>(
             middle.x - half, middle.y - half, middle.x + half, middle.y + half, {.exact = true}))
        if (thing.creationClear) instance_destroy(thing);
    for (objTreeTop& tree : collision_circle_list<objTreeTop>(middle.x, middle.y, crown))
        instance_destroy(tree);
}

// A cage of 160 pixels a side with a crate in it. One side is the gate, which needs a key; soldiers stand
// before it.
void build_prison(double x, double y) {
    const Vec2 middle{x, y};
    constexpr std::array sides{0, 90, 180, 270};
    const int gate_dir = draw_dir(sides, [middle](int dir) {
                             const Vec2 before = middle + polar(140, dir);
                             return !collision_circle<objObstaclePar>(before.x, before.y, 50);
                         }).value_or(0);
    const auto put = [&](Layered& side, int dir, SpriteId sprite, Color colour) {
        side.sprite_index = sprite;
        side.image_angle = dir + 90;
        side.image_blend = colour;
        side.image_xscale = side.image_yscale = side.szStart = 0.7;
        side.layerDisM = 0.03;
        side.layersDef = 2;
    };
    const Color rust = make_colour_rgb(128, 0, 0);
    clear_cage(middle);

    if (auto* floor = instance_create_clear<objFloorDecalShaded>(x, y)) {
        floor->sprite_index = spr::decal_prison_floor;
        floor->image_angle = choose(0, 90);
        floor->image_index = 0;
        floor->image_blend = rust;
        floor->image_xscale = floor->image_yscale = 0.7;
    }
    const Vec2 gate = middle + polar(80, gate_dir);
    auto& door = instance_create<objSyndiWall>(gate.x, gate.y);
    put(door, gate_dir, spr::door_prison, c_red);
    door.clearId = static_cast<int>(objectives().totPrison.size());
    objectives().totPrison.push_back({x, y});
    for (const int dir : {gate_dir + 90, gate_dir - 90, gate_dir + 180}) {
        const Vec2 side = middle + polar(80, dir);
        put(instance_create<objWall>(side.x, side.y), dir, spr::wall_cage, rust);
    }

    for (const int beside : {72, 40, 8, -24}) {
        const Vec2 post = gate + polar(45, gate_dir) + polar(beside, gate_dir + 90);
        place_syndi_guard(post.x, post.y, gate_dir);
    }
    auto& box = instance_create<objItemBox>(x, y);
    box.image_angle = gate_dir;
    for (int i = 0; i < 3; ++i) box.add_treasure();
}

}  // namespace

void place_collectibles() {
    Generation& world = generation();
    Objectives& found = objectives();
    for (const SidestepEnd& end : world.sidestepEnd) {
        const Cell& cell = world_grid().at(end.i, end.j);
        if (cell.roadSpr >= 0 || cell.water) continue;
        const double x = cell_pos(end.i), y = cell_pos(end.j);
        if (collision_circle<objItemBox>(x, y, 8)) continue;  // two paths end here, and there is a cage

        // A pearl and a crystal wait for the next spot that suits them, the others lose their turn.
        bool taken = collision_circle<objDigSpot>(x, y, 110) != nullptr;
        if (world.pearl.is_due() && end.distance > 1 && has_room(x, y)) {
            hide<objVisPearl>(found.totPearl, x, y);
            world.pearl.restart();
            taken = true;
        }
        if (world.crystal.is_due() && end.distance > 4) {
            hide<objVisCrystal>(found.totCrystal, x, y);
            guard_crystal(x, y);
            world.crystal.restart();
            taken = true;
        }
        if (taken) continue;  // a cage has its spot for itself, and so has a package
        if (world.cage.is_due()) {
            world.cage.restart();
            if (has_room(x, y)) {
                build_prison(x, y);
                continue;
            }
        }
        if (world.hiddenPack.is_due()) {
            if (has_room(x, y)) hide<objHiddenPack>(found.totHiddenPack, x, y);
            world.hiddenPack.restart();
        }
    }
}

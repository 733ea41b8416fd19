/*
 * Walks over the quiet spots beside the roads and turns some of them into finds: pearls, guarded
 * crystals, cages and hidden packs. Each kind has its own Spacing in Generation, which says when
 * its turn has come and is restarted afterwards. Pearls, crystals and packs are created and
 * entered in their lists in Objectives in one go, so the sidestep ends must be known before this
 * runs, and the totals counted after it.
 */
#include "world/generation/collectibles.h"

#include "combat/ammo_box.h"
#include "economy/hidden_pack.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi.h"
#include "engine/collision.h"
#include "world/generation/generation.h"
#include "world/generation/objectives.h"
#include "world/generation/prison.h"

namespace {

bool has_room(double x, double y) { return !collision_circle<objObstaclePar>(x, y, 64); }

template <class Thing>
Thing& hide(std::vector<ObjectiveSpot>& spots, double x, double y) {
    Thing& thing = instance_create<Thing>(x, y);
    // The index is taken before the push: the first thing gets 0, and Objectives::clear finds its
    // spot by that number.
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
    // With `first` at 10 the soldiers stand at 10, 100, 190 and 280 degrees and the box at 55,
    // turned to -35, which is square to its line from the crystal.
    const Vec2 box = Vec2{x, y} + polar(96, first + 45);
    instance_create<objAmmoBox>(box.x, box.y).image_angle = first - 45;
}

}  // namespace

void place_collectibles() {
    Generation& world = generation();
    Objectives& found = objectives();
    for (const SidestepEnd& end : world.sidestepEnd) {
        const Cell& cell = world_grid().at(end.i, end.j);
        // These ends are passed over before a spacing is asked, so they cost nobody a turn.
        if (cell.roadSpr >= 0 || cell.water) continue;
        const double x = cell_pos(end.i), y = cell_pos(end.j);

        // A pearl and a crystal wait for the next spot that suits them, the others lose their turn.
        if (world.pearl.is_due() && end.distance > 1 && has_room(x, y)) {
            hide<objVisPearl>(found.totPearl, x, y);
            world.pearl.restart();
        }
        if (world.crystal.is_due() && end.distance > 4) {
            hide<objVisCrystal>(found.totCrystal, x, y);
            guard_crystal(x, y);
            world.crystal.restart();
        }
        if (world.cage.is_due()) {
            if (has_room(x, y)) build_prison(x, y);
            world.cage.restart();
        }
        if (world.hiddenPack.is_due()) {
            if (has_room(x, y)) hide<objHiddenPack>(found.totHiddenPack, x, y);
            world.hiddenPack.restart();
        }
    }
}

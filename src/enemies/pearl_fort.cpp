/*
 * Builds the fort around a pearl: two rings of armour, and eggs that are each tied to the pearl by
 * a vine. raise_fort() runs once, from the pearl's alarm, and links pearl, egg and vine so that
 * each can report or release the others. An egg counts as lost when it breaks or its vine is cut,
 * whichever comes first. Plates ignore damage until the pearl sets mortal, and fade once dest is
 * set.
 */
#include "enemies/pearl_fort.h"

#include <algorithm>
#include <cstdlib>

#include "effects/shake.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "sounds/enemies.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

// ---- Layout

namespace {

// The inner ring turns one way, the outer one the other. Every second plate is heavy, in turn inside and out.
void raise_armour(objVisPearl& pearl) {
    for (int side = 0; side < 4; ++side)
        for (const bool outer : {false, true}) {
            auto& plate = instance_create<objVisPearlShield>(pearl.x, pearl.y);
            plate.owner = pearl;
            plate.image_angle = side * 90;
            plate.spin = outer ? -1 : 1;
            if (outer) plate.image_xscale = plate.image_yscale = 1.5;
            // Sides 0 and 2 get their heavy plate inside, sides 1 and 3 outside. The frame is more
            // than a look, since hurt() tells heavy plates by it. The health of 10 from create()
            // becomes 100, for hp as well as maxHp.
            if (outer == (side % 2 == 1)) {
                plate.image_index = 1;
                plate.hp = plate.maxHp *= 10;
            }
            pearl.shield.push_back(plate);
        }
}

// On open ground that belongs to the pearl's place, away from all that stands, and where neither crowns nor
// wheat hide it.
bool egg_fits(const objVisPearl& pearl, Vec2 at) {
    constexpr int same_place = 10;  // steps of the path
    constexpr double crown = 120;
    if (pearl.collision_circle<objTreeTop>(at.x, at.y, crown)) return false;
    if (gget_block(at.x / 256, at.y / 256) != 0) return false;
    const WorldGrid& grid = world_grid();
    if (std::abs(grid.look_at(at.x, at.y).no - grid.look_at(pearl.x, pearl.y).no) >= same_place) return false;
    // Eggs are asked for by type because their typeCollision is false; without that two could lie
    // on top of each other.
    for (const objAllPar& near : pearl.collision_circle_list<objAllPar>(at.x, at.y, 48))
        if (near.typeCollision || is<objEgg>(near) || is<objWheat>(near)) return false;
    return true;
}

bool leads_to_road(Vec2 from, double distance, double direction) {
    constexpr double egg = 48;
    // Looks along the vine every 16 pixels, and 48 beyond its end so that the egg keeps clear as
    // well. For a distance of 200 the last sample is at 240.
    for (double way = 0; way < distance + egg; way += 16)
        if (const Vec2 at = from + polar(way, direction); world_grid().look_at(at.x, at.y).path > 0)
            return true;
    return false;
}

bool find_place(const objVisPearl& pearl, Vec2& place) {
    constexpr double turn = 360.0 / 22;
    double direction = random(360);
    // The search starts in a random direction and turns about 16 degrees at a time, so 16 ways
    // cover some 245 degrees and not the full circle. Along each it begins 196 to 260 pixels out
    // and moves 32 further up to nine times. A road ends that direction, as anything beyond it
    // would cross the road too.
    for (int way = 0; way < 16; ++way, direction += turn) {
        double distance = 196 + random(64);
        // Its vine would stop all that drives: it ends before a road.
        for (int i = 0; i < 10 && !leads_to_road(pearl.position(), distance, direction);
             ++i, distance += 32) {
            // This is overwritten by places that do not fit as well, so the caller may use it only
            // when the result is true.
            place = pearl.position() + polar(distance, direction);
            if (egg_fits(pearl, place)) return true;
        }
    }
    return false;
}

}  // namespace

void raise_fort(objVisPearl& pearl) {
    raise_armour(pearl);
    // Drawn once for the whole nest, so its eggs hatch the same two kinds.
    const TypeId first = any_visitor(), second = any_visitor();
    const int wanted = choose(3, 4, 5);
    // Failed searches use up tries too. On crowded ground there may be fewer eggs than wanted, or
    // none, which the pearl handles after this call.
    for (int tries = 0; pearl.eggsSpawned < wanted && tries < 20; ++tries) {
        Vec2 place;
        if (!find_place(pearl, place)) continue;
        auto& vine = instance_create<objVisPearlVine>(pearl.x, pearl.y);
        auto& egg = instance_create<objEgg>(place.x, place.y);
        vine.targetAt = place;
        vine.owner = egg.owner = pearl;
        vine.egg = egg;
        egg.vine = vine;
        egg.spawnObj1 = first;
        egg.spawnObj2 = second;
        ++pearl.eggsSpawned;
    }
}

// ---- Vine

void objVisPearlVine::create() {
    Vine::create();
    typeObj = TypeObj::vine;
    hp = maxHp = 300;
    withers = 0.01;
}

void objVisPearlVine::cut() {
    if (objVisPearl* pearl = get_alive(owner)) pearl->egg_lost();
    // The egg lives on and can still hatch, but its death no longer reaches the pearl.
    if (objEgg* end = get_alive(egg)) end->owner = nullptr;  // does not count again
}

// ---- Armour

void objVisPearlShield::create() {
    objAllPar::create();
    gs_init(*this);
    typeAiTarget = true;
    typePar = TypePar::vis;
    typeObj = TypeObj::pearlshield;
    team = Team::visitors;
    vis = true;
    hp = maxHp = 10;
    image_speed = 0;
    image_blend = merge_colour(visCol, c_black, 0.65);
}

void objVisPearlShield::step() {
    gs_step(*this);
    cola -= cola * eased(0.2, gs);
    // A plate stands still until it can be broken. Once dest is set, it loses 0.05 of its alpha a
    // step and is gone after about 20.
    if (!dest) {
        if (mortal) image_angle += spin * gs;
        return;
    }
    cola = 4;
    image_alpha -= 0.05 * gs;
    if (le(image_alpha, 0)) instance_destroy(*this);
}

void objVisPearlShield::hurt(GameObject& by) {
    io = by;
    if (mortal) {
        hp -= by.dmg;
        death(by);
        const bool heavy = image_index > 0;
        cola = 8;
        shake_obj(*this, heavy ? 2 : 6, heavy ? 0.4 : 0.2);
        // Shows the wear after this hit: a heavy plate that took 30 damage passes 0.7.
        image_blend = worn_armour(hp / maxHp);
    } else if (objVisPearl* pearl = get_alive(owner); pearl && by.player >= 0) {
        pearl->remind();
    }
    sfx_play(x, y, mortal ? snd::shield_damage : snd::deflect, 1, 0.8 + random(0.5));
    by.impact();
    by.death(*this);
}

void objVisPearlShield::death(GameObject& by) {
    io = by;
    // The plate is not destroyed here but left to fade in step(). Testing dest keeps further hits
    // during the fade from playing the breaking sound again.
    if (gt(hp, 0) || dest) return;
    dest = true;
    sfx_play(x, y, snd::vis_break, 1, 0.8 + random(0.5));
}

/*
 * Turns a disc and swings what touched it around its middle. The carry methods fill a list that
 * step uses up and clears, so a thing must be reported anew for each step.
 */
#include "effects/spin_floor.h"

#include "effects/lights.h"
#include "effects/tweens.h"
#include "world/game_speed.h"

void objSpinFloor::create() {
    image_blend = make_colour_rgb(0, 128, 0);
    image_alpha = 0.5;
}

void objSpinFloor::step() {
    const double gs = game_speed().gs, turn = 2 * gs;
    image_angle += turn;
    for (const Ref<Instance>& touched : carried) {
        Instance* thing = get(touched);
        if (!thing) continue;
        const Vec2 arm = thing->position() - position();
        // The distance stays and only the angle grows, by as much as the disc turned.
        const Vec2 place =
            position() + polar(point_distance(0, 0, arm.x, arm.y), point_direction({}, arm) + turn);
        thing->x = place.x;
        thing->y = place.y;
    }
    carried.clear();
    if (!hold_and_fade(*this, timer, 0.2, gs)) instance_destroy(*this);
}

void objSpinFloor::carry_thing(objAllPar& thing) {
    if (thing.typeObj != TypeObj::wall) carried.emplace_back(thing);
}
void objSpinFloor::carry_light(objLightPar& light) { carried.emplace_back(light); }

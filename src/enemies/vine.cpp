/*
 * Gives a strand its life: it stings whoever touches it, loses hp when struck, and once dest is
 * set fades until vanish() ends it. The kinds fill in follow(), cut() and vanish(), and stretch it
 * with reach().
 */
#include "enemies/vine.h"

#include <cmath>

#include "combat/strike.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "people/human.h"
#include "world/game_speed.h"

void Vine::create() {
    objAllPar::create();
    gs_init(*this);
    typeAiTarget = true;
    team = Team::visitors;
    vis = true;
    dmg = 1;
    image_speed = 0;
    image_blend = visCol;
    set_alarm(0, 1);
}

void Vine::reach(Vec2 end) {
    constexpr double sprite_length = 256;
    image_angle = point_direction(position(), end);
    image_xscale = point_distance(position(), end) / sprite_length;
}

void Vine::step() {
    gs_step(*this);
    const double frames = sprite_get_number(sprite_index);
    // The wave runs backwards. Adding frames first keeps fmod() from going negative: of 8 frames,
    // 0.5 less one step gives 7.5.
    image_index = std::fmod(image_index + frames - gs, frames);
    cola -= cola * eased(0.2, gs);
    if (!dest) return follow();
    cola = 2;
    image_alpha -= withers * gs;
    if (le(image_alpha, 0)) vanish();
}

void Vine::contact(GameObject& by) {
    io = by;
    if (by.vis) return;
    const objHuman* person = as<objHuman>(&by);
    if (typeJumpOver && person && person->clears_low_things()) return;
    if (atkTmr.holds(gs)) return;
    atkTmr = 15;
    attack(*this, by);
}

void Vine::hurt(GameObject& by) {
    io = by;
    // A withering strand returns before by.impact(), so it stops nothing any more.
    if (dest) return;
    hp -= by.dmg;
    death(by);
    const bool strong = lt(image_index, 1);  // as its wave begins
    cola = strong ? 2 : 1;
    shake_obj(*this, strong ? 6 : 2, 0.5);
    by.impact();
    by.death(*this);
}

void Vine::death(GameObject& by) {
    io = by;
    if (dest || gt(hp, 0)) return;
    dest = true;
    cut();
}

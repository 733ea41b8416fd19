/*
 * Two short-lived shapes that hurt what they meet: one strikes and is gone at its alarm a step
 * later, the other moves, waits out its start and then fades. Both leave the harm itself to the
 * global strike().
 */
#include "combat/flash_dmg.h"

#include "combat/strike.h"
#include "engine/maths.h"
#include "people/danger.h"
#include "world/game_speed.h"

void objFlashDmg::create() {
    dmg = 1;
    team = Team::civil;
    image_speed = 0;
    set_alarm(0, 1);
}

void objFlashDmg::strike(objAllPar& other) {
    if (!other.typeBCollision) return;
    const Vec2 push = polar(dmg, image_angle);
    other.hsadd += push.x;
    other.vsadd += push.y;
    ::strike(*this, other);
}

void objDmgPar::create() {
    gs_init(*this);
    dmg = 1;
    zheight = 2;
    image_speed = 0;
}

void objDmgPar::step() {
    gs_step(*this);
    x += hs * gs;
    y += vs * gs;
    if (lt(start, 0)) return;
    // Stops at exactly 0, since a negative start means no end. With 2 left and gs 1, fading begins
    // in the second step.
    if (gt(start, 0)) start = start > gs ? start - gs : 0;
    if (gt(start, 0)) return;
    if (gt(image_alpha, 0))
        image_alpha -= disSpd * gs;
    else
        instance_destroy(*this);
}

void objDmgPar::hit(objAllPar& other) {
    if (height_check(*this, other) && get(shooter) != &other && other.typeBCollision) ::strike(*this, other);
}

void objDmgPar::touch(GameObject& other) {
    if (!is<objAllPar>(other)) ::strike(*this, other);  // the ship is both, and was hit as an entity
}

void objDmgPar::impact() { alarm_syndicate(*this); }
void objDmgPar::on_alarm(int) { alarm_people(position(), 700, get(shooter)); }

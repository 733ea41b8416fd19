/*
 * Holds two visitors with no hunting code of their own: one bites on contact and lets small slimes
 * out when it dies, the other adds little but sounds. The biter attacks wholly from contact(),
 * while step() animates it and turns its eye.
 */
#include "enemies/spare/basic.h"

#include "enemies/slime.h"
#include "engine/draw.h"
#include "environment/breaking.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/sfx.h"

void objVisBasic::create() {
    objVisPar::create();
    typeObj = TypeObj::slime;
    typeCollision = false;
    hp = maxHp = 20;
    dmg = 2;
}

void objVisBasic::step() {
    if (!live()) return;
    image_index += gs;
    prey();
    eye.look(bodyAng, 8, gs);
}

void objVisBasic::contact(GameObject& by) {
    io = by;
    if (!by.typeCollision) return;
    shove(*this, by, 3);
    // The timer runs down here, so it stands still while nobody touches. Whoever does is shoved
    // each time, but loses hp only when it has run out.
    if (atkTmr.holds(gs)) return;
    atkTmr = 3;
    by.hp -= dmg;
}

void objVisBasic::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    crawl_out_of(*this);
    burst(10);
}

void objVisBasic::draw_body() const {
    draw_sprite_ext(spr::visitor_blob, image_index, x, y, image_xscale, image_yscale, bodyAng, image_blend,
                    image_alpha);
    eye.draw(*this);
}

void objVisSmall::create() {
    objVisPar::create();
    sfx_play(x, y, snd::vis_alert_1, 1, 0.8 + random(0.5));
}

void objVisSmall::death(GameObject& by) {
    io = by;
    sfx_play(x, y, snd::vis_hurt_1, 1, 0.8 + random(0.5));
}

void objVisSmall::draw_body() const { draw_self(*this); }

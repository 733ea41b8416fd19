/*
 * Flies a blob of slime towards its goal and leaves a puddle that burns in pulses. Height is shown
 * by size: zs changes zscale, zscale sets the scale of the sprite, and these two decide when it
 * lands, whether or not it has reached the goal. land() then puts objVisSlimeBombFloor in its
 * place, which holds its strength for a while, fades and removes itself.
 */
#include "enemies/slime_bomb.h"

#include "combat/strike.h"
#include "effects/fog_circle.h"
#include "effects/tweens.h"
#include "enemies/gore.h"
#include "enemies/visitors.h"
#include "sounds/enemies.h"
#include "sprites/effects.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {
void lie_flat(objAllPar& self) {
    // The qualified call runs the base's create(). A virtual one would come back to lie_flat()
    // without end.
    self.objAllPar::create();
    gs_init(self);
    self.typeCollision = self.typeBCollision = false;
    self.vis = true;
    self.image_speed = 0;
    self.image_blend = visCol;
}
}  // namespace

void objVisSlimeBomb::create() {
    lie_flat(*this);
    goal = position();
}

void objVisSlimeBomb::step() {
    gs_step(*this);
    image_index += gs;
    image_angle += 22 * gs;
    zscale += zs * gs * 0.005;
    image_xscale = image_yscale = 2 * zscale;
    // Within 8 of the goal it keeps its last speed, and turns back if it flies past. At a gs of 1
    // it lands after about 105 steps of 6, so a goal more than some 630 away is not reached.
    if (point_distance(position(), goal) > 8) {
        const Vec2 way = polar(6, point_direction(position(), goal));
        hs = way.x;
        vs = way.y;
    }
    x += hs * gs;
    y += vs * gs;
    if (gt(zs, -10)) zs -= 0.2 * gs;
    if (le(zscale, 0.8) && lt(zs, 0)) land();
}

void objVisSlimeBomb::land() {
    sfx_play(x, y, snd::vis_splat, 1, 0.8 + random(0.4), {250, 1000});
    ef_fade<objFadeEfFloor>(position(), spr::fx_splat, image_blend,
                            {.alpha = 0.9, .size = 0.2, .growth = 0.2});
    for (int i = 0; i < 20; ++i) {
        const Vec2 at = random_near(position(), 64);
        auto& drop = instance_create<objFadeEfHigh>(at.x, at.y);
        dress_gore(drop, position(), image_blend,
                   {.outward = 2,
                    .slow = 0.95,
                    .size = 2,
                    .sizeMore = 0.5,
                    .growth = 0.051,
                    .spin = 4,
                    .holdMore = 20,
                    .alpha = 0.7});
        drop.sprite_index = spr::fx_drop;
    }
    instance_create<objVisSlimeBombFloor>(x, y);
    instance_destroy(*this);
}

void objVisSlimeBombFloor::create() {
    lie_flat(*this);
    dmg = 2;
    image_alpha = 0.7;
    auto& fog = instance_create<objEfFogCirc>(x, y);
    fog.start = start + 50;
    fog.image_blend = image_blend;
    fog.image_alpha = 0.4;
    fog.xscaleDef = fog.yscaleDef = 1.8;
}

void objVisSlimeBombFloor::step() {
    gs_step(*this);
    // tick is refilled in the step after it ran out. In between, contact() finds it at rest and
    // burns everybody there at once.
    if (!tick.holds(gs)) tick = 20;
    if (!hold_and_fade(*this, start, 0.005, gs)) instance_destroy(*this);
}

void objVisSlimeBombFloor::contact(GameObject& by) {
    io = by;
    // Fading from 0.7 by 0.005 a step, the puddle still burns for about 100 steps at a gs of 1,
    // then it is just seen.
    if (gt(image_alpha, 0.2) && !by.vis && !tick.running()) attack(*this, by);
}

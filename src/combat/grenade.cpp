/*
 * Moves thrown charges through their arc, their hops and their end. The step of each kind runs
 * gs_step first, then its fuse, then the shared fly(), which calls land() when the charge comes
 * down; land() either lets it hop on or sinks it. Walls act on a grenade through bounce_off(),
 * which goes back to the previous position. reach_of_throw() plays the same flight ahead without
 * an instance, so a change to gravity or hops in one must be made in the other.
 */
#include "combat/grenade.h"

#include <cmath>

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/drown.h"
#include "effects/fade_effects.h"
#include "environment/fence.h"
#include "people/danger.h"
#include "people/human.h"
#include "sounds/combat.h"
#include "sounds/environment.h"
#include "sprites/effects.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/sfx.h"
#include "world/shore.h"

namespace {
constexpr double gravity = -0.008;
constexpr double kept_at_walls = 0.1;  // of its speed: it drops there, and doesn't come back to who threw it
}  // namespace

void ThrownCharge::create() {
    gs_init(*this);
    image_speed = 0;
    team = Team::police;
    zheight = 2;
}

// Needs the gs of this step, so gs_step has to run before it. Height moves before gravity changes
// szspd, in the same order as in reach_of_throw().
void ThrownCharge::fly() {
    x += hs * gs;
    y += vs * gs;
    angle += point_distance(0, 0, hs, vs) * gs * 3 * spinD;
    sz += szspd * gs;
    szspd += gravity * gs;
    if (lt(sz, bounceSz)) land();
}

void ThrownCharge::land() {
    sz = bounceSz;
    szspd *= -bounceM;
    // The hop keeps a part of the ground speed and turns by up to 11 degrees to either side, so a
    // real throw strays a little from what reach_of_throw() foretells.
    const Vec2 way = polar(point_distance(0, 0, hs, vs) * bounceSpdM,
                           point_direction(0, 0, hs, vs) + random_range(-11, 11));
    hs = way.x;
    vs = way.y;
    spinD = 0;
    if (!is_on_water(*this)) {
        if (gt(std::abs(szspd), 0.05)) sfx_play(x, y, snd::grenade_bounce, 0.8, 0.8 + random(0.4));
        return;
    }
    sfx_play(x, y, snd::water_splash, 0.5, 0.8 + random(0.5), {250, 1000});
    ef_wsplash(position(), 0.5, c_white, generation().waterCol, 0.7);
    auto& sinking = instance_create<objDrown>(x, y);
    sinking.sprite_index = sprite_index;
    sinking.image_index = 1;
    // The size is the height, which was just set to bounceSz, so what sinks is as large as what
    // lay on the ground.
    sinking.image_xscale = sinking.image_yscale = sz;
    sinking.image_angle = angle;
    instance_destroy(*this);
}

// Counts whole steps at normal game speed, from height 1. With speed 4, rise 0 and bounce 0.5 it
// first touches the ground in step 14, at 56, and goes on at 2 a step. The step in which `ends`
// says yes is still part of the result.
double reach_of_throw(const Throw& thrown, double fuse,
                      const std::function<bool(double way, double height)>& ends) {
    double speed = thrown.speed, up = thrown.rise, height = 1, way = 0;
    for (; fuse > 0; --fuse) {
        way += speed;
        height = std::max(height + up, ThrownCharge::on_ground);
        up += gravity;
        if (ends && ends(way, height)) break;
        if (height > ThrownCharge::on_ground) continue;
        up *= -thrown.bounce;
        speed *= thrown.bounce;
    }
    return way;
}

bool is_low_for_throws(const objAllPar& one) {
    return one.typeCollision && (one.typeJumpOver || one.typePar == TypePar::creature ||
                                 one.typeObj == TypeObj::vehicle || is_fence(one));
}
bool is_wall_for_throws(const objAllPar& one) { return one.typeCollision && !is_low_for_throws(one); }

// ---- Grenade

void objGrenade::create() {
    ThrownCharge::create();
    dmg = 10;
}

// Most people notice it in time, and run.
void objGrenade::be_seen() const {
    // Two in three of those who could flee do so, by the three choices below.
    constexpr double reach = 130, far_enough = 180;
    for (objHuman& person : collision_circle_list<objHuman>(x, y, reach))
        if (person.by_ai() && person.aiFlees && !person.seated() && choose(true, true, false)) {
            flee_from(person, position(), far_enough, start);
            person.flee.lookChill = start;  // no time to look back
        }
}

void objGrenade::step() {
    gs_step(*this);
    if (le(start, 0)) return blow_up();
    constexpr double seen = 35;
    // True just in the step in which the fuse passes 35, whatever gs is, so people get one chance
    // to notice it: from 35.5 with gs 1, this step only.
    if (gt(start, seen) && le(start - gs, seen)) be_seen();
    if (le(start, seen))  // how far it reaches, wherever it has come to
        ef_fade<objFadeEfFloor>(position(), spr::fx_ring, c_red, {.alpha = 0.7, .size = 1.6, .disSpd = 1});
    start -= gs;
    fly();
    justBounce.count(gs);
}

// Walls turn it back at any height, low things and people only while it is low. It leaves a wall as it came,
// and goes on along it. If it began inside, it goes back to who threw it.
void objGrenade::bounce_off(objAllPar& other) {
    if (!height_check(*this, other) || !other.typeCollision || justBounce.running()) return;
    if (&other == get(shooter)) return;  // it has just left his hand
    if (is_low_for_throws(other) && ge(sz, over_low_things)) return;
    // Tries each half of the last move alone to learn which side was hit. If neither half meets
    // the thing by itself, it came at a corner, and both speeds turn round.
    const bool aside = place_meeting(x, yprevious, other), down = place_meeting(xprevious, y, other);
    if (!place_meeting(xprevious, yprevious, other)) {
        if (aside || !down) x = xprevious, hs = -hs;
        if (down || !aside) y = yprevious, vs = -vs;
    } else {
        const GameObject* thrower = get(shooter);
        // A product of 0 or less means that it is not moving away from its thrower, so turning it
        // again would send it back into the wall.
        const bool returns = !thrower || le((x - thrower->x) * hs + (y - thrower->y) * vs, 0);
        if (returns) return;
        hs = -hs;
        vs = -vs;
    }
    // Taken before the cut, as the knock is as loud as the impact: a speed of 4 gives volume 0.4,
    // and 5 or more gives 0.5.
    const double speed = point_distance(0, 0, hs, vs);
    hs *= kept_at_walls;
    vs *= kept_at_walls;
    justBounce = 3;
    if (gt(speed, 0.5)) sfx_play(x, y, snd::grenade_bounce, std::min(0.5, speed * 0.1), 0.8 + random(0.4));
}

void objGrenade::blow_up() {
    explode(*this, 0.8).sparesThrower = true;
    sfx_play(x, y, snd::explosion_small, 1, 0.8 + random(0.4), {500, 2500});
    ef_explode(position(), grenade_blast);
    instance_destroy(*this);
}

// ---- Sonic charge

static void scare(objHuman& person, Vec2 from) { flee_from(person, from, 500, 300); }

void objSonicGren::create() {
    ThrownCharge::create();
    typePar = TypePar::creature;  // visitors hunt it like one
    typeObj = TypeObj::none;
    // 300 - 100 = 200, and readyTime adds the last 100. `lasts` is this class's own here, not the
    // 100 of ThrownCharge.
    start = lasts - readyTime;
    dmg = 2;
    bounceM = bounceSpdM = bounce;
    image_xscale = image_yscale = 2.5;  // how far it is heard
}

void objSonicGren::step() {
    gs_step(*this);
    // A reference, so that the countdown below lowers whichever of the two is running: first
    // start, then readyTime. It bursts when both are used up.
    double& fuse = gt(start, 0) ? start : readyTime;
    if (le(fuse, 0)) return blow_up();
    fuse -= gs;

    if (!efTmr.holds(gs)) {
        ef_fade(position(), spr::fx_ring, c_white,
                {.angle = random(360), .size = 0.1, .growth = 0.1, .spin = choose(2.0, -2.0), .start = 8});
        efTmr = 7;
    }
    fly();
}

void objSonicGren::be_heard(objAllPar& other) {
    if (objHuman* person = as<objHuman>(&other); person && person->by_ai()) scare(*person, position());
    if (other.typeObj == TypeObj::runner || other.vis) other.acting().target = *this;
}

void objSonicGren::blow_up() {
    explode(*this, 0.2);
    sfx_play(x, y, snd::explosion_small, 0.5, 0.8 + random(0.4), {300, 2000});
    instance_destroy(*this);
}

void objSonicSound::be_heard(objAllPar& other) {
    if (objHuman* person = as<objHuman>(&other)) scare(*person, position());
    if (other.typeObj == TypeObj::runner) other.acting().target = *this;
}

/*
 * Carries shots from the muzzle to whatever they meet, with the light, dust, noise and alarm that
 * go with it. The shared base moves a shot, ages it and decides whom it may meet, then hands a
 * contact to strike; tracers, shots from above, the stun ring and the rocket replace single stages
 * of that path and mostly call the base first. What create chooses, such as trail and flash, is
 * read later by set_up, so create must have run before. death decides whether a hit ends the shot,
 * and the rocket's own hit leads to an explosion instead of a strike.
 */
#include "combat/bullets.h"

#include <algorithm>

#include "combat/explosion.h"
#include "combat/strike.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "effects/world_view.h"
#include "enemies/syndi.h"
#include "enemies/visitors.h"
#include "environment/fence.h"
#include "people/danger.h"
#include "sounds/combat.h"
#include "sprites/effects.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {

constexpr double shot_is_heard = 700;

// Where it went in: it has flown on since.
Vec2 entry(const objBulletPar& bullet, const GameObject& struck) {
    // Walks from the tail to the tip in steps of 4 until the point touches what was struck. With a
    // length of 32 that is from 16 behind the middle, in 8 steps at most. If no point touches, the
    // tip is returned; with no length, the position itself.
    constexpr double near = 4;
    const double length = bullet.sprite_width();
    Vec2 at = bullet.position() - polar(length / 2, bullet.image_angle);
    for (double way = 0; way < length && !bullet.collision_point(at.x, at.y, struck); way += near)
        at = at + polar(near, bullet.image_angle);
    return at;
}

Color dust_of(const GameObject& struck) {
    switch (struck.typeObj) {
        case TypeObj::vehicle:
            // Three tenths of the vehicle's own paint stay in the dust.
            return merge_colour(struck.image_blend, make_colour_rgb(205, 200, 195), 0.7);
        case TypeObj::tree:
        case TypeObj::bush:
            return make_colour_rgb(105, 125, 70);
        default:
            return make_colour_rgb(185, 175, 160);
    }
}

SpriteId chips_of(const GameObject& struck) {
    const bool wooden = struck.typeObj == TypeObj::breakable || struck.typeObj == TypeObj::tree;
    // Machines are asked first, so a breakable thing that is also a machine throws scrap and not
    // splinters.
    return is_machine(struck) ? spr::fx_scrap : wooden ? spr::fx_splinter : spr::fx_rubble;
}

// They lie there for a while: whoever shot sees from afar what has stopped it.
void throw_chips(Vec2 at, const GameObject& struck, double way) {
    const SpriteId chips = chips_of(struck);
    for (int i = 0; i < 2; ++i)
        ef_fade<objFadeEfDecal>(at, chips, dust_of(struck),
                                {.frame = random(sprite_get_number(chips)),
                                 .angle = random(360),
                                 .size = 0.45 + random(0.2),
                                 .speed = polar(2 + random(3), way + random_range(-50, 50)),
                                 .speedM = 0.88,
                                 .spin = random_range(-15, 15),
                                 .spinM = 0.9,
                                 .start = 80 + random(40),
                                 .disSpd = 0.03});
}

// Back from where it struck.
void throw_sparks(const objBulletPar& bullet, const GameObject& struck) {
    if (!struck.throwsDebris) return;
    const double back = bullet.image_angle + 180;
    ef_fade(bullet.position(), spr::fx_dust, dust_of(struck),
            {.alpha = 0.85,
             .angle = bullet.image_angle,
             .size = 0.3,
             .growth = 0.03,
             .speed = polar(1.5, back),
             .speedM = 0.93,
             .start = 8,
             .disSpd = 0.04});
    const double speed = 2 * (0.5 + random(0.1));
    const SpriteId sprite = choose(0, 1) ? spr::fx_debris_hit_1 : spr::fx_debris_hit_2;
    const Color hot = merge_colour(bullet.image_blend, make_colour_rgb(255, 235, 205), 0.65);
    // The fade starts 3 steps before the animation runs out: 12 frames at speed 1 would give a
    // start of 9. The spark is thus dimming already when its last frame ends it.
    ef_fade(bullet.position(), sprite, hot,
            {.angle = back,
             .spin = random(0.5),
             .start = sprite_get_number(sprite) / speed - 3,
             .indspd = speed,
             .indEndDest = true});
    throw_chips(bullet.position(), struck, back);
}

}  // namespace

void alarm_syndicate(const GameObject& shot, double dangerDis) {
    // Only with somebody of the syndicate there and no visitor at all.
    if (instance_number<objSyndi>() > 0 && instance_number<objVisPar>() == 0)
        alarm_people(shot.position(), dangerDis, get(shot.shooter));
}

// ---- What all share

void objBulletPar::create() {
    gs_init(*this);
    dmg = 1;
    zheight = 2;
    image_speed = 0;
    set_alarm(0, 1);
}

void objBulletPar::set_up() {
    const GameObject* who = get(shooter);
    // Without a living shooter nobody is alarmed. For police the people still hear the shot, but
    // nullptr is passed in place of the shooter.
    if (who) alarm_people(position(), shot_is_heard, who->police ? nullptr : get(shooter));
    if (createAlarmLight)
        light_flash(position(), image_blend,
                    {.size = 1, .growth = -0.05, .alpha = 0.1, .start = 3, .disSpd = 0.05});
    image_yscale *= 0.7;
}

void objBulletPar::step() {
    gs_step(*this);
    x += hs * gs;
    y += vs * gs;
    z += zs * gs;
    zscale = 1 + z * 0.05;

    // At low frame rates it is drawn out, so that nothing slips through between two places.
    const double way = point_distance(0, 0, hs, vs) * gs, length = sprite_width();
    // With a length of 32 and a way of 48 it is stretched by half. Since sprite_width grows along,
    // the next step at the same speed leaves it alone; it is never shrunk back. The test for a
    // length above 0 also keeps the division from failing.
    if (length > 0 && length < way) image_xscale *= way / length;

    // First start runs down, then the shot fades by 0.15 per unit of gs, and only when nothing of
    // it is visible is it destroyed.
    if (gt(start, 0)) start = std::max(0.0, start - gs);
    if (eq(start, 0)) {
        if (gt(image_alpha, 0))
            image_alpha -= 0.15 * gs;
        else
            instance_destroy(*this);
    }
    constexpr double margin = 768 - 50;  // farther away everything sleeps
    if (!world_view().rect().grown(margin).contains(position())) instance_destroy(*this);
}

bool objBulletPar::meets(const objAllPar& other) const {
    const GameObject* who = get(shooter);
    // The shooter, whatever counts as one target with him, and those who spare him are passed
    // through. If the shooter is gone, only height and typeBCollision decide.
    return height_check(*this, other) && other.typeBCollision &&
           !(who && (one_target(*who, other) || other.is_spared_by(*who)));
}

void objBulletPar::hit(objAllPar& other) {
    if (!meets(other)) return;
    // The shot is set back to where it went in, so that strike and sparks happen at the surface,
    // and afterwards returned to its flight. The search for a rider below needs the real place
    // again.
    const Vec2 flown = position(), struck = entry(*this, other);
    x = struck.x;
    y = struck.y;
    strike(*this, other);
    throw_sparks(*this, other);
    x = flown.x;
    y = flown.y;
    // No rider stops it for his vehicle, nor the other way round.
    for (objAllPar& one : instance_place_list<objAllPar>(x, y))
        if (&one != &other && one_target(one, other) && meets(one)) strike(*this, one);
}

void objBulletPar::touch(GameObject& other) {
    if (!is<objAllPar>(other)) strike(*this, other);  // the ship is both, and was hit as an entity
}

void objBulletPar::impact() {
    const GameObject* who = get(shooter);
    // Shots by police, or by someone who no longer exists, do not rouse the syndicate.
    if (who && !who->police) alarm_syndicate(*this);
}

void objBulletPar::play_hit_sound() { sfx_play(x, y, hitSnd, 1, 0.8 + random(0.4), {250, 1000}); }

// ---- Bullets with lines

void objBulletFade::create() {
    image_speed = 0;
    // No length until the tracer's first step measures it.
    image_xscale = 0;
}

void objBulletFade::step() {
    // Stays at full strength until the shot's destroy sets fade, so the line outlives its bullet
    // by a few steps.
    if (fade) image_alpha -= 0.1 * game_speed().gs;
    if (le(image_alpha, 0)) instance_destroy(*this);
}

void TracerBullet::set_up() {
    objBulletPar::set_up();
    // An alpha of 0 is how a kind of bullet does without a muzzle flash.
    if (muzzleFlash.alpha > 0) light_flash({xstart, ystart}, image_blend, muzzleFlash);
    auto& trail = instance_create<objBulletFade>(x, y);
    trail.xst = xstart;
    trail.yst = ystart;
    trail.image_blend = image_blend;
    trail.image_alpha = trailAlpha;
    trail.image_angle = image_angle;
    trail.image_yscale = image_yscale * trailWidth;
    bulletFade = trail;
}

void TracerBullet::step() {
    objBulletPar::step();
    constexpr double trail_length = 512;
    // The scale is the way flown over the trail's length: 256 from the start gives 0.5. The trail
    // is an instance of its own and may be gone, so it is looked up each time.
    if (objBulletFade* trail = get(bulletFade))
        trail->image_xscale = point_distance(xstart, ystart, x, y) / trail_length;
}

void TracerBullet::hit_mark() { alarm_people(position(), shot_is_heard, get(shooter)); }

void TracerBullet::impact() {
    objBulletPar::impact();
    light_flash(position(), image_blend, spark);
}

void TracerBullet::death(GameObject& by) {
    io = by;
    sfx_play(x, y, choose(0, 1) ? snd::hit_bullet_1 : snd::hit_bullet_2, 0.5, 0.9 + random(0.3), {250, 800});
    instance_destroy(*this);
}

void TracerBullet::destroy() {
    if (objBulletFade* trail = get(bulletFade)) trail->fade = true;
}

void objBullet::create() {
    TracerBullet::create();
    image_xscale = 32;
    image_yscale = 3;
}

void objSniperBullet::death(GameObject& by) {
    // Each hit costs one life, and only the last runs the usual death. With a life of 3 it goes
    // through two and ends at the third.
    if (--life <= 0) objBullet::death(by);
}

void objEBullet::create() {
    // The base comes first, so that the values below replace its own and not the reverse.
    TracerBullet::create();
    start = 15;
    trailWidth = 1.2;
    trailAlpha = 0.8;
    muzzleFlash = {.size = 0.05, .growth = 0.1, .alpha = 0.4, .start = 1, .disSpd = 0.2};
    spark = {.size = 0.2, .growth = -0.05, .alpha = 0.8, .start = 1};
}

void objEBullet::death(GameObject& by) {
    io = by;
    sfx_play(x, y, snd::hit_energy, 0.4, 0.9 + random(0.5));
    instance_destroy(*this);
}

namespace {
constexpr LightFlash energy_muzzle{.growth = 0.2, .disSpd = 0.3};
}

void objRepeaterBullet::create() {
    TracerBullet::create();
    trailWidth = 1.2;
    trailAlpha = 1;
    muzzleFlash = energy_muzzle;
}

void objRepeaterBullet::death(GameObject& by) {
    io = by;
    play_hit_sound();
    instance_destroy(*this);
}

// ---- From above

void objAboveBullet::set_up() {
    objBulletPar::set_up();
    light_flash({xstart, ystart}, image_blend, energy_muzzle);
}

void objAboveBullet::hit(objAllPar& other) {
    // It comes down from above, so it passes over fences and over whatever can be leapt over,
    // except creatures.
    const bool low = other.typeJumpOver && other.typePar != TypePar::creature;
    if (meets(other) && !low && !is_fence(other)) strike(*this, other);
}

namespace {
constexpr LightFlash above_spark{.size = 0.6, .growth = -0.3, .alpha = 0.8};
}

void objAboveBullet::hit_mark() {
    alarm_people(position(), shot_is_heard, get(shooter));
    light_flash(position(), image_blend, above_spark);
}

void objAboveBullet::impact() {
    objBulletPar::impact();
    light_flash(position(), image_blend, above_spark);
}

void objAboveBullet::death(GameObject& by) {
    io = by;
    play_hit_sound();
    instance_destroy(*this);
}

// ---- Stun ring

void objBlasterBullet::create() {
    objBulletPar::create();
    image_alpha = 0.5;
    image_xscale = image_yscale = 0.1;
}

void objBlasterBullet::set_up() {
    objBulletPar::set_up();
    light_flash({xstart, ystart}, image_blend, energy_muzzle);
}

void objBlasterBullet::step() {
    objBulletPar::step();
    constexpr double never = 999;
    // Grows from 0.1 by 0.2 per unit of gs, which takes 7 steps to reach 1.5, and only then begins
    // to fade here.
    if (lt(image_xscale, 1.5)) {
        image_xscale += 0.2 * gs;
    } else if (le(image_alpha, 0)) {
        instance_destroy(*this);
    } else {
        // Renewed on each fading step and far longer than the fade, so a ring that is dying away
        // no longer strikes. It still stuns and pushes.
        hurttmr = never;
        image_alpha -= 0.1 * gs;
    }
    image_yscale = image_xscale;
    if (!hurttmr.holds(gs)) hurttmr = 4;
}

void objBlasterBullet::hit(objAllPar& other) {
    if (!meets(other)) return;
    // The timer holds back only the shaking and the strike; stun and push below act on each
    // contact.
    if (!hurttmr.running()) {
        if (other.typePar == TypePar::creature)
            shake_obj(other, 4, 0.05);
        else if (other.typePar != TypePar::fixed)
            shake_obj(other, 3, 0.1);
        strike(*this, other);
    }
    const Vec2 push = polar(pushSpd, image_angle);
    // Set anew and not added up, as is the push: staying in the ring does not pile up either of
    // them.
    if (objHuman* person = as<objHuman>(&other)) person->stunned = 150;
    other.hsadd = push.x;
    other.vsadd = push.y;
}

void objBlasterBullet::hit_mark() { alarm_people(position(), shot_is_heard, get(shooter)); }

// A hit does not end it.
void objBlasterBullet::death(GameObject& by) {
    io = by;
    play_hit_sound();
}

// ---- Rocket

void objRpgMissile::create() {
    objBulletPar::create();
    start = 100;
}

void objRpgMissile::step() {
    objBulletPar::step();
    // The base step may have destroyed it outside the view, and then it must not explode any more.
    if (!instance_alive(*this)) return;
    if (le(start, 0)) return blow_up();
    // The base has already taken gs off once. From 100 at a gs of 1 it is at 0 after 50 steps and
    // blows up on the 51st. It can slip below 0, hence the test with le.
    start -= gs;  // a second time: its fuse is half as long as its flight

    // At most one puff per unit of game time, laid at the previous place so that the smoke trails
    // behind.
    if (efTmr.holds(gs)) return;
    ParticleSystems& systems = particle_systems();
    part_particles_create(choose(0, 1) ? systems.psMid : systems.psBelow, xprevious, yprevious,
                          particle_types().ptSmokeB, 1);
    efTmr = 1;
}

// It leaves the shoulder: close to whoever fires it passes over what he could leap over.
void objRpgMissile::hit(objAllPar& other) {
    constexpr double hurts_himself = 250;
    const bool low = other.typeJumpOver && other.typePar == TypePar::fixed &&
                     point_distance({xstart, ystart}, other.position()) < hurts_himself;
    // A low wall 200 from the muzzle is passed over, one at 300 sets it off. Bushes never do. The
    // harm comes from explode, so strike is not called here.
    if (meets(other) && !low && other.typePar != TypePar::bush) impact();
}

void objRpgMissile::impact() {
    // Only a contact takes this way and rouses the syndicate; when the fuse runs out, step calls
    // blow_up directly.
    objBulletPar::impact();
    blow_up();
}

void objRpgMissile::blow_up() {
    if (!instance_alive(*this)) return;  // it met two things at once
    sfx_play(x, y, snd::explosion_heavy, 1, 0.9 + random(0.3), {500, 2500});
    explode(*this, 1);
    light_flash(position(), c_orange, {.size = 0.1, .growth = 0.3, .alpha = 0.5, .start = 2});
    light_flash(position(), c_orange,
                {.size = 1, .growth = -0.001, .alpha = 0.6, .start = 5, .disSpd = 0.008});
    ef_explode(position());

    ef_fade(position(), spr::fx_flash, image_blend, {.alpha = 0.95, .size = 0.05, .growth = 0.2, .start = 4});

    burn_ground(position());
    // Destroyed last, since all the effects above still read its place, and so that a second call
    // in the same step stops at the check on top.
    instance_destroy(*this);
}

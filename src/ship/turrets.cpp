/*
 * Charges the ship's turret, fires it, and runs what it sends out. The trigger drives
 * work_turret(), which raises the level in the ship, calls the fitted turret's hold while charging
 * and its let_go on release. Level and effect are kept in the ship, and let_go reads them before
 * drop_charge() clears them. The cannon's shell shrinks until it bursts in an explosion. The
 * shield's wall turns shots back, and ends as a wave when it is thrown or broken.
 */
#include "ship/turrets.h"

#include <algorithm>

#include "combat/explosion.h"
#include "combat/strike.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "sounds/combat.h"
#include "sounds/enemies.h"
#include "sounds/ship.h"
#include "sprites/effects.h"
#include "sprites/ship.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

// ---- What they share

void objShip::work_turret(bool released) {
    if (turrCool.running()) return;
    const bool has_power = !overCharge.running();
    // The first level needs power and costs 50, each further one 30. Without power no charge
    // begins, but one already begun can still be held and let go.
    if (turrUseLv == 0 && has_power) raise_charge(50, 30);
    if (turrUseLv == 0) return;
    if (released) {
        // let_go must run first: it reads turrUseLv and myTurrEf, which drop_charge() resets.
        turret->let_go(*this);
        drop_charge();
        turrCool = turret->cool;
        return;
    }
    // At normal pace a level fills in 50 steps. The next one starts only with power and below
    // turrLv, otherwise the charge stays full at its level.
    if (lt(turrCharge, 100))
        turrCharge += 2 * gs;
    else if (has_power && turrUseLv < turrLv)
        raise_charge(30, 20);
    turret->hold(*this);
}

void objShip::raise_charge(double amount, double pause) {
    // chargeSnd keeps one sound, so the old one is stopped before it is replaced, also for a
    // turret that has no charge sound.
    audio_stop_sound(chargeSnd);
    if (turret->chargeSound)
        chargeSnd = sfx_play(x, y, turret->chargeSound, 0.7, 0.7 + 0.3 * turrUseLv, {300, 1000});
    use_energy(amount, pause);
    ++turrUseLv;
    turrCharge = 0;
}

void objShip::drop_charge() {
    audio_stop_sound(chargeSnd);
    instance_destroy(myTurrEf);
    myTurrEf = nullptr;
    turrUseLv = 0;
    turrCharge = 0;
}

namespace {

// Gives a shot its way, its colour, and who is to be credited.
template <class Shot>
Shot& send(const GameObject& from, const GameObject& shooter, Vec2 muzzle, double speed, double angle,
           Color colour) {
    auto& shot = instance_create<Shot>(muzzle.x, muzzle.y);
    const Vec2 way = polar(speed, angle);
    shot.hs = way.x;
    shot.vs = way.y;
    shot.image_angle = angle;
    shot.image_blend = colour;
    // Side and player come from the sender, the credit from shooter. They differ when a broken
    // wall sends its wave: the wall is the sender, but the ship is the shooter.
    shot.team = from.team;
    shot.player = from.player;
    shot.shooter = shooter;
    return shot;
}

// ---- Cannon

void charge_cannon(objShip& ship) {
    Instance* glow = get(ship.myTurrEf);
    if (!glow) {
        glow = &instance_create<objChargeGlow>(ship.x, ship.y);
        ship.myTurrEf = glow;
        glow->image_alpha = 0.8;
        glow->image_angle = random(360);
        glow->image_blend = ship.energyCol;
    }
    glow->x = ship.shoot2.x;
    glow->y = ship.shoot2.y;
    // Grows toward 1, 1.5 and 2 for the three levels, and eases so that a new level swells instead
    // of jumping.
    glow->image_xscale += (0.5 + 0.5 * ship.turrUseLv - glow->image_xscale) * eased(0.2, ship.gs);
    glow->image_yscale = glow->image_xscale;
    glow->image_angle += 22 * ship.gs;
}

// Gives 1.2, 1.9 and 2.6 for levels 1 to 3, and so a damage of 14.4, 22.8 and 31.2.
constexpr double cannon_strength(int level) { return 0.5 + 0.7 * level; }
constexpr double cannon_damage = 12, wave_damage = 2;

void fire_cannon(objShip& ship) {
    sfx_play(ship.x, ship.y, snd::cannon_fire, 0.5, 0.9 + random(0.2));
    const double strength = cannon_strength(ship.turrUseLv);
    auto& shell = send<objECannon>(ship, ship, ship.shoot2, 30, ship.turrDir, ship.energyCol);
    shell.dmg = cannon_damage * strength;
    shell.fatMulti = strength;
    // The size is also the shell's range. At level 1 it shrinks from 2.2 to 0.6 by 0.1 a step,
    // about 16 steps of 30. At level 3 it goes from 3.6 to 1.3, about 23 steps.
    shell.image_xscale = shell.image_yscale = 1 + strength;
}

// ---- Shield

void raise_shield(objShip& ship) {
    objTurrShield* wall = as<objTurrShield>(get(ship.myTurrEf));
    if (!wall) {
        wall = &instance_create<objTurrShield>(ship.shoot2.x, ship.shoot2.y);
        ship.myTurrEf = wall;
        wall->image_angle = ship.turrDir;
        wall->image_blend = ship.energyCol;
        wall->owner = ship;
        wall->shooter = ship;
        wall->team = ship.team;
        wall->player = ship.player;
        return;
    }
    wall->x = ship.shoot2.x;
    wall->y = ship.shoot2.y;
    wall->image_xscale = 1 + 0.1 * ship.turrUseLv;
    wall->image_yscale = 1 + 0.05 * ship.turrUseLv;
    // The wall turns after the turret with a lag, which is why throw_shield() sends the wave along
    // the wall's angle and not the turret's.
    wall->image_angle += angle_difference(ship.turrDir, wall->image_angle) * eased(0.3, ship.gs);
}

void throw_shield(objShip& ship) {
    const Instance* wall = get(ship.myTurrEf);
    // Without a wall there is nothing to throw, but work_turret() still clears the charge and
    // starts the rest.
    if (!wall) return;
    const int level = ship.turrUseLv;
    auto& wave =
        send<objTurrShieldBullet>(ship, ship, ship.shoot2, 30 + level, wall->image_angle, ship.energyCol);
    wave.image_xscale = wall->image_xscale + 0.1 * level;
    wave.image_yscale = wall->image_yscale;
    // Adds the level to the basic 2, so 5 at level 3, which is the damage that tur_shield states
    // for a full charge.
    wave.dmg += level;
    wave.start = 1 + level;
}

}  // namespace

const ShipTurret tur_cannon{.chargeSound = snd::cannon_charge,
                            .hold = charge_cannon,
                            .let_go = fire_cannon,
                            .cool = 50,
                            .damage = cannon_damage * cannon_strength(objShip::turrLv)};
const ShipTurret tur_shield{.chargeSound = SoundId(),
                            .hold = raise_shield,
                            .let_go = throw_shield,
                            .cool = 100,
                            .damage = wave_damage + objShip::turrLv};

// ---- The cannon's shell

void objECannon::create() {
    objBulletPar::create();
    explosion = true;
}

void objECannon::set_up() {
    // The size carries the charge, so it is kept across the base call and put back, whatever that
    // call does to the scale. step() does the same.
    const double size = image_yscale;
    objBulletPar::set_up();
    image_yscale = size;
    light_flash({xstart, ystart}, image_blend, {.size = 0.2, .growth = 0.1, .start = 1, .disSpd = 0.2});
}

void objECannon::step() {
    const double size = image_yscale;
    objBulletPar::step();
    // The base step may have ended the shell already, and a second burst would explode twice.
    if (!instance_alive(*this)) return;
    if (le(size, 0.5 * fatMulti)) return burst();
    image_xscale = image_yscale = size - 0.1 * gs;
    lights().light.push_back(
        {spr::light_soft, 0, x, y, image_xscale * 0.8, image_yscale * 0.8, 0, image_blend, 0.3});
}

void objECannon::hit(objAllPar& other) {
    if (meets(other) && other.typeObj != TypeObj::bush) impact();
}

void objECannon::impact() {
    if (!instance_alive(*this)) return;  // it met two things at once
    objBulletPar::impact();
    burst();
}

void objECannon::burst() {
    sfx_play(x, y, snd::explosion_energy, 1, 0.8 + random(0.4), {250, 2500});
    // Grows with the charge, from 1.12 at level 1 to 1.96 at level 3.
    explode(*this, 0.4 + 0.6 * fatMulti);
    const double f = fatMulti;
    for (const LightFlash& flash :
         {LightFlash{.size = 0.1 * f, .growth = 0.3, .alpha = 0.5, .start = 2},
          LightFlash{.size = 0.5 + 0.5 * f, .growth = -0.001, .alpha = 0.7, .start = 5, .disSpd = 0.005},
          LightFlash{.size = 0.5 + 0.3 * f, .growth = 0.001, .start = 10, .disSpd = 0.2}})
        light_flash(position(), image_blend, flash).sprite_index = spr::fx_flash;

    ef_fade(position(), spr::fx_ring, image_blend,
            {.alpha = 0.95, .size = 0.05 * f, .growth = 0.2 * f, .start = 4});
    burn_ground(position(), f);
    instance_destroy(*this);
}

// ---- The shield

void objTurrShield::create() {
    gs_init(*this);
    hp = 20;
    image_alpha = 0;
    image_speed = 0;
    zheight = 1;
}

// The wall has two phases. First it settles at an alpha of 0.4 until its time is up or it breaks,
// then dest lets it swell and fade. A wall that runs out of time just fades and sends no wave.
void objTurrShield::step() {
    gs_step(*this);
    if (dest) {
        image_xscale += 0.05 * gs;
        image_yscale += 0.05 * gs;
        if (le(image_alpha, 0)) {
            // Reached only when the wall ends by itself, and then the turret rests for 150 steps.
            // A wall let go in time is removed by drop_charge() and costs the turret's usual 100.
            if (objShip* ship = get(owner)) ship->turrCool = 150;
            return instance_destroy(*this);
        }
        image_alpha -= 0.3 * gs;
    } else {
        image_alpha += (0.4 - image_alpha) * eased(0.2, gs);
    }
    if (!start.holds(gs)) dest = true;
    lights().light.push_back({spr::force_shield_light, 0, x, y, image_xscale, image_yscale, image_angle,
                              image_blend, std::max(0.0, 2 * image_alpha)});
}

void objTurrShield::catch_bullet(objBulletPar& shot) {
    // A shot thrown back takes on the wall's player, so with a slot of 0 or more it fails this
    // check and isn't caught again.
    if (shot.player < 0 && height_check(*this, shot)) throw_back(shot);
}

void objTurrShield::catch_solid(objSolidBulletPar& shot) {
    if (shot.player < 0 && shot.team != team) throw_back(shot);
}

// To its shooter, more or less. It is the ship's shot from now on.
void objTurrShield::throw_back(GameObject& shot) {
    hp -= shot.dmg;
    // Lifts the time left to at least 50 steps: 10 become 50, while 120 stay 120.
    start = std::max(start.steps(), 50.0);
    shot.impact();
    if (le(hp, 0)) burst();
    // Set after burst(), so the blow that breaks the wall flares as well. From 1.5 it then fades
    // over about five steps.
    image_alpha = 1.5;
    const GameObject* who = get(shot.shooter);
    // Without a living shooter there is nowhere to send the shot, so it ends here.
    if (!who) return shot.death(*this);
    const double back = point_direction(shot.position(), who->position()) + random_range(-45, 45);
    // Keeps the shot's speed and changes just its direction, up to 45 degrees off the way to the
    // shooter.
    const Vec2 way = polar(point_distance(0, 0, shot.hs, shot.vs), back);
    shot.hs = way.x;
    shot.vs = way.y;
    shot.image_angle = back;
    shot.player = player;
    shot.team = team;
    shot.shooter = shooter;
    shot.vis = false;
    if (objBulletPar* bullet = as<objBulletPar>(&shot)) bullet->start = 2;
}

void objTurrShield::burst() {
    ef_fade(position(), sprite_index, c_red,
            {.alpha = 0.6,
             .angle = image_angle,
             .size = {image_xscale, image_yscale},
             .growth = 0.15,
             .start = 3});

    const GameObject* ship = get(shooter);
    // If the ship is gone, the wall itself stands in as the shooter.
    auto& wave =
        send<objTurrShieldBullet>(*this, ship ? *ship : *this, position(), 33, image_angle, image_blend);
    wave.image_xscale = image_xscale;
    wave.image_yscale = image_yscale;
    wave.start = 2;
    dest = true;
}

// A copy fades where it stood.
void objTurrShield::destroy() {
    ef_fade<objFadeEfGround>(position(), sprite_index, image_blend,
                             {.angle = image_angle, .size = {image_xscale, image_yscale}});
}

// ---- Thrown shields

void objTurrShieldBullet::create() {
    gs_init(*this);
    dmg = wave_damage;
    image_alpha = 0.8;
    image_speed = 0;
    zheight = 1;
    sfx_play(x, y, snd::shield_throw, 1, 0.8 + random(0.4));
}

void objTurrShieldBullet::step() {
    gs_step(*this);
    x += hs * gs;
    y += vs * gs;
    if (world_grid().look_at(x, y).block) impact();
    start.count(gs);
    // After its countdown the wave fades from 0.8 by 0.2 a step, so it flies on for about four
    // more steps.
    if (!start.running()) {
        if (le(image_alpha, 0)) return instance_destroy(*this);
        image_alpha -= 0.2 * gs;
    }
    // Limits hits to one per full step of game time. At a gs of 1 the timer runs out at once and
    // each step may hit. At 0.5 it needs two steps, so slow motion doesn't multiply the damage.
    if (!atkTmr.running()) atkTmr = 1;
    atkTmr.count(gs);
}

void objTurrShieldBullet::hit(objAllPar& other) {
    const bool spared = other.typeObj == TypeObj::bush || other.typeObj == TypeObj::wall;
    if (atkTmr.running() || spared || !other.typeBCollision || get(shooter) == &other ||
        !height_check(*this, other))
        return;
    strike(*this, other);
    // Only the direction on each axis counts, not the wave's speed. Scaled by gs, and added to
    // hsadd and vsadd, which fade by themselves on a ship.
    other.hsadd += 2 * gs * sign(hs);
    other.vsadd += 2 * gs * sign(vs);

    ef_fade(position(), sprite_index, image_blend,
            {.alpha = 0.6,
             .angle = image_angle,
             .size = {image_xscale, image_yscale},
             .growth = -0.1,
             .speed = {0.2 * hs, 0.2 * vs},
             .start = 5});
}

// Doesn't end the wave, so step() can call it again and again while the wave passes through
// blocked ground.
void objTurrShieldBullet::impact() { alarm_syndicate(*this); }

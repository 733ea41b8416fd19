#include "vehicles/guns.h"

#include "combat/explosion.h"
#include "effects/blast_look.h"
#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "sounds/combat.h"
#include "sprites/effects.h"
#include "vehicles/kinds.h"
#include "vehicles/vehicle.h"
#include "world/sfx.h"

namespace {

struct Gun {
    double recoil, cool;
    int smoke;
    double flash_size;
    int flash;  // steps
    double smoke_spread, speed, spread, dmg;
    Color colour;
};
constexpr Gun machine_gun{1, 15, 1, 1.2, 3, 2, 30, 11, 2, c_orange};
constexpr Gun cannon{4, 100, 8, 2.7, 9, 4, 15, 0, 15, c_yellow};

template <class Shot>
bool fire(const Gun& gun, objVehiclePar& vehicle, Vec2 muzzle, double dir) {
    if (vehicle.shootCool.running()) return false;
    vehicle.shootCool = gun.cool;
    vehicle.gunFlash = gun.flash;
    vehicle.gunSize = gun.flash_size;
    const Vec2 recoil = polar(gun.recoil, dir + 180);
    vehicle.hsadd += recoil.x;
    vehicle.vsadd += recoil.y;
    ParticleSystems& air = particle_systems();
    const auto aside = [&gun] { return random_range(-gun.smoke_spread, gun.smoke_spread); };
    for (int i = 0; i < gun.smoke; ++i)
        part_particles_create(air.psMid, muzzle.x + aside(), muzzle.y + aside(), air.types.ptSmoke, 1);

    auto& shot = instance_create<Shot>(muzzle.x, muzzle.y);
    shot.image_angle = dir + random_range(-gun.spread, gun.spread);
    const Vec2 way = polar(gun.speed, shot.image_angle);
    shot.hs = way.x;
    shot.vs = way.y;
    shot.image_blend = gun.colour;
    shot.dmg = gun.dmg;
    shot.team = vehicle.team;
    shot.shooter = vehicle;
    shot.player = vehicle.player;
    return true;
}

void puff(Vec2 from, Vec2 way, Color colour, double alpha) {
    ef_fade(from, spr::fx_dust, colour,
            {.alpha = alpha,
             .angle = random(360),
             .size = 0.3 + random(0.25),
             .growth = 0.02,
             .speed = way,
             .speedM = 0.88,
             .start = 14,
             .disSpd = 0.02});
}

// Smoke shoots out ahead and to both sides, and the blow lifts the dust all round a tank.
void blow_smoke(const objVehiclePar& vehicle, Vec2 muzzle, double dir) {
    constexpr Color smoke = make_colour_rgb(120, 112, 104), earth = make_colour_rgb(196, 180, 150);
    for (const double turn : {0, 8, -8, 70, -70, 90, -90, 110, -110})
        puff(muzzle + polar(12, dir + turn), polar(3 + random(6), dir + turn),
             merge_colour(smoke, c_white, random(0.6)), 0.85);
    if (vehicle.kind->vehType != VehType::tank) return;
    constexpr double puffs = 14;
    for (double n = 0; n < puffs; ++n) {
        const double out = 360 * n / puffs + random_range(-12, 12);
        puff(vehicle.position() + polar(58, out), polar(2 + random(3), out), earth, 0.5);
    }
}

}  // namespace

void milicar_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir) {
    fire<objBullet>(machine_gun, vehicle, muzzle, dir);
}

void tank_shoot(objVehiclePar& vehicle, Vec2 muzzle, double dir) {
    if (!fire<objTankCannon>(cannon, vehicle, muzzle, dir)) return;
    sfx_play(vehicle.x, vehicle.y, snd::shot_tank, 1, 0.9 + random(0.2));
    shake_view(muzzle, 3);
    blow_smoke(vehicle, muzzle, dir);
}

// ---- The shell

void objTankCannon::create() {
    objBulletPar::create();
    explosion = true;
}

void objTankCannon::set_up() {
    const double size = image_yscale;
    objBulletPar::set_up();
    image_yscale = size;
    light_flash({xstart, ystart}, image_blend, {.size = 0.2, .growth = 0.1, .start = 1, .disSpd = 0.2});
}

void objTankCannon::step() {
    const double size = image_yscale;
    objBulletPar::step();
    if (!instance_alive(*this)) return;
    if (le(size, 0.1)) return burst();
    image_xscale = image_yscale = size - 0.02 * gs;
}

void objTankCannon::hit(objAllPar& other) {
    if (meets(other) && other.typePar != TypePar::bush) impact();
}

void objTankCannon::impact() {
    objBulletPar::impact();
    burst();
}

void objTankCannon::burst() {
    if (!instance_alive(*this)) return;  // it met two things at once
    sfx_play(x, y, snd::explosion_heavy, 1, 0.9 + random(0.3), {500, 2500});
    explode(*this, 0.8);
    ef_scrap(position(), 5);
    ef_explode(position(), shell_blast);
    burn_ground(position());
    instance_destroy(*this);
}

#include "vehicles/energy.h"

#include <algorithm>

#include "combat/bullets.h"
#include "engine/input.h"
#include "players/controls.h"
#include "players/hud.h"
#include "sounds/ship.h"
#include "vehicles/crew.h"
#include "world/sfx.h"

void EnergyGauge::use_energy(double amount, double pause) {
    energy += amount;
    energyChargeCool = pause;
    if (lt(energy, maxEnergy)) return;
    energy = 0;
    overCharge = overChargeMax;
}

void EnergyGauge::recover_energy(double gs) {
    if (!energyChargeCool.holds(gs)) energy = std::max(0.0, energy - energyChargeAm * gs);
    overCharge.count(gs);
    repCool.count(gs);
    repFlash.count(gs);
}

// Panels are painted anew only when something has changed.
void EnergyGauge::show_energy(PlayerHud& panel) const {
    panel.hudEnergyP = energy / maxEnergy;
    panel.hudEnergyC = energyCol;
    panel.hudOverChargeP = overCharge.steps() / overChargeMax;
    panel.hudRep.cooldown = repCool.steps();
}

// The barrels sit so far apart that bolts side by side would pass a person on both sides. They meet at the
// first thing ahead, or else where the mouse is.
void EnergyGauge::aim_rep(const GameObject& shooter, double direction) {
    repDir = wrap_angle(direction);
    constexpr double range = 800, without_mouse = 400, closest = 60;
    double way = range;
    const Vec2 from = shooter.position(), end = from + polar(range, repDir);
    for (const objAllPar& one : shooter.collision_line_list<objAllPar>(from.x, from.y, end.x, end.y))
        if (one.typeBCollision && height_check(shooter, one) && !one_target(one, shooter))
            way = std::min(way, point_distance(from, one.position()));
    if (way == range)
        way = has_mouse(shooter.player) ? point_distance(from, {mouse_x(), mouse_y()}) : without_mouse;
    repGoal = from + polar(std::max(way, closest), repDir);
}

// Who has hardly spent anything fires twice as fast, and thicker bullets.
void rep_ebullet(GameObject& shooter, EnergyGauge& gauge) {
    if (gauge.overCharge.running() || gauge.repCool.running()) return;
    const bool fresh = lt(gauge.energy, gauge.maxEnergy * 0.05);
    gauge.repCool = fresh ? 4 : 8;
    gauge.repFlash = 3;
    sfx_play(shooter.x, shooter.y, snd::ship_shot, 0.5, 0.9 + random(0.2), {500, 1500});

    const Acting& guns = shooter.acting();
    for (const Vec2 muzzle : {guns.shoot1, guns.shoot1b}) {
        const double dir = point_direction(muzzle, gauge.repGoal);
        const Vec2 way = polar(30, dir);
        auto& bullet = instance_create<objEBullet>(muzzle.x + shooter.hs, muzzle.y + shooter.vs);
        bullet.hs = way.x;
        bullet.vs = way.y;
        bullet.image_angle = dir;
        bullet.image_blend = gauge.energyCol;
        bullet.dmg = 2;
        bullet.team = shooter.team;
        bullet.player = shooter.player;
        bullet.shooter = shooter;
        if (fresh) bullet.image_yscale = 2;
    }
    gauge.use_energy(2, 15);
}

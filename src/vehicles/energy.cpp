#include "vehicles/energy.h"

#include <algorithm>

#include "combat/bullets.h"
#include "sounds/ship.h"
#include "world/sfx.h"

void EnergyGauge::use_energy(double amount, double pause) {
    energy += amount;
    energyChargeCool = pause;
    if (lt(energy, maxEnergy)) return;
    energy = 0;
    overCharge = overChargeMax;
}

void EnergyGauge::recover_energy(double gs) {
    if (gt(energyChargeCool, 0))
        energyChargeCool -= gs;
    else
        energy = std::max(0.0, energy - energyChargeAm * gs);
    if (gt(overCharge, 0)) overCharge -= gs;
    if (gt(repCool, 0)) repCool -= gs;
}

// Panels are painted anew only when something has changed.
void EnergyGauge::show_energy(PlayerHud& panel) const {
    panel.hudEnergyP = energy / maxEnergy;
    panel.hudEnergyC = energyCol;
    panel.hudOverChargeP = std::max(0.0, overCharge / overChargeMax);
    panel.hudRep.cooldown = repCool;
}

// Who has hardly spent anything fires twice as fast, and thicker bullets.
void rep_ebullet(GameObject& shooter, EnergyGauge& gauge) {
    if (gt(gauge.overCharge, 0) || gt(gauge.repCool, 0)) return;
    const bool fresh = lt(gauge.energy, gauge.maxEnergy * 0.05);
    gauge.repCool = fresh ? 4 : 8;
    sfx_play(shooter.x, shooter.y, snd::ship_shot, 0.5, 0.9 + random(0.2), {500, 1500});

    const Acting& guns = shooter.acting();
    const Vec2 way = polar(30, gauge.repDir);
    for (const Vec2 muzzle : {guns.shoot1, guns.shoot1b}) {
        auto& bullet = instance_create<objEBullet>(muzzle.x + shooter.hs, muzzle.y + shooter.vs);
        bullet.hs = way.x;
        bullet.vs = way.y;
        bullet.image_angle = gauge.repDir;
        bullet.image_blend = gauge.energyCol;
        bullet.dmg = 2;
        bullet.team = shooter.team;
        bullet.player = shooter.player;
        bullet.shooter = shooter;
        if (fresh) bullet.image_yscale = 2;
    }
    gauge.use_energy(2, 15);
}

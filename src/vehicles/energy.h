// What mechs and the ship run on. The gauge counts what was spent: it drains after a pause, and whoever lets
// it fill up stands without boost and guns for a while.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"

struct EnergyGauge {
    double energy = 0, maxEnergy = 100;
    double energyChargeAm = 4;   // drains so much a step,
    Countdown energyChargeCool;  // after this pause
    Countdown overCharge;        // steps for which nothing works
    double overChargeMax = 50;
    Color energyCol = c_fuchsia;
    Countdown repCool;   // of the energy gun
    Countdown repFlash;  // steps for which its muzzles flash
    double repDir = 0;
    Vec2 repGoal;  // where the bolts of its two barrels meet

    void use_energy(double amount, double pause);
    void recover_energy(double gs);  // once a step, before anything is spent
    void show_energy(PlayerHud& panel) const;
    void aim_rep(const GameObject& shooter, double direction);  // once a step
};

// The energy gun: two bullets side by side, from the muzzles of the first gun of `shooter`, whose gauge this
// is. Call it for as long as the trigger is held.
void rep_ebullet(GameObject& shooter, EnergyGauge& gauge);

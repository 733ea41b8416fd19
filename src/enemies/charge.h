// It turns to its prey, gathers strength behind a shield that stops what comes from the front, and rams
// straight on. Afterwards it reels, without a shield.
#pragma once

#include "enemies/visitors.h"

class objVisCharge final : public objVisPar {
public:
    void create() override;
    void step() override;
    void touch(objAllPar& other) override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void draw_body() const override;

private:
    void reel();
    void gather();
    void rush();
    void stop_rush(double rest);
    void flinch(GameObject& by) override;
    void shield_takes(GameObject& by);

    static constexpr double chargeDef = 200, chargeSpd = 10, chargeCoolDef = 100, chargHpDef = 20;
    double charge = 0;          // grows to chargeDef, then it rushes off
    bool chargeAttack = false;  // it does
    static constexpr double chargeAttackDef = 50;
    Countdown chargeAttackTime;  // steps left of that
    Countdown chargeCool;        // steps for which it reels
    double chargeHp = chargHpDef;
    Countdown chargeHitCool;  // steps until it can hurt again
    Countdown chargeEfTmr;    // until the next mark of its trail
    double chargeSz = 0;      // of the shield, as it is drawn
    double size = 2;
    Loop whirl = Loop::of_pack();
};

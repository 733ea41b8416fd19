// It rests, whirls up and shoots past its prey in a straight line. Behind it stretches a vine, which stays
// and bites whoever touches it.
#pragma once

#include "enemies/vine.h"
#include "world/sfx.h"

class objVisLine;

class objVisLineVine final : public Vine {
public:
    void create() override;
    void on_alarm(int) override { image_alpha = 1; }

    Ref<objVisLine> owner;  // pulls its far end

private:
    void follow() override;
    void vanish() override;
    void leave_trace() const;

    Countdown time = 500;  // steps that it lies loose before it withers
};

class objVisLine final : public objVisPar {
public:
    void create() override;
    void step() override;
    void touch(objAllPar& other) override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void draw_body() const override;

private:
    void flinch(GameObject& by) override;
    void wind_up(const GameObject& hunted);
    void launch(const GameObject& hunted);
    void dash();
    void let_go();  // of the vine

    static constexpr double chargeSpd = 10, chargeSpinDef = 50, chargeTmrDef = 50;
    bool charge = false;                    // it dashes
    Countdown chargeTmr = chargeTmrDef;     // steps of rest, and of a dash at most
    Countdown chargeSpin;                   // steps for which it whirls up
    Vec2 chargeTo;                          // where the dash ends
    double chargeAimDis = choose(45, -45);  // past the prey, on this side
    int superCharge = 5;                    // dashes until it comes straight, and then backs away
    Ref<objVisLineVine> lineVine;
    Countdown atkTmr;
    double spikeAng = random(360);
    Loop whirl = Loop::of_pack();
};

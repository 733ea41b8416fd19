// The energy shell of the syndicate's guns. It bursts at the first thing that it meets, or when it has flown
// long enough.
#pragma once

#include "combat/bullets.h"
#include "world/countdown.h"

class objSyndiCannon final : public objBulletPar {
public:
    void step() override;
    void hit(objAllPar& other) override;
    void impact() override;
    static bool is_stopped_by(const objAllPar& thing);

protected:
    void set_up() override;

private:
    void burst();

    Countdown time = 50;  // steps that it has left
};

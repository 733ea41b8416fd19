// What the giant worm spits: a blob that flies in an arc, and the puddle that it leaves. The puddle burns
// whoever stands in it.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"

class objVisSlimeBomb final : public objAllPar {
public:
    void create() override;
    void step() override;

    Vec2 goal;

private:
    void land();

    double zs = 10, zscale = 1;  // it climbs, and looks larger the higher it is
};

class objVisSlimeBombFloor final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;

private:
    double start = 200;  // steps at full strength
    Countdown tick = 1;  // until it hurts again: everybody in it, for one step
};

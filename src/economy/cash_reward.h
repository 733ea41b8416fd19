// Rewards spring out of the ground as cash, and fly to who has earned them.
#pragma once

#include "combat/supply_box.h"
#include "world/countdown.h"

// At the feet of every living player: each gets all of it, however many they are. The level of what was done,
// from 0, multiplies it. Gives what each of them gets.
int cash_reward(int amount, double level);

class objSprayCash final : public GameObject {
public:
    void create() override;
    void step() override;

    int am = 5;  // so many bundles are still to come. `hs` and `vs`: how far it moves after each

private:
    int given = 0;
    Countdown tmr;  // steps until the next one
};

// A bundle that pops up and flies to its `player`, wherever he has gone.
class objEjectCash final : public Ejected {
public:
    void step() override;

    double pitch = 1;  // of its sound

private:
    SpriteId picture() const override;
    void land() override;
};

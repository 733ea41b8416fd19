// An egg from the sea: it swims towards the players, leaps ashore near them, and one creature of the swarm
// comes out.
#pragma once

#include "enemies/visitors.h"

class objEggSwim final : public Instance {
public:
    void create() override;
    void on_alarm(int) override { dest = true; }
    void step() override;
    void draw_egg(Vec2 at) const;
    bool leaps() const { return eject; }

    double hs = 0, vs = 0;
    double z = 0;  // above the ground

private:
    void swim(double gs);
    void leap(Vec2 ashore);
    void fly(double gs);

    bool ejectReady = false;  // it was over open sea, and looks for a shore
    bool eject = false;
    bool dest = false;  // it found none and fades
    double zs = 0;
    Vec2 goal;
    double ang = 0, spikeang = 0;
    double xadd = 0, yadd = 0;  // it sways as it swims
};

// Builds what players have ordered: a small machine that hops round the site and welds, and flies off when
// the building stands.
#pragma once

#include "environment/building.h"
#include "world/countdown.h"

class objConStartBuild final : public Instance {
public:
    void create() override;
    void step() override;

    Vec2 me;  // where it is seen
    Ref<objBuild> owner;
    double tmrDef = 20;  // steps from one arc to the next
    int arcs = 30;       // that are left
    double whole = 30;   // of so many

private:
    void weld(objBuild& site);
    void fly_off();
    void zap() const;

    bool done = false;
    Countdown tmr;
    double mydir = random(360);  // where it hovers, seen from the site
    Vec2 go;
    double fleeDir = 0;
};

void send_builder(objBuild& site, bool fast);  // calls finish_construction() when it is done

// An egg on land: it swells, hatches up to five creatures one after another, and stings whoever leans on it.
// When it is broken, runners come out.
#pragma once

#include "enemies/visitors.h"
#include "engine/maths.h"

class objVisPearl;
class objVisPearlVine;

class objEgg final : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void draw_egg() const;
    void rest(double steps) { spawnTmr = std::max(spawnTmr, steps); }  // before it hatches the next one

    TypeId spawnObj1 = any_visitor(), spawnObj2 = any_visitor();  // hatch in turn
    Ref<objVisPearl> owner;
    Ref<objVisPearlVine> vine;
    double cola = 0;

private:
    void hatch();
    void let_runners_out();

    static constexpr int maxSpawn = 5;
    static constexpr double spawnTmrDef = 200;
    int spawned = 0;
    bool second = choose(false, true);  // of the two kinds is next
    double spawnTmr = 20 + random(spawnTmrDef - 20);
    Countdown atkTmr, dripTmr;

    double xsw = 1, ysw = 1, xs = 1, ys = 1, ang = random(360);  // body: size, with the wobble, and angle
    double spikexs = 1, spikeang = random(360);                  // shell
    int wobbno = 8 + irandom(2);                                 // the waves that it wobbles with
    double breakInd = 0;
};

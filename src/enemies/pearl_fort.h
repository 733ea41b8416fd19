// What guards a pearl: eggs around it, a vine to each of them, and two rings of armour.
#pragma once

#include "enemies/egg.h"
#include "enemies/pearl.h"
#include "enemies/vine.h"

void raise_fort(objVisPearl& pearl);

// Tied to an egg. Cut it, and the pearl has lost that egg.
class objVisPearlVine final : public Vine {
public:
    void create() override;
    void on_alarm(int) override { reach(targetAt); }

    Vec2 targetAt;
    Ref<objVisPearl> owner;
    Ref<objEgg> egg;

private:
    void cut() override;
};

// A plate of the armour. It stands on the pearl's place, and covers the side that it faces.
class objVisPearlShield final : public objAllPar {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    Ref<objVisPearl> owner;
    bool mortal = false;  // turns, and can be broken
    bool dest = false;    // fades
    double cola = 0;
};

// A thorny strand from its place to somewhere else. It stings whoever is no visitor, and can be cut.
#pragma once

#include "enemies/visitors.h"

class Vine : public objAllPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    bool dest = false;  // withers
    double cola = 0;

protected:
    virtual void follow() {}  // in each step of its life
    virtual void cut() {}
    virtual void vanish() { instance_destroy(*this); }
    void reach(Vec2 end);

    double withers = 0.1;  // opacity that a step takes

private:
    Countdown atkTmr;  // until it stings again; counts only while somebody touches it
};

// It circles its prey at a distance and spits slow bolts, which can be dodged and shot down. Before each it
// glows: who hits it then makes it swallow the bolt.
#pragma once

#include "combat/bullets.h"
#include "enemies/visitors.h"

class objVisTri final : public objVisPar {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void contact(GameObject& by) override;
    void draw_body() const override;

private:
    void circle(const GameObject& hunted);
    void spit(const GameObject& hunted);
    void flinch(GameObject& by) override;

    const double disKeep = 256 + random(100);  // radius of its ring
    double angRot = 0;                         // where it is on the ring, seen from the prey
    bool onRing = false;                       // that is chosen
    double angRotDir = choose(1, -1);
    Countdown angRotDirTmr = 50;
    static constexpr double shootTmrDef = 80, glows = 35;  // the last steps before a shot
    Countdown shootTmr = random(shootTmrDef);
};

class objVisTriBullet final : public objSolidBulletPar {
public:
    void create() override;
    void on_alarm(int) override;
    void step() override;
    void hit(objAllPar& other);
    void hit_mark() override;
    void impact() override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    double start = 150;  // steps that it flies before it fades
};

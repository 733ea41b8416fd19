// Boulders. Small ones crack and break into stones, big ones into small ones.
#pragma once

#include "world/entity.h"

class objRock final : public objAllPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    void crack();  // shows its broken look, once
};

class objRockBig final : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;  // it falls apart
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    double belAng = random(360);  // turn of its lower half

private:
    bool dest = false;
};

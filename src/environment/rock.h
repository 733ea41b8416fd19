// Boulders. Small ones crack and break into stones, big ones into small ones.
#pragma once

#include "world/entity.h"

class objRock final : public objAllPar {
public:
    void create() override;

private:
    bool indadded = false;
};

class objRockBig final : public objAllPar {
public:
    void create() override;

    double belAng = random(360);  // turn of its lower half

private:
    bool dest = false;
};

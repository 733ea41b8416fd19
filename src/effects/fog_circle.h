// Fog that glows over a place, breathes and turns.
#pragma once

#include "engine/instance.h"
#include "engine/maths.h"

class objEfFogCirc final : public Instance {
public:
    void create() override { image_speed = 0; }
    void step() override;

    double start = 0;                     // steps before it fades
    double xscaleDef = 1, yscaleDef = 1;  // its size, about which it breathes

private:
    double spin = choose(0.1, -0.1);
};

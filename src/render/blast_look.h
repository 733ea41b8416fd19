// What players see of an explosion. What it does is objExplosion's (combat/explosion.h).
#pragma once

#include "engine/instance.h"

// A fire ball, smoke, two flashes of light and a burn on the ground.
void ef_explode(Vec2 at);
void burn_ground(Vec2 at, double size = 1);

// The shock wave: a disc that grows to the reach of the blast and is gone.
class objEfExplosion final : public Instance {
public:
    void create() override;
    void step() override;

    double xsgoal = 1;
};

// A picture that hangs above people: raised, with its shadow on the ground.
#pragma once

#include "engine/instance.h"

class objPlxOver : public Instance {
public:
    void create() override { image_speed = 0; }
    void step() override;

    double layerDisM = 0.03;  // how high
    double shadow = 48;       // how far from it its shadow falls, in pixels
    double indspd = 1;        // frames in a step
};

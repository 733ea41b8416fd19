// A seamless picture over the whole view. It follows the camera a little and may drift: mist, dust.
#pragma once

#include "engine/instance.h"

class objFlyParTex final : public Instance {
public:
    void step() override;
    void draw() override;

    double plx = 0.05;                // the share of the camera's way that it goes along
    double xx = 0, yy = 0;            // how far it has drifted
    double xscroll = 0, yscroll = 0;  // in a step
};

// The picture of something that went under water: it shrinks, turns and fades into the depth. Whoever sinks
// gives it its looks.
#pragma once

#include <vector>

#include "engine/draw.h"
#include "engine/instance.h"
#include "engine/maths.h"

class objDrown final : public Instance {
public:
    void create() override { image_speed = 0; }
    void step() override;
    void draw_sinking() const;  // through the water: see pass_sea.cpp

    std::vector<DrawRecord> sprite;  // further parts below its own picture, placed and scaled from there
    double color = 0;                // how much of the water's colour it has taken

private:
    double spin = choose(1, -1) * (0.5 + random(0.5));
};

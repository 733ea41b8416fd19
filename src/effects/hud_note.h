// An icon above somebody whom the players should find: where the target is out of view, at the edge of the
// picture nearest to it.
#pragma once

#include "world/entity.h"

class objHudNote final : public Instance {
public:
    void create() override { image_alpha = 0; }
    void step() override;

    Ref<Instance> target;
    double start = 30;          // steps until it fades
    double startClock = 1;      // how fast they pass; 0: it stays until somebody sets `start` to 0
    double disSpd = 0.1;        // opacity lost in a step
    Color borderCol = c_white;  // of the rim
    double pulse = 0;           // added to its opacity
};

// Spare: a thick line between two places, in front of everything.
class objLine final : public Instance {
public:
    void create() override;
    void on_alarm(int) override;
    void draw() override;

    double x1 = 0, y1 = 0, x2 = 0, y2 = 0;
};

// Closes a cell towards the water, or a cage. Nothing breaks it.
#pragma once

#include "world/layered.h"

class objWall final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;

    double ef = 0;                // how much the wind sways it, 0 or 1
    bool topIsSecondInd = false;  // frame 0, and frame 1 on top; else a slice for each frame
};

// Players sleep: the screen goes black under a clock, six hours pass at once, all are well, and traffic has
// moved on.
#pragma once

#include "engine/instance.h"

class objFadeTimeOfDay final : public Instance {
public:
    void step() override;
    void draw_gui() override;

    int sleeper = 0;  // the player

private:
    void pass_hours();

    double alpha = 0;  // how black it is
    bool shifted = false;
    int chill = 80;  // steps that it stays black
    double arrowdir = 90;
};

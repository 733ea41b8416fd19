// Marks that a developer drops into the world, to see a point or a line for a moment.
#pragma once

#include "render/fade_effects.h"

class objFadeEfDebug : public objFadeEf {
public:
    void step() override;
};

class objFadeEfDebugLine final : public objFadeEf {  // as wide as its image_xscale
public:
    void step() override;

    double sx = 0, sy = 0, tx = 0, ty = 0;
};

// They hold for `start` steps, then fade.
void ef_debug(double x, double y, Color colour, double start, double size);
void ef_debug_line(double x1, double y1, double x2, double y2, Color colour, double start, double width);

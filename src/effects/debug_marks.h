// Marks that a developer drops into the world, to see a point or a line for a moment.
#pragma once

#include "effects/fade_effects.h"
#include "engine/draw.h"

class objFadeEfDebug : public objFadeEf {
public:
    void step() override;
};

class objFadeEfDebugLine final : public objFadeEf {  // as wide as its image_xscale
public:
    void step() override;

    double sx = 0, sy = 0, tx = 0, ty = 0;
};

// Spare: shows how a sprite looks with its outline, and the box around it.
class objBuildTest final : public Instance {
public:
    void create() override;
    void draw() override;
};

// Spare: they hold for `start` steps, then fade.
void ef_debug(double x, double y, Color colour, double start, double size);
objFadeEf& ef_debug_spr(const DrawRecord& picture, double start);
void ef_debug_line(double x1, double y1, double x2, double y2, Color colour, double start, double width);

#include "render/debug_marks.h"

#include "sprites/render.h"
#include "world/game_speed.h"

void objFadeEfDebug::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(x, y, gs);
}

void objFadeEfDebugLine::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(sx, sy, gs);
    stay_with_camera();
}

void ef_debug(double x, double y, Color colour, double start, double size) {
    auto& mark = instance_create<objFadeEfDebug>(x, y);
    mark.sprite_index = spr::decal_scorch;
    mark.image_blend = colour;
    mark.image_alpha = 0.8;
    mark.start = start;
    mark.image_xscale = mark.image_yscale = size;
}

void ef_debug_line(double x1, double y1, double x2, double y2, Color colour, double start, double width) {
    auto& line = instance_create<objFadeEfDebugLine>(x1, y1);
    line.image_blend = colour;
    line.image_alpha = 0.8;
    line.start = start;
    line.sx = x1;
    line.sy = y1;
    line.tx = x2;
    line.ty = y2;
    line.image_xscale = width;
}

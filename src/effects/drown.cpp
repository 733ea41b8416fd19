#include "effects/drown.h"

#include <algorithm>
#include <ranges>

#include "world/game_speed.h"

void objDrown::step() {
    const double gs = game_speed().gs;
    image_xscale -= 0.002 * gs;
    image_yscale -= 0.002 * gs;
    image_alpha -= 0.003 * gs;
    image_angle += spin * gs;
    color = std::min(color + 0.005 * gs, 1.0);
    if (le(image_alpha, 0)) instance_destroy(*this);
}

void objDrown::draw_sinking() const {
    for (DrawRecord part : std::views::reverse(sprite)) {
        part.x += x;
        part.y += y;
        part.xscale *= image_xscale;
        part.yscale *= image_yscale;
        part.angle += image_angle;
        draw_record(part);
    }
    draw_self(*this);
}

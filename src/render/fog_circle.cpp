#include "render/fog_circle.h"

#include "render/look.h"
#include "world/game_speed.h"

void objEfFogCirc::step() {
    const double gs = game_speed().gs;
    image_xscale = xscaleDef + look().sinn[5] * 0.05;
    image_yscale = yscaleDef - look().sinn[6] * 0.05;
    image_angle += spin * gs;
    if (gt(start, 0))
        start -= gs;
    else if (gt(image_alpha, 0))
        image_alpha -= 0.005 * gs;
    else
        instance_destroy(*this);
}

#include "effects/fog_circle.h"

#include "effects/look.h"
#include "effects/tweens.h"
#include "world/game_speed.h"

void objEfFogCirc::step() {
    const double gs = game_speed().gs;
    image_xscale = xscaleDef + look().sinn[5] * 0.05;
    image_yscale = yscaleDef - look().sinn[6] * 0.05;
    image_angle += spin * gs;
    if (!hold_and_fade(*this, start, 0.005, gs)) instance_destroy(*this);
}

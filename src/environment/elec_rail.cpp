#include "environment/elec_rail.h"

#include "sprites/economy.h"
#include "world/game_speed.h"

void objElecRail::end(double fading) {
    disSpd = fading;
    sprite_index = spr::rail_arc_spent;
}

void objElecRail::step() {
    const double gs = game_speed().gs;
    image_index += indSpd * gs;
    image_alpha -= disSpd * gs;
    if (le(image_alpha, 0)) instance_destroy(*this);
}

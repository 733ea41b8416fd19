/*
 * Moves a size or opacity of another instance towards a goal step by step, and lets the helper
 * destroy itself once it is there or that instance is gone; a separate function holds an instance
 * for a while and then fades it.
 */
#include "effects/tweens.h"

#include <cmath>

#include "world/game_speed.h"

namespace {

// False as long as it is on its way.
bool ease(double& value, double goal, double share) {
    value += (goal - value) * eased(share, game_speed().gs);
    if (std::fabs(goal - value) > 0.01) return false;
    value = goal;
    return true;
}

}  // namespace

bool hold_and_fade(Instance& self, double& start, double disSpd, double gs) {
    if (gt(start, 0))
        start -= gs;
    else if (gt(self.image_alpha, 0))
        self.image_alpha -= disSpd * gs;
    else
        return false;
    return true;
}

void objResizeObj::step() {
    Instance* one = get(obj);
    if (!one) return instance_destroy(*this);
    // Both run before the test: with the two calls joined by &&, the height would stand still
    // until the width was done.
    const bool wide = ease(one->image_xscale, xscaleG, share), high = ease(one->image_yscale, yscaleG, share);
    if (wide && high) instance_destroy(*this);
}

void objAlphaObj::step() {
    Instance* one = get(obj);
    if (!one || ease(one->image_alpha, alphaG, share)) instance_destroy(*this);
}

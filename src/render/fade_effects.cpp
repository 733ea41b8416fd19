#include "render/fade_effects.h"

#include "engine/draw.h"
#include "engine/maths.h"
#include "render/camera.h"
#include "render/world_view.h"
#include "sprites.h"
#include "world/game_speed.h"

void objFadeEf::step() {
    const double gs = game_speed().gs;
    bool over = !world_view().rect().grown(64).contains(position());
    if (!fadesIn) {
        over |= !hold_and_fade(gs);
    } else if (lt(image_alpha, alphaG)) {
        image_alpha += disSpd * gs;
    } else {
        fadesIn = false;
    }
    drift(x, y, gs);
    ind += indspd * gs;
    image_index = ind;
    over |= indEndDest && ge(ind, sprite_get_number(sprite_index));
    if (over) instance_destroy(*this);
}

bool objFadeEf::hold_and_fade(double gs) {
    if (gt(start, 0)) {
        start -= gs;
    } else if (gt(image_alpha, 0)) {
        image_alpha -= disSpd * gs;
    } else {
        return false;
    }
    return true;
}

void objFadeEf::drift(double& at_x, double& at_y, double gs) {
    at_x += hs * gs;
    at_y += vs * gs;
    hs += (hs * hsm - hs) * gs;
    vs += (vs * vsm - vs) * gs;
    spin += (spin * spinM - spin) * gs;
    image_angle += spin * gs;
    image_xscale += xsadd * gs;
    image_yscale += ysadd * gs;
}

void objFadeEf::stay_with_camera() {
    const objCamera* eye = camera();
    if (!eye) return;
    x = eye->x;
    y = eye->y;
}

void dress_splash(objFadeEf& splash, double size, Color colour, double alpha, double indspd) {
    splash.sprite_index = spr::fx_water_splash;
    splash.indEndDest = true;
    splash.start = 999;
    splash.disSpd = 0;
    splash.indspd = indspd;
    splash.image_angle = random(360);
    splash.image_xscale = splash.image_yscale = size;
    splash.image_blend = colour;
    splash.image_alpha = alpha;
}

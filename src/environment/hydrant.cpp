#include "environment/hydrant.h"

#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "sounds/environment.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/sfx.h"

void objHydrant::create() {
    Breakable::create();
    typeJumpOver = true;
    hp = 5;
    layerDisM = 0.1;
    image_xscale = image_yscale = 0.8;
    image_blend = make_colour_rgb(255, 80, 40);
    set_alarm(0, 1);  // one from a saved level may stand open
}

void objHydrant::on_alarm(int) {
    if (!open()) return;
    ef_wsplash(random_near(position(), 3), 0.7 + look().sinn[5] * 0.4, c_white, generation().waterCol, 0.5);
    sfx_play(x, y, snd::water_gush, 0.2, 1.7 + random(1), {200, 800});
    set_alarm(0, (12 + irandom(1)) / std::max(game_speed().gs, 0.1));
}

void objHydrant::spout() {
    sfx_play(x, y, snd::water_gush, 0.8, 1.5 + random(0.2), {200, 1500});
    ef_wsplash(position(), 1, c_white, generation().waterCol, 0.5);
    ef_wsplash(position(), 0.6, c_white, generation().waterCol, 0.7);
}

void objHydrant::knock_open() {
    if (open()) return;
    spout();
    image_index = 1;
    set_alarm(0, 1);
}

void objHydrant::contact(GameObject& by) {
    constexpr double smash = 5;
    const double speed = ram_speed(by);
    if (gt(speed, smash)) {
        spout();
        hp = 0;
        death(by);
    }
    if (gt(speed, smash / 2)) knock_open();
}

void objHydrant::hurt(GameObject& by) {
    knock_open();
    sfx_play(x, y, snd::metal_clank, 1, 1.5 + random(0.3));
    shake_obj(*this, 3, 0.2);
    Breakable::hurt(by);
}

void objHydrant::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    constexpr int remains = 2;
    burst(*this, remains);
    instance_destroy(*this);
}

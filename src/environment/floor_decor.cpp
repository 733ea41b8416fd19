#include "environment/floor_decor.h"

#include "engine/draw.h"
#include "world/sfx.h"

void objFloorDecor::create() {
    Breakable::create();
    typeJumpOver = true;
    layerDisM = 0.08;
    set_alarm(0, 1);
}

void objFloorDecor::on_alarm(int) {
    if (rndInd) image_index = random(sprite_get_number(sprite_index));
}

void objFloorDecor::contact(GameObject& by) {
    io = by;
    if (le(ram_speed(by), 5)) return;
    hp = 0;
    death(by);
}

void objFloorDecor::hurt(GameObject& by) {
    sfx_play(x, y, hitSnd, 1, 0.8 + random(0.4));
    Breakable::hurt(by);
}

void objFloorDecor::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    sfx_play(x, y, breakSnd, 1, 0.8 + random(0.4));
    smash(*this);
    instance_destroy(*this);
}

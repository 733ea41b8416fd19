#include "environment/floor_decor.h"

#include "engine/draw.h"
#include "environment/breaking.h"
#include "environment/sfx.h"

void objFloorDecor::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    typeJumpOver = true;
    windShake = 1;
    hp = 2;
    layerDisM = 0.08;
    image_speed = 0;
    set_alarm(0, 1);
}

void objFloorDecor::on_alarm(int) {
    if (rndInd) image_index = random(sprite_get_number(sprite_index));
}

void objFloorDecor::contact(GameObject& by) {
    io = by;
    if (!gt(ram_speed(by), 5)) return;
    hp = 0;
    death(by);
}

void objFloorDecor::hurt(GameObject& by) {
    if (gt(hp, 0)) hp -= by.dmg;
    sfx_play(x, y, hitSnd, 1, 0.8 + random(0.4), {250, 1500});
    death(by);
    by.death(*this);
}

void objFloorDecor::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || !instance_alive(*this)) return;
    sfx_play(x, y, breakSnd, 1, 0.8 + random(0.4), {250, 1500});
    burst(*this, 0);
    instance_destroy(*this);
}

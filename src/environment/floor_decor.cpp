#include "environment/floor_decor.h"

#include "engine/draw.h"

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

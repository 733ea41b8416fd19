#include "environment/crate.h"

void objCrate::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    typeJumpOver = true;
    windShake = 1;
    hp = 6;
    image_speed = 0;
    image_blend = make_colour_rgb(128, 128, 128);
    set_alarm(0, 1);
}

void objCrate::on_alarm(int) {
    if (typ == CrateKind::metal) {
        sprite_index = spr::crate_metal;
        hp = 16;
    } else {
        image_blend = make_colour_rgb(186, 140, 99);
        hp = 6;
    }
}

#include "environment/rock.h"

#include "engine/draw.h"

void objRock::create() {
    objAllPar::create();
    typeObj = TypeObj::rock;
    typeJumpOver = true;
    windShake = 1;
    hp = maxHp = 15;
    layerDisM = 0.15;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index) / 2.0);
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = merge_colour(make_colour_rgb(192, 192, 192), make_colour_rgb(255, 160, 64), random(0.3));
}

void objRockBig::create() {
    objAllPar::create();
    typeObj = TypeObj::rock;
    windShake = 1;
    hp = 50;
    zheight = 12;
    layerDisM = 0.2;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index));
    image_angle = random(360);
    image_xscale = image_yscale = 0.8 + random(0.2);
    image_blend = make_colour_rgb(192, 192, 192);
}

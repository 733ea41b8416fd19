#include "environment/plants.h"

#include "engine/draw.h"

void Bush::create() {
    objAllPar::create();
    typeObj = TypeObj::bush;
    typePar = TypePar::bush;
    typeCollision = false;
    windShake = 1;
    layerDisM = 0.13;
    image_speed = 0;
    image_index = random(sprite_get_number(sprite_index));
    lowInd = random(sprite_get_number(sprite_index));
    image_angle = random(360);
    image_xscale = image_yscale = 0.7 + random(0.3);
    image_blend = make_colour_rgb(0, 128, 0);
}

#include "environment/street_light.h"

void objStreetLight::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    windShake = 1;
    hp = 2;
    layerDisM = 0.07;
    image_speed = 0;
    set_alarm(0, 1);
}

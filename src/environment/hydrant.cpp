#include "environment/hydrant.h"

void objHydrant::create() {
    objAllPar::create();
    typeObj = TypeObj::breakable;
    typeJumpOver = true;
    windShake = 1;
    hp = 5;
    layerDisM = 0.1;
    image_speed = 0;
    image_xscale = image_yscale = 0.8;
    image_blend = make_colour_rgb(255, 80, 40);
    set_alarm(0, 1);  // one from a saved level may stand open
}

// What stands above people: crowns of trees, tall buildings, big rocks.
#include "render/look.h"
#include "render/pass.h"

void draw_top() {
    flash(0);
    each("objRockBig", shaken);
    each("objVisTriBullet", plain);
    each("objRepairTop", plain);
    each("objTreeTop", shaken);
    each("objGigaWormAtk", plain);
    each("objGigaWorm", plain);
    each("objShip", plain);
    each("objVisSlimeBomb", plain);
    each("objMechEject", plain);
    each("objHumanEject", plain);
}

void draw_top_buildings() {}

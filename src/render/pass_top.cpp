// What stands or flies above people: crowns of trees, big rocks, ships.
#include "people/human_eject.h"
#include "render/look.h"
#include "render/pass.h"

namespace {
void falling_person(const objHumanEject& self) {
    self.draw_human(self, self.zscale);
    self.draw_canopy();
}
}  // namespace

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
    each(falling_person);
}

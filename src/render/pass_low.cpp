// What lies or stands low: it gets a short shadow.
#include "render/look.h"
#include "render/pass.h"

namespace {

// Small things that nobody misses from far away.
void decor(const GameObject& self) { shaken_copy(self, self.position(), look().decorA); }

void barrel(const GameObject& self) {
    const Vec2 top = lean(self, self.layerDisM * self.layerDisM);
    shaken_copy(self, self.position() + top * 0.7);
    shaken_copy(self, self.position() + top);
}

void building_site(const Instance& self) { draw_self(self); }

}  // namespace

void draw_low_props() {
    gpu_set_fog(true, c_red);
    each("objBuildTempMask", building_site);
    gpu_set_fog(false);
    each("objFloorDecalShaded", plain);
    each("objPorterFloor", plain);
    each("objRepairBot", plain);

    if (gt(look().decorA, 0)) {
        each("objFloorDecor", decor);
        each("objHydrant", decor);
    }
    each("objExplodeDecor", barrel);
    flash(0);
    each("objBaseHatchLid", plain);

    // Boxes with something in them pulse.
    const double pulse = 0.1 + 0.1 * look().sinn[10];
    flash(pulse, pulse, 0);
    each("objAmmoBox", plain);
    each("objItemBox", plain);
    each("objWepBox", plain);
    flash(0);
    each("objItemWep", plain);
    each("objDroid", plain);
    each("objFence", fence);
    each("objBaseDecor", plain);
}

void draw_low_vehicles() {
    flash(0);
    each("objCarWreck", plain);
    each("objMechHook", plain);
    each("objShipWreck", plain);
    each("objFadeEfGround", plain);
    each("objFadeEfPhys", plain);
}

// What lies or stands low: it gets a short shadow.
#include "combat/item_weapon.h"
#include "combat/supply_box.h"
#include "economy/base/hangar.h"
#include "economy/base/home_base.h"
#include "economy/base/pieces.h"
#include "economy/construction/delivery.h"
#include "economy/construction/repair_station.h"
#include "economy/construction/structures.h"
#include "economy/item_box.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "environment/building_parts.h"
#include "environment/explode_decor.h"
#include "environment/fence.h"
#include "environment/floor_decor.h"
#include "environment/hydrant.h"
#include "people/corpse.h"
#include "picture/pass.h"
#include "sprites/combat.h"
#include "vehicles/mech_hook.h"
#include "world/floor_decal.h"

namespace {

// Small things that nobody misses from far away.
void decor(const GameObject& self) {
    const Vec2 up = lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    shaken_copy(self, self.position() + up, look().decorA);
}

void barrel(const GameObject& self) {
    const Vec2 top = lean(self, self.layerDisM * self.layerDisM);
    shaken_copy(self, self.position() + top * 0.7);
    shaken_copy(self, self.position() + top);
}

void corpse(const objHCorpse& self) {
    for (const DrawRecord& part : self.parts) draw_record(part);
}

// The lid lies on its lower half.
void lidded_box(const GameObject& self) {
    draw_sprite_ext(spr::box_base, 0, self.x, self.y, self.image_xscale, self.image_yscale, self.image_angle,
                    self.image_blend, self.image_alpha);
    const Vec2 lid = self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    shaken_copy(self, lid);
}

void fence_ends(const Layered& self) { draw_wall_ends(self, 0, look().fenceA); }
void fence(const Layered& self) { draw_wall(self, 0, look().fenceA); }

void hook(const objMechHook& self) { self.draw_hook(); }

void droid(const objDroid& self) {
    draw_self(self);
    draw_set_colour(c_white);
    draw_set_alpha(1);
    Vec2 from = self.position();
    for (auto corner = self.way.rbegin(); corner != self.way.rend(); from = *corner++)
        draw_line_width(from.x, from.y, corner->x, corner->y, 2 * frame.zoom);
}

}  // namespace

void draw_low_props() {
    gpu_set_fog(true, c_red);
    each<objBuildTempMask>(plain);  // the site of what was ordered
    gpu_set_fog(false);
    each<objFloorDecalShaded, objPorterFloor, objRepairBot>(plain);
    each(corpse);

    if (gt(look().decorA, 0)) each<objFloorDecor, objHydrant>(decor);
    each<objExplodeDecor>(barrel);
    flash(0);
    draw_low_ships();
    each<objBaseHatchLid>(plain);

    const double pulse = 0.1 + 0.1 * look().sinn[10];
    flash(pulse, pulse, 0);
    each<objAmmoBox>(plain);
    each<objItemBox, objWepBox>(lidded_box);
    flash(0);
    each<objItemWep>(plain);
    each(droid);
    if (gt(look().fenceA, 0)) {
        each<objFence>(fence_ends);
        each<objFence>(fence);
    }
    each<objBaseDecor>(plain);
}

void draw_low_vehicles() {
    flash(0);
    draw_wrecks();
    each(hook);
    draw_ship_wrecks();
    each<objFadeEfGround, objBuildInterior, objFadeEfPhys>(plain);
}

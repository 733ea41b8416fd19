// What lies or stands low: it gets a short shadow.
#include <algorithm>

#include <cmath>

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
#include "sprites/effects.h"
#include "vehicles/mech_hook.h"
#include "world/placement.h"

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

// It also lies on the ground already: its outline melts away.
void corpse(const objHCorpse& self) {
    const double stands_out = self.of_player ? 1 : 1 - std::pow(self.settled(), 4);
    for (std::size_t part = 1; part < self.parts.size(); ++part) draw_record(self.part_now(part), stands_out);
}

// Boxes that hold something pulse.
void shimmer(const SupplyBox& self) {
    if (self.is_empty()) return flash(0, 0, 0);
    const double pulse = 0.1 + 0.1 * look().sinn[10];
    flash(pulse, pulse, 0);
}
void trim(const SupplyBox& self, Vec2 at) {
    const SpriteId picture = self.sprite_index == spr::box_ammo     ? spr::box_ammo_trim
                             : self.sprite_index == spr::box_weapon ? spr::box_weapon_trim
                             : self.sprite_index == spr::box_item   ? spr::box_item_trim
                                                                    : SpriteId{};
    draw_sprite_ext(picture, self.image_index, at.x + self.xshake, at.y + self.yshake, self.image_xscale,
                    self.image_yscale, self.image_angle, self.is_empty() ? Color{0x999999} : c_white,
                    self.image_alpha);
}
void ammo_box(const objAmmoBox& self) {
    shimmer(self);
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, merge_colour(self.image_blend, make_colour_rgb(160, 140, 100), 0.5),
                    self.image_alpha);
    trim(self, self.position());
}
// The lid lies on its lower half.
void lidded_box(const SupplyBox& self) {
    shimmer(self);
    draw_sprite_ext(spr::box_base, 0, self.x, self.y, self.image_xscale, self.image_yscale, self.image_angle,
                    self.image_blend, self.image_alpha);
    const Vec2 lid = self.position() + lean(self, self.layerDisM * self.layerDisM * frame.zoom);
    shaken_copy(self, lid);
    trim(self, lid);
}

void fence_ends(const Layered& self) { draw_wall_ends(self, 0, look().fenceA); }
void fence(const Layered& self) { draw_wall(self, 0, look().fenceA); }

// What was ordered will stand here: red and white tape from stake to stake.
void site(const objBuildTempMask& self) {
    const double width = self.sprite_width() + 14, height = self.sprite_height() + 14;
    const auto at = [&](double x, double y) { return self.position() + rot_cord(x, y, self.image_angle); };
    const auto tape = [&](Vec2 from, Vec2 to) {
        const double length = point_distance(from, to), turn = point_direction(from, to);
        const int pieces = std::max(2, static_cast<int>(length / 14));
        for (int i = 0; i < pieces; ++i) {
            const Vec2 piece = from + (to - from) * ((i + 0.5) / pieces);
            draw_sprite_ext(spr::px_centre, 0, piece.x, piece.y, length / pieces + 0.5, 6, turn,
                            i % 2 ? c_white : c_red, 1);
        }
    };
    const Vec2 corners[] = {at(-width / 2, -height / 2), at(width / 2, -height / 2),
                            at(width / 2, height / 2), at(-width / 2, height / 2)};
    for (int i = 0; i < 4; ++i) tape(corners[i], corners[(i + 1) % 4]);
    for (const Vec2 corner : corners) {
        draw_sprite_ext(spr::disc_white, 0, corner.x, corner.y, 0.06, 0.06, 0, c_red, 1);
        draw_sprite_ext(spr::disc_white, 0, corner.x, corner.y, 0.025, 0.025, 0, c_white, 0.8);
    }
}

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
    each(site);
    each<objPorterFloor, objRepairBot>(plain);
    each(corpse);

    if (gt(look().decorA, 0)) each<objFloorDecor, objHydrant>(decor);
    each<objExplodeDecor>(barrel);
    draw_low_ships();
    each<objBaseHatchLid>(plain);

    each(ammo_box);
    each<objItemBox, objWepBox>(lidded_box);
    each<objItemWep>(plain);
    each(droid);
    if (gt(look().fenceA, 0)) {
        each<objFence>(fence_ends);
        each<objFence>(fence);
    }
    each<objBaseDecor>(plain);
}

void draw_low_vehicles() {
    draw_wrecks();
    each(hook);
    draw_ship_wrecks();
    each<objFadeEfGround, objBuildInterior, objFadeEfPhys>(plain);
}

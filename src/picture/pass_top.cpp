// What stands or flies above people: big rocks, worms, ships.
#include "economy/construction/repair_station.h"
#include "effects/look.h"
#include "enemies/slime_bomb.h"
#include "enemies/swimming_egg.h"
#include "enemies/triangle.h"
#include "enemies/worm.h"
#include "environment/rock.h"
#include "people/human_eject.h"
#include "picture/pass.h"
#include "sprites/effects.h"
#include "vehicles/mech_eject.h"

namespace {
// A belly, and the top above it. Its lean grows faster than that of lower things.
void big_rock(const objRockBig& self) {
    const Vec2 top = lean(self, self.layerDisM * self.layerDisM / frame.zoom);
    const Vec2 at = self.position() + Vec2{self.xshake, self.yshake};
    draw_sprite_ext(self.sprite_index, self.image_index, at.x + top.x / 2, at.y + top.y / 2,
                    self.image_xscale, self.image_yscale, self.image_angle + self.belAng,
                    make_colour_rgb(128, 128, 128), self.image_alpha);
    shaken_copy(self, self.position() + top);
}

// Its flesh is dark, and its edges are lighter than the slime of visitors.
Color pale(Color flesh) { return merge_colour(flesh, c_white, 0.25); }

void worm(const objGigaWorm& self) {
    flash(self.cola * 0.25);  // each of its rings still shows
    for (int i = 0; i < static_cast<int>(self.parts) && i < objGigaWorm::partsG; ++i) {
        DrawRecord ring = self.part[static_cast<std::size_t>(i)];
        const Vec2 at = self.position() + lean(self, i * objGigaWorm::layerDisM);
        ring.x += at.x;
        ring.y += at.y;
        ring.angle += self.image_angle;
        ring.colour = merge_colour(pale(ring.colour), c_black, 0.55 - 0.55 * (i + 1) / objGigaWorm::partsG);
        draw_record(ring);
    }
    if (self.parts < objGigaWorm::partsG) return;
    const DrawRecord& mouth = self.part.back();
    const Vec2 at = self.position() + lean(self, (objGigaWorm::partsG - 1) * objGigaWorm::layerDisM) +
                    Vec2{mouth.x, mouth.y};
    const double size = 0.55 * mouth.xscale;
    draw_sprite_ext(spr::light_soft, 0, at.x, at.y, size, size, 0, wormThroat, self.bared);
}

void worm_blades(const objGigaWormAtk& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, merge_colour(self.image_blend, c_white, 0.65), self.image_alpha);
}

// Its glow tells it from a dark street.
void bolt(const objVisTriBullet& self) {
    draw_sprite_ext(spr::light_soft, 0, self.x, self.y, 0.3, 0.3, 0, make_colour_rgb(200, 130, 255),
                    0.7 * self.image_alpha);
    flash(0.35);
    plain(self);
}

// A lump in a skin of slime.
void slime_bomb(const objVisSlimeBomb& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale + 0.5,
                    self.image_yscale + 0.5, self.image_angle, self.image_blend, self.image_alpha * 0.5);
    draw_self(self);
}

void leaping_egg(const objEggSwim& self) {
    if (self.leaps()) self.draw_egg(self.position() + lean(self, self.z * 0.01));
}

void pod(const objMechEject& self) { self.draw_mech(self, self.zscale); }
void falling_person(const objHumanEject& self) {
    self.draw_human(self, self.zscale);
    self.draw_canopy();
}
}  // namespace

// People and pods that fall from the sky: drawn here for their shadow, and again above all roofs.
void draw_fallers() {
    each(pod);
    each(falling_person);
}

void draw_top() {
    each(big_rock);
    each(bolt);
    if (!look().overSlots.empty()) {
        draw_mesh(Mesh(look().overSlots), sprite_get_texture(spr::atlas_overlay, 0));
        look().overSlots.clear();
    }
    each<objRepairTop>(plain);
}

void draw_giants() {
    each(worm_blades);
    each(worm);
    draw_top_ships();
}

void draw_leapers() {
    each(slime_bomb);
    each(leaping_egg);
    draw_fallers();
}

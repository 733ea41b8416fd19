// Players' ships: in whichever layer they are, each as the picture that it paints of itself.
#include <algorithm>

#include "picture/pass.h"
#include "ship/ship.h"
#include "ship/wreck.h"
#include "world/placement.h"

namespace {

void draw_picture_of(const objShip& self, Vec2 offset, Color colour, double alpha) {
    const double size = self.drawn_size();
    draw_picture_ext(self.picture(), self.x + self.xshake + offset.x, self.y + self.yshake + offset.y, size,
                     size, 0, colour, alpha);
}

template <objShip::Level level>
void ship(const objShip& self) {
    if (self.level != level) return;
    const double red = 0.3 * std::min(self.cola, 1.0);  // steady under fire: it is too large to flicker
    flash(red, -red, -red);
    draw_picture_of(self, {}, c_white, 1);
}

void shadow(const objShip& self) { draw_picture_of(self, frame.shadow * self.height, c_black, shadow_alpha); }

void shield(const objShip& self) {
    constexpr ShaderValues<shShield> set;
    if (le(self.shieldA, 0)) return;
    const auto share = [](int part) { return part / 255.0; };
    shader_set(shShield);
    set("Col", share(colour_get_red(self.chassicol1)), share(colour_get_green(self.chassicol1)),
        share(colour_get_blue(self.chassicol1)), 1);
    set("Time", frame.time * 0.05);
    set("Sz", sprite_get_width(self.chassi), sprite_get_height(self.chassi));
    draw_sprite_ext(self.chassi, 0, self.x, self.y, self.shieldSz, self.shieldSz, self.chassiDir, c_white,
                    self.shieldA);
    shader_reset();
}

void wreck(const objShipWreck& self) {
    const Vec2 corner = self.position() + rot_cord(-sprite_get_xoffset(self.sprite_index) * self.image_xscale,
                                                   -sprite_get_yoffset(self.sprite_index) * self.image_yscale,
                                                   self.image_angle);
    draw_sprite_general(self.sprite_index, self.image_index, corner.x, corner.y, self.image_xscale,
                        self.image_yscale, self.image_angle, self.image_blend, self.image_blend2,
                        self.image_blend2, self.image_blend, self.image_alpha);
}

template <objShip::Level level>
void sheen(const objShip& self) {
    const double size = self.drawn_size();
    if (self.level == level)
        mirror_sky(self.position() + Vec2{self.xshake, self.yshake},
                   {sprite_get_width(self.chassi) * size, sprite_get_height(self.chassi) * size},
                   self.chassiDir);
}

template <objShip::Level level>
void ships() {
    each(ship<level>);
    flash(0);
    begin_sheen();
    each(sheen<level>);
    end_sheen();
}
}  // namespace

void draw_low_ships() { ships<objShip::Level::low>(); }
void draw_mid_ships() { ships<objShip::Level::mid>(); }
void draw_top_ships() { ships<objShip::Level::top>(); }
void draw_ship_shadows() { each(shadow, 1024); }
void draw_ship_shields() { each(shield); }
void draw_ship_wrecks() { each(wreck); }

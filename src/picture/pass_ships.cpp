// Players' ships: in whichever layer they are, each as the picture that it paints of itself.
#include <algorithm>

#include "effects/look.h"
#include "picture/pass.h"
#include "ship/ship.h"
#include "ship/wreck.h"
#include "sprites/effects.h"
#include "world/placement.h"

namespace {

void draw_picture_of(const objShip& self, Vec2 offset, Color colour, double alpha) {
    const double size = self.drawn_size();
    draw_picture_ext(self.picture(), self.x + self.xshake + offset.x, self.y + self.yshake + offset.y, size,
                     size, 0, colour, alpha);
}

template <objShip::Level level>
void ship(const objShip& self) {
    if (self.level == level) draw_picture_of(self, {}, c_white, 1);
}

// Steady under fire: it is too large to flicker.
void glow_of_hit(const objShip& self) {
    if (self.level == objShip::Level::mid && self.cola > 0.02)
        draw_picture_of(self, {}, make_colour_rgb(255, 150, 90), 0.5 * std::min(self.cola, 1.0));
}

constexpr double landed = 8;  // its height then

// As it comes down its shadow falls on what it stands on, too.
double touches_ground(const objShip& self) { return clamp(1 - (self.height - landed) / 12, 0, 1); }
void shadow_below(const objShip& self) {
    if (self.level == objShip::Level::mid && touches_ground(self) > 0)
        draw_picture_of(self, frame.shadow * 16, c_black, shadow_alpha * touches_ground(self));
}

// The higher it flies, the further away its shadow lies, and the softer it is. Its jets light the ground.
void shadow(const objShip& self) {
    const double above = self.height - landed, dark = shadow_alpha * (1 - touches_ground(self));
    draw_soft_shadow(frame.shadow * (landed + 2.6 * above), 0.13 * above, dark,
                     [&self](Vec2 off, double alpha) { draw_picture_of(self, off, c_black, alpha); });
    if (!self.active) return;
    const double size = 0.9 + 0.01 * above + 0.04 * look().sinn[12];
    gpu_set_blendmode(Blend::add);
    draw_sprite_ext(spr::light_soft, 0, self.x, self.y, size, size, 0, make_colour_rgb(120, 215, 255),
                    lerp(0.3, 0.6, night_share()));
    gpu_set_blendmode(Blend::normal);
}

void shield(const objShip& self) {
    constexpr ShaderValues<shShield> set;
    if (le(self.shieldA, 0)) return;
    const auto share = [](int part) { return part / 255.0; };
    shader_set(shShield);
    set("Col", share(colour_get_red(self.chassicol1)), share(colour_get_green(self.chassicol1)),
        share(colour_get_blue(self.chassicol1)), 1);
    set("Time", frame.time * 0.05);
    set("Sz", sprite_get_width(self.chassi), sprite_get_height(self.chassi));
    const double size = self.shieldSz * self.drawn_size();
    draw_sprite_ext(self.chassi, 0, self.x, self.y, size, size, self.chassiDir, c_white, self.shieldA);
    shader_reset();
}

void wreck(const objShipWreck& self) {
    const double width = self.image_xscale * objShip::looming, height = self.image_yscale * objShip::looming;
    const Vec2 corner =
        self.position() + rot_cord(-sprite_get_xoffset(self.sprite_index) * width,
                                   -sprite_get_yoffset(self.sprite_index) * height, self.image_angle);
    draw_sprite_general(self.sprite_index, self.image_index, corner.x, corner.y, width, height,
                        self.image_angle, self.image_blend, self.image_blend2, self.image_blend2,
                        self.image_blend, self.image_alpha);
}

}  // namespace

void draw_low_ships() { each(ship<objShip::Level::low>); }
void draw_top_ships() { each(ship<objShip::Level::top>); }

// Straight into the picture: in a layer they would cast its shadow, as if they lay on the ground.
void draw_mid_ships() {
    each(shadow_below);
    outline_of_pictures();
    each(ship<objShip::Level::mid>);
    shader_reset();
    gpu_set_blendmode(Blend::add);
    each(glow_of_hit);
    gpu_set_blendmode(Blend::normal);
}
void draw_ship_shadows() { each(shadow, 1024); }
void draw_ship_shields() { each(shield); }
void draw_ship_wrecks() { each(wreck); }

// Vehicles. The painted body leans away from the middle of the picture, and all that is fixed to it goes with
// it. Where it has windows or dents, one sees floor and glass, which lie in the same layer as the body: so
// its shadow has no holes. Wheels and underside lean less.
#include <cmath>

#include "effects/draw_lists.h"
#include "picture/pass.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "vehicles/boat.h"
#include "vehicles/car_door.h"
#include "vehicles/heli.h"
#include "vehicles/motorbike.h"
#include "vehicles/wreck.h"
#include "world/placement.h"

void begin_sheen() {
    gpu_set_blendmode(Blend::add);
    gpu_set_colourwriteenable(true, true, true, false);
}
void end_sheen() {
    gpu_set_colourwriteenable(true, true, true, true);
    gpu_set_blendmode(Blend::normal);
}

// Strongest along the middle of the body. It slides by when body or camera move.
void mirror_sky(Vec2 middle, Vec2 extent, double angle) {
    const double half_length = extent.x * 0.46, half_width = extent.y * 0.42;
    // There and back again over the picture, so that it never jumps.
    const auto slide = [](double way, double room) { return std::fabs(std::remainder(way, 2 * room)); };
    const double picture = sprite_get_width(spr::body_sheen);
    const Vec2 from{slide((middle.x + frame.eye.x) * 0.1, picture - 2 * half_length) + half_length,
                    slide((middle.y + frame.eye.y) * 0.1, picture - 2 * half_width) + half_width};
    for (const double ahead : {-half_length, half_length})
        for (const double aside : {-half_width, half_width}) {
            const Vec2 own[4] = {{0, 0}, {ahead, 0}, {ahead, aside}, {0, aside}};
            Vec2 part[4], corners[4];
            for (int i = 0; i < 4; ++i) {
                part[i] = from + own[i];
                corners[i] = middle + rot_cord(own[i].x, own[i].y, angle);
            }
            draw_sprite_quad(spr::body_sheen, 0, part, corners, {c_white, 0x808080, c_black, c_black}, 0.3);
        }
}

namespace {

Vec2 shaking(const GameObject& self) { return {self.xshake, self.yshake}; }

// How far the body is moved out by its height.
Vec2 lean_of(const objVehiclePar& self) { return lean(self, self.layerDisM * self.layerDisM * frame.zoom); }

double drawn_scale(const objVehiclePar& self) {
    return (self.image_xscale + objVehiclePar::drawnSize - objVehiclePar::bodySize) * self.szM;
}

void wheels(const objCarParent& self, Vec2 shift = {}) {
    if (le(self.tireA, 0)) return;
    for (const Axle& axle : self.kind->tires) {
        const double half = sprite_get_number(axle.sprite) * 0.5;
        const Vec2 at =
            self.position() + shift + polar(axle.along * sprite_get_width(self.kind->body), self.image_angle);
        draw_sprite_ext(axle.sprite, half + self.tireTurn * axle.steers * (half - 0.01), at.x, at.y, axle.xs,
                        axle.ys, self.image_angle, c_white, self.tireA);
    }
}

void floor_pan(const objVehiclePar& self, Vec2 shift, Color colour, double alpha = 1) {
    const Vec2 at = self.position() + shift + shaking(self);
    const double size = drawn_scale(self);
    draw_sprite_ext(self.bottomSpr, self.bottomInd, at.x, at.y, size, size, self.image_angle, colour,
                    self.image_alpha * alpha);
}
void floor_pan(const objVehiclePar& self, double alpha = 1) {
    floor_pan(self, lean_of(self), self.windowCol, alpha);
}

void body(const objVehiclePar& self, Vec2 at, double alpha = 1) {
    const double size = drawn_scale(self);
    if (self.is_painted())
        draw_picture_ext(self.picture(), at.x, at.y, size / objVehiclePar::drawnSize,
                         size / objVehiclePar::drawnSize, self.image_angle, c_white,
                         self.image_alpha * alpha);
    else
        draw_sprite_ext(self.chassiSpr, self.kind->chassiInd, at.x, at.y, size, size, self.image_angle,
                        self.image_blend, self.image_alpha * alpha);
}

void body(const objVehiclePar& self, double alpha = 1) {
    body(self, self.position() + lean_of(self) + shaking(self), alpha);
}

void sheen(const objVehiclePar& self) {
    const double size = drawn_scale(self);
    mirror_sky(self.position() + lean_of(self) + shaking(self),
               {sprite_get_width(self.chassiSpr) * size, sprite_get_height(self.chassiSpr) * size},
               self.image_angle);
}

void car(const objCarParent& self) {
    if (is<objMoto>(self)) return;
    const Vec2 lower = lean_of(self) * 0.3;
    wheels(self, lower);
    floor_pan(self, lower, 0x282828);
    floor_pan(self);
    body(self);
}

// Turns on top of the body.
void gun(const objCarParent& self, double shows) {
    const Turret& gun = self.kind->turret;
    if (!gun.shoot) return;
    const double slid_back = self.gunFlash.steps() * 0.8 * (self.gunSize - 1);
    const Vec2 at = self.gun_pivot() + lean_of(self) - polar(slid_back, self.aimDirA),
               shadow = at + frame.shadow * 12;
    const auto draw = [&](Vec2 place, Color colour, double alpha) {
        draw_sprite_ext(gun.sprite ? gun.sprite : self.kind->body, 0, place.x, place.y, self.image_xscale,
                        self.image_yscale, self.aimDirA, colour, alpha);
    };
    if (gun.hasShadow) draw(shadow, c_black, shadow_alpha * shows);
    draw(at, self.image_blend, self.image_alpha * shows);
}
void gun(const objCarParent& self) { gun(self, 1); }

void motorbike(const objMoto& self) {
    wheels(self);
    floor_pan(self, {}, self.windowCol);
    body(self, self.position() + shaking(self));
}

// ---- Helicopters, by their height

// Fast ones blur into a disc, before the eye would see them flicker.
double blur(const objHeli& self) {
    const double share = std::min(self.turning() * 2, 1.0);
    return share * share;
}

// Its streaks turn slowly, as those of fast blades seem to: two of them pass a place in a second.
void discs(const objHeli& self, Vec2 middle, int frame_of_blur, Color colour, double alpha) {
    const double turn = frame.time * 2.4;
    for (const Rotor& rotor : self.kind->rotors) {
        const Vec2 at = middle + rot_cord(rotor.along * self.szM, 0, self.image_angle);
        draw_sprite_ext(spr::rotor_blur, frame_of_blur, at.x, at.y, self.szM, self.szM, turn, colour,
                        alpha * blur(self));
    }
}

void blades(const objHeli& self, Vec2 middle) {
    for (const Rotor& rotor : self.kind->rotors) {
        const Vec2 at = middle + rot_cord(rotor.along * self.szM, 0, self.image_angle);
        draw_sprite_ext(spr::rotor_blade, rotor.ind, at.x, at.y, self.szM, self.szM, self.propAng, 0x808080,
                        self.image_alpha * (1 - blur(self)));
    }
}

// Light slides over the paint while they or the camera move. A picture of the sky would lie on the ground
// around them, too.
void glint(const objHeli& self) {
    const double size = drawn_scale(self);
    const Vec2 corner = self.position() + lean_of(self) + shaking(self) +
                        rot_cord(-sprite_get_xoffset(self.chassiSpr) * size,
                                 -sprite_get_yoffset(self.chassiSpr) * size, self.image_angle);
    const double wave = 0.5 + 0.5 * std::sin((self.x + frame.eye.x + self.y + frame.eye.y) * 0.004);
    const Color one_side = merge_colour(c_black, c_white, wave), other = merge_colour(c_white, c_black, wave);
    begin_sheen();
    draw_sprite_general(self.chassiSpr, self.kind->chassiInd, corner.x, corner.y, size, size,
                        self.image_angle, one_side, one_side, other, other, 0.3);
    end_sheen();
}

template <int lowest, int highest>
void helicopter(const objHeli& self) {
    if (self.above() < lowest || self.above() > highest) return;
    draw_friends_ring(self, self.position() + lean_of(self), drawn_scale(self));
    floor_pan(self);
    body(self);
    glint(self);
    blades(self, self.position() + lean_of(self));
}

// The higher, the further away, and the softer.
void helicopter_shadow(const objHeli& self) {
    const Vec2 at = self.position() + shaking(self) + frame.shadow * (self.z * 12);
    const double size = drawn_scale(self);
    const double high = std::min(self.z / 20, 1.0), dark = shadow_alpha * (1 - 0.3 * high);
    draw_soft_shadow(at, 2.2 * high, dark, [&](Vec2 place, double alpha) {
        draw_sprite_ext(self.bottomSpr, self.bottomInd, place.x, place.y, size, size, self.image_angle,
                        c_black, alpha);
    });
    discs(self, at, 1, c_black, dark);
}

// The doorway stays dark while the leaf swings out of it.
void door(const objCarDoor& self) {
    const objVehiclePar* vehicle = as<objVehiclePar>(get(self.owner));
    const Vec2 at = self.position() + (vehicle ? lean_of(*vehicle) + shaking(*vehicle) : Vec2{});
    draw_sprite_ext(self.sprite_index, 0, at.x, at.y, self.image_xscale, self.image_yscale, self.image_angle,
                    c_black, self.image_alpha);
    draw_sprite_ext(self.sprite_index, 0, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle - self.swingAng * self.image_yscale, self.image_blend, self.image_alpha);
}

// Soot hides the paint of those that have burnt, but for a few places.
void wreck(const objCarWreck& self) {
    const auto frame_of = [&](double index, Color colour) {
        draw_sprite_ext(self.sprite_index, index, self.x, self.y, self.image_xscale + 0.2,
                        self.image_yscale + 0.2, self.image_angle, colour, self.image_alpha);
    };
    const bool burnt = self.createSmoke;
    if (burnt) frame_of(self.image_index - 1, self.image_blend);
    frame_of(self.image_index, burnt ? c_white : self.image_blend);
}

// Tongues from all over a body draw together to one tip, as fires do. What rises leans away from the eye.
void flames(Vec2 middle, Vec2 extent, double angle, int tongues, double strength) {
    const Vec2 rise = (middle - frame.eye) * 0.006 + Vec2{0.35, -1},
               tip = middle + rise * (26 + 0.5 * extent.x) * strength;
    for (int i = 0; i < tongues; ++i) {
        const auto spread = [i](double step) { return std::remainder(step * i + 0.2, 1) * 2; };
        const double along = spread(0.618), across = spread(0.414);
        const Vec2 foot = middle + rot_cord(extent.x * along, extent.y * across, angle);
        const double flicker = 0.75 + 0.25 * dsin(frame.time * (9 + i) + i * 70),
                     inner = 1 - 0.5 * std::max(std::abs(along), std::abs(across)),
                     size = 1.1 * strength * flicker * inner;
        draw_sprite_ext(spr::fx_flame, frame.time * 0.4 + i * 3, foot.x, foot.y, size, size * 1.2,
                        point_direction(foot, tip) + 12 * dsin(frame.time * 5 + i * 50), c_white, 0.4);
    }
}

void flames_of_wreck(const objCarWreck& self) {
    if (!self.burning.running()) return;
    const double strength = std::min(1.0, self.burning.steps() / 90);
    flames(self.position(), Vec2{self.sprite_width(), self.sprite_height()} * 0.4, self.image_angle, 9,
           strength);
}

void flames_of_engine(const objVehiclePar& self) {
    if (!self.on_fire()) return;
    flames(self.position() + lean_of(self) +
               polar(self.sprite_width() * self.kind->engineAlong * 0.8, self.image_angle),
           {8, 10}, self.image_angle, 4, 0.8);
}

}  // namespace

void draw_flames() {
    each(flames_of_wreck);
    each(flames_of_engine);
}

void draw_wrecks() { each<objCarWreck>(wreck); }

void draw_motorbikes() { each(motorbike); }

namespace {
template <class T>
void mirror_the_sky() {
    begin_sheen();
    each<T>([](const T& self) { sheen(self); });
    end_sheen();
}
}  // namespace

void draw_boats() {
    each<objBoat>([](const objBoat& self) { floor_pan(self); });
    each<objBoat>([](const objBoat& self) { body(self); });
    mirror_the_sky<objBoat>();
}

void draw_grounded_helicopters() { each(helicopter<0, 0>); }
void draw_low_helicopters() { each(helicopter<1, 2>); }
void draw_high_helicopters() { each(helicopter<3, 99>); }
void draw_helicopter_shadows() { each(helicopter_shadow, 1024); }

void draw_rotors() {
    each<objHeli>([](const objHeli& self) {
        discs(self, self.position() + lean_of(self), 0, c_white, self.image_alpha);
    });
}

void draw_car_through(const objCarParent& self, double alpha) {
    if (le(alpha, 0)) return;
    if (is<objMoto>(self)) {
        floor_pan(self, {}, self.windowCol, alpha);
        body(self, self.position() + shaking(self), alpha);
        for (const Occupant& one : self.human)
            if (const objHuman* rider = get(one.rider)) rider->draw_human(*rider, 1, alpha);
        return;
    }
    floor_pan(self, alpha);
    body(self, alpha);
    gun(self, alpha);
}

void draw_cars() {
    each(car);
    mirror_the_sky<objCarParent>();
    each(door);
    each(gun);
}

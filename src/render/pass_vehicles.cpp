// Vehicles. Wheels, floor and glass lie low; the painted body stands a little higher and leans away from the
// middle of the picture. Where it has windows or dents, one sees down into the car.
#include "render/draw_lists.h"
#include "render/pass.h"
#include "vehicles/car_door.h"
#include "vehicles/motorbike.h"
#include "vehicles/traffic.h"

namespace {

Vec2 shaking(const GameObject& self) { return {self.xshake, self.yshake}; }

// How far the body is moved out by its height.
Vec2 lean_of(const objVehiclePar& self) { return lean(self, self.layerDisM * self.layerDisM * frame.zoom); }

double drawn_scale(const objVehiclePar& self) {
    return self.image_xscale + objVehiclePar::drawnSize - objVehiclePar::bodySize;
}

void wheels(const objCarParent& self) {
    if (le(self.tireA, 0)) return;
    for (const Axle& axle : self.kind->tires) {
        const double half = sprite_get_number(axle.sprite) * 0.5;
        const Vec2 at =
            self.position() + polar(axle.along * sprite_get_width(self.kind->body), self.image_angle);
        draw_sprite_ext(axle.sprite, half + self.tireTurn * axle.steers * (half - 0.01), at.x, at.y, axle.xs,
                        axle.ys, self.image_angle, c_white, self.tireA);
    }
}

void floor_pan(const objCarParent& self) {
    const Vec2 at = self.position() + lean_of(self) * 0.3 + shaking(self);
    const double size = drawn_scale(self);
    draw_sprite_ext(self.bottomSpr, self.bottomInd, at.x, at.y, size, size, self.image_angle, self.windowCol,
                    self.image_alpha);
}

void body(const objCarParent& self, Vec2 at) {
    const double size = drawn_scale(self);
    if (self.is_painted())
        draw_picture_ext(self.picture(), at.x, at.y, size / objVehiclePar::drawnSize,
                         size / objVehiclePar::drawnSize, self.image_angle, c_white, self.image_alpha);
    else
        draw_sprite_ext(self.chassiSpr, self.kind->chassiInd, at.x, at.y, size, size, self.image_angle,
                        self.image_blend, self.image_alpha);
}

void low_parts(const objCarParent& self) {
    if (is<objMoto>(self)) return;
    wheels(self);
    floor_pan(self);
}

void car(const objCarParent& self) {
    if (!is<objMoto>(self)) body(self, self.position() + lean_of(self) + shaking(self));
}

void motorbike(const objMoto& self) {
    wheels(self);
    floor_pan(self);
    body(self, self.position() + shaking(self));
}

// The doorway stays dark while the leaf swings out of it.
void door(const objCarDoor& self) {
    draw_sprite_ext(self.sprite_index, 0, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, c_black, self.image_alpha);
    draw_sprite_ext(self.sprite_index, 0, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle - self.swingAng * self.image_yscale, self.image_blend, self.image_alpha);
}

void wreck(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale + 0.2,
                    self.image_yscale + 0.2, self.image_angle, self.image_blend, self.image_alpha);
}

}  // namespace

void draw_vehicle_floors() {
    each("objCarWreck", wreck);
    each(low_parts);
}

void draw_motorbikes() { each(motorbike); }

void draw_cars() {
    each(car);
    int parked = 0;
    for (const objCarParent& one : instances<objCarParent>()) parked += one.parked;
    traffic().parkedCars = parked;
    each(door);
    for (const DrawRecord& part : draw_lists().carPart) draw_record(part);
}

#include "economy/spare/showcase.h"

#include "combat/hand_weapons.h"
#include "effects/camera.h"
#include "effects/ink.h"
#include "engine/draw.h"
#include "vehicles/kinds.h"

namespace {

// It stands still, with the row in its middle.
void look_at_row() {
    auto& eye = instance_create<objCamera>(0, 0);
    eye.mainMenu = true;
    eye.show_place({});
}

void show(SpriteId sprite, int frame, double at) {
    constexpr Ink ink{.edge = 3, .line = 3, .light = {1, 1, 1, 0.5}, .from = {-50000, -50000}};
    draw_inked(ink, sprite_get_texture(sprite, frame));
    draw_sprite_ext(sprite, frame, at, 0, 1, 1, 45, c_white, 1);
}

}  // namespace

void objShowcaseVeh::create() { look_at_row(); }
void objShowcaseVeh::draw() {
    constexpr double apart = 96;
    double at = -apart / 2 * static_cast<double>(car_kinds().size());
    for (const VehicleKind* kind : car_kinds()) {
        for (const int frame : {0, 1}) show(kind->body, frame, at);
        at += apart;
    }
    shader_reset();
}

void objShowcaseWep::create() { look_at_row(); }
void objShowcaseWep::draw() {
    constexpr double apart = 48;
    constexpr int kinds = static_cast<int>(Weapon::count);
    double at = -apart / 2 * (kinds - 1);
    for (int weapon = 1; weapon < kinds; ++weapon) {
        show(hwep(static_cast<Weapon>(weapon)).pickup, 0, at);
        at += apart;
    }
    shader_reset();
}

#include "economy/base/showcase.h"

#include "engine/draw.h"
#include "render/camera.h"
#include "render/ink.h"
#include "vehicles/kinds.h"

void objShowcaseVeh::create() {
    auto& eye = instance_create<objCamera>(0, 0);
    eye.mainMenu = true;  // stands still, with the row in its middle
    eye.show_place({});
}

void objShowcaseVeh::draw() {
    constexpr Ink ink{.edge = 3, .line = 3, .light = {1, 1, 1, 0.5}, .from = {-50000, -50000}};
    constexpr double apart = 96;
    gpu_set_texfilter(true);
    double at = -apart / 2 * static_cast<double>(car_kinds().size());
    for (const VehicleKind* kind : car_kinds()) {
        draw_inked(ink, sprite_get_texture(kind->body, 1));
        for (const int frame : {0, 1}) draw_sprite_ext(kind->body, frame, at, 0, 1, 1, 45, c_white, 1);
        at += apart;
    }
    shader_reset();
}

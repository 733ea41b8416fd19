// Roofs and whatever is above them, the night, and the marks that no darkness covers.
#include "engine/view.h"
#include "environment/day_clock.h"
#include "environment/roof_details.h"
#include "environment/weather.h"
#include "render/debug_marks.h"
#include "render/lights.h"
#include "render/look.h"
#include "render/particle_systems.h"
#include "render/pass.h"

// Roofs of ordinary houses, which towers lean over.
void draw_low_roofs() {
    outline_of(look().elightTSzM, 2, 0.8);
    for (const DrawRecord& roof : frame.midTops) draw_record(roof);
    shader_reset();
}

namespace {

void roof_detail(const RoofDetail& self) {
    const Vec2 at = self.position() + lean(self, self.plx);
    draw_sprite_ext(self.sprite_index, self.image_index, at.x, at.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha);
}

void roof_machine(const RoofMachine& self) {
    roof_detail(self);
    const Vec2 at = self.position() + lean(self, self.plx + self.plx2) + Vec2{self.x2a, self.y2a};
    draw_sprite_ext(self.sprite_index2, self.image_index2 + frame.time * self.image_speed2, at.x, at.y,
                    self.image_xscale2, self.image_yscale2, self.image_angle2, self.image_blend2,
                    self.image_alpha2);
}

}  // namespace

void draw_high_roofs() {
    outline_of(look().elightTSzM, 2, 0.8);
    for (const DrawRecord& roof : frame.highTops) draw_record(roof);
    for (const char* detail : {"objRoofStuff1", "objRoofStuff1T"}) each(detail, roof_detail);
    for (const char* machine : {"objRoofStuff2", "objRoofStuff2T"}) each(machine, roof_machine);
    shader_reset();
}

namespace {

void draw_clouds() {
    const Weather& sky = weather();
    if (!gt(sky.cloudA, 0)) return;
    draw_sprite_tiled_ext(spr::cloud_tile, 0, sky.cloudx, sky.cloudy, sky.cloudxs, sky.cloudys, c_black,
                          sky.cloudA);
    draw_sprite_tiled_ext(spr::cloud_tile, 0, sky.cloudx * 2, sky.cloudy * 2, sky.cloudxs * 1.4,
                          sky.cloudys * 1.4, c_black, sky.cloudA * 0.9);
}

void debug_line(const objFadeEfDebugLine& self) {
    draw_set_colour(self.image_blend);
    draw_set_alpha(self.image_alpha);
    draw_line_width(self.sx, self.sy, self.tx, self.ty, self.image_xscale);
}

}  // namespace

void draw_sky() {
    draw_clouds();
    each("objFadeEfWeather", plain);
    part_system_drawit(particle_systems().psAbove);
    each("objFadeEfSky", plain);
    each("objFadeEfDebug", plain);
    each(debug_line, 1e9);
    draw_set_alpha(1);
}

// All that the lamps have left of it. Players still see where they walk.
void draw_darkness() {
    constexpr double deepest = 0.8;
    const DayClock& day = day_clock();
    if (!gt(day.darkAm, 0)) return;
    const double scale = frame.zoom / look().dsurfm;
    gpu_set_fog(true, day.darkCol);
    draw_surface_ext(look().dsurf, frame.view.left, frame.view.top, scale, scale, 0, c_white, day.darkAm * deepest);
    gpu_set_fog(false);
}

void draw_overlay() {}

// The ground, the light on its relief, and all that lies flat on it.
#include "engine/view.h"
#include "environment/day_clock.h"
#include "render/decals.h"
#include "render/lights.h"
#include "render/look.h"
#include "render/pass.h"
#include "render/world_view.h"
#include "world/game_flow.h"
#include "world/players.h"

void draw_ground() {
    if (!game_flow().ready) return;
    const Look& by = look();
    shader_set(shColourGrade);
    draw_mesh(by.vbuff, sprite_get_texture(spr::atlas_floor, 0));
    draw_mesh(by.vbuffover, sprite_get_texture(spr::atlas_overlay, 0));
    draw_mesh(by.vbuffroad, sprite_get_texture(spr::atlas_road, 0));
    each("objBaseHatchHole", plain);
    each("objBaseHatchPlat", plain);
    each("objNormalFloor", plain);
    each("objShoreEdge", plain);
    each("objShoreBridge", plain);
    shader_reset();
}

// ---- Light on the relief

namespace {

// Pieces of the ground have their relief in the frame after their colours.
void relief(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index + 1, self.x, self.y, self.image_xscale,
                    self.image_yscale, self.image_angle, c_white, 1);
}

void draw_relief() {
    Look& by = look();
    if (!surface_exists(by.nsurf)) by.nsurf = Surface(gui_width, gui_height);
    const double s = 1 / frame.zoom;
    matrix_set(matrix_build(-frame.view.left * s, -frame.view.top * s, 0, s, s));
    surface_set_target(by.nsurf);
    draw_clear_alpha(make_colour_rgb(127, 127, 255), 1);
    shader_set(shNormalMap);
    draw_mesh(by.vbuffnormal, sprite_get_texture(spr::atlas_floor, 0));
    draw_mesh(by.vbuffovernormal, sprite_get_texture(spr::atlas_overlay, 0));
    draw_mesh(by.vbuffroadnormal, sprite_get_texture(spr::atlas_road, 0));
    each("objNormalFloor", relief);
    each("objShoreEdge", relief);
    shader_reset();
    surface_reset_target();
    matrix_reset();
}

}  // namespace

void light_ground() {
    if (!game_flow().ready || !settings().normalMap) return;
    draw_relief();

    static const Uniform lightpos = shader_get_uniform(shNormalLight, "lightpos"),
                         range = shader_get_uniform(shNormalLight, "range");
    const Look& by = look();
    const auto shine_from = [&](double x, double y) {
        shader_set_uniform_f(lightpos, (x - frame.view.left) / frame.zoom / gui_width,
                             (y - frame.view.top) / frame.zoom / gui_height, by.lightZ);
    };
    texture_set_stage(shader_get_sampler_index(shNormalLight, "normalmap"), by.nsurf.texture());
    gpu_set_blendmode(Blend::add);
    shader_set(shNormalLight);

    // The sky shines on everything, most on what leans towards the sun.
    const DayClock& day = day_clock();
    shader_set_uniform_f(range, 0, 1);
    shine_from(frame.eye.x + day.ambDirX, frame.eye.y + day.ambDirY);
    draw_sprite_ext(spr::px_white, 0, frame.view.left, frame.view.top, frame.view.right - frame.view.left,
                    frame.view.bottom - frame.view.top, 0, day.ambCol, 0.3);

    shader_set_uniform_f(range, 1, 0);
    for (const DrawRecord& light : lights().light) {
        shine_from(light.x, light.y);
        draw_record(light);
    }
    for (const DrawRecord& light : lights().staticLight) {
        shine_from(light.x, light.y);
        draw_record(light, 1 / frame.zoom);
    }
    shader_reset();
    gpu_set_blendmode(Blend::normal);
}

// ---- What lies on it

namespace {

void draw_decals(double alpha) {
    const CellRange& range = world_view().decals;
    for (int j = range.row; j < range.row + range.rows; ++j)
        for (int i = range.column; i < range.column + range.columns; ++i)
            for (const DrawRecord& decal : decals().at(i, j)) draw_record(decal, alpha);
}

void remains(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha * look().decalA);
}

void slime_puddle(const Instance& self) {
    draw_sprite_ext(spr::fx_splat, self.x, self.x, self.y, 10, 10, self.image_angle, self.image_blend,
                    self.image_alpha * 0.7);
    draw_self(self);
}

void turning(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    frame.time, self.image_blend, self.image_alpha);
}

}  // namespace

void draw_ground_marks() {
    shader_set(shColourGrade);
    if (gt(look().decalA, 0)) {
        draw_decals(look().decalA);
        each("objFadeEfDecal", remains);
    }
    each("objSpinFloor", plain);
    each("objVisSlimeBombFloor", slime_puddle);
    shader_reset();

    for (const DrawRecord& light : lights().light) draw_record(light, 0.7);
    for (const DrawRecord& light : lights().staticLight) draw_record(light, 0.2);
    each("objPortalTo", turning);
}

void draw_flyers_shadows() {}

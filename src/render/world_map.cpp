#include "render/world_map.h"

#include "engine/draw.h"
#include "engine/shader.h"
#include "render/look.h"
#include "sprites.h"
#include "world/entity.h"
#include "world/shore.h"

namespace {

void draw_small(const Instance& one, double alpha) {
    constexpr double scale = WorldMap::mapPercent;
    draw_sprite_ext(one.sprite_index, one.image_index, one.x * scale, one.y * scale, scale, scale,
                    one.image_angle, one.image_blend, alpha);
}

void set(const char* value, double a, double b = 0, double c = 0, double d = 0) {
    shader_set_uniform_f(shader_get_uniform(shOutlineLight, value), a, b, c, d);
}

}  // namespace

void paint_world_map() {
    WorldMap& map = world_map();
    map.picture = Surface(WorldMap::mapSz, WorldMap::mapSz);
    surface_set_target(map.picture);
    draw_clear_alpha(c_black, 0);

    matrix_set(matrix_build(0, 0, 0, WorldMap::mapPercent, WorldMap::mapPercent));
    draw_mesh(look().vbuff, sprite_get_texture(spr::atlas_floor, 0));
    draw_mesh(look().vbuffover, sprite_get_texture(spr::atlas_overlay, 0));
    // Roads a little brighter than they are, without light or outline.
    set("colorM", 1, 1, 1);
    set("colorA", 0.1, 0.1, 0.1);
    set("blackwhite", 1);
    for (const char* off : {"col_light", "col_dark", "outlCol", "steps"}) set(off, 0);
    shader_set(shOutlineLight);
    draw_mesh(look().vbuffroad, sprite_get_texture(spr::atlas_road, 0));
    shader_reset();
    matrix_reset();

    for (const Instance& shore : instances_all<objShorePar>()) draw_small(shore, 1);
    for (const Instance& thing : instances_all<objAllPar>()) draw_small(thing, 1);
    for (const Instance& shore : instances_all<objShorePar>()) draw_small(shore, shore.image_alpha);
    surface_reset_target();
}

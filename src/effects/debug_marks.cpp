#include "effects/debug_marks.h"

#include "engine/shader.h"
#include "sprites/effects.h"
#include "world/game_speed.h"

void objFadeEfDebug::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(x, y, gs);
}

void objFadeEfDebugLine::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(sx, sy, gs);
}

void objBuildTest::create() {
    image_speed = 0;
    depth = -999999;
}

void objBuildTest::draw() {
    constexpr ShaderValues<shBuildTest> set;
    const Texture texture = sprite_get_texture(sprite_index, image_index);
    shader_set(shBuildTest);
    set("texel_size", texture_get_texel_width(texture), texture_get_texel_height(texture));
    draw_self(*this);
    shader_reset();
    const Rect box = bbox();
    draw_set_colour(c_red);
    draw_rectangle(box.left, box.top, box.right, box.bottom, true);
}

void ef_debug(double x, double y, Color colour, double start, double size) {
    ef_fade<objFadeEfDebug>({x, y}, spr::decal_scorch, colour, {.alpha = 0.8, .size = size, .start = start});
}

objFadeEf& ef_debug_spr(const DrawRecord& picture, double start) {
    auto& mark = ef_fade<objFadeEfSky>({picture.x, picture.y}, picture.sprite, picture.colour,
                                       {.frame = picture.frame,
                                        .alpha = 0.8,
                                        .angle = picture.angle,
                                        .size = {picture.xscale, picture.yscale},
                                        .start = start});
    return mark;
}

void ef_debug_line(double x1, double y1, double x2, double y2, Color colour, double start, double width) {
    auto& line = instance_create<objFadeEfDebugLine>(x1, y1);
    line.image_blend = colour;
    line.image_alpha = 0.8;
    line.start = start;
    line.sx = x1;
    line.sy = y1;
    line.tx = x2;
    line.ty = y2;
    line.image_xscale = width;
}

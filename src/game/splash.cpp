#include "game/splash.h"

#include <cmath>
#include <vector>

#include "effects/ink.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/maths.h"
#include "engine/room.h"
#include "engine/shader.h"
#include "engine/view.h"
#include "engine/window.h"
#include "fonts.h"
#include "game/game_init.h"
#include "sprites/effects.h"
#include "sprites/environment.h"
#include "sprites/vehicles.h"
#include "world/rooms.h"

void objInit::create() {
    game_init();
    room_goto_next();
}

void objMadeBy::create() {
    game_init();
    window_set_fullscreen(true);
    pave();
}

void objMadeBy::step() {
    ++shown;
    input.read();
    if (keyboard_check_pressed(vk::anykey) || mouse_check_button_pressed(mb_left) || input.confirm)
        alpha = time = 0;
    if (time > 0) {
        if (lt(alpha, 1))
            alpha += 0.05;
        else
            --time;
    } else if (gt(alpha, 0)) {
        alpha -= 0.05;
    } else {
        room_goto(rooms.menu);
    }
}

namespace {

// A street at night, as large as players see it on foot.
constexpr double tile = 256, zoom = 1.6, street_y = 850, kerb = 95 * zoom;

// One tile of an atlas in a row across the screen. In the atlas each has its relief to the right.
void lay_row(std::vector<Vertex>& triangles, int row_of_atlas, double top, Color light) {
    constexpr double part = 1 / 8.0, rim = 1 / 2048.0;  // or its neighbour shows
    for (double left = -tile; left < gui_width / zoom; left += tile) {
        const auto corner = [&](int right, int down) {
            return Vertex(left + right * tile, top + down * tile, right ? part - rim : rim,
                          part * (row_of_atlas + down) + (down ? -rim : rim), light);
        };
        triangles.insert(triangles.end(), {corner(0, 0), corner(1, 0), corner(0, 1), corner(0, 1),
                                           corner(1, 0), corner(1, 1)});
    }
}

void draw_lamp(double x) {
    constexpr Color warm = make_colour_rgb(255, 176, 92);
    const double foot = street_y - kerb - 40, lamp = foot + 38 * zoom;
    gpu_set_blendmode(Blend::add);
    draw_sprite_ext(spr::light_soft, 0, x, lamp, 3, 2.6, 0, warm, 0.3);
    draw_sprite_ext(spr::light_soft, 0, x, lamp, 0.8, 0.8, 0, warm, 0.4);
    gpu_set_blendmode(Blend::normal);
    draw_inked({.edge = 1, .line = 3}, sprite_get_texture(spr::street_lamp, 0), zoom);
    draw_sprite_ext(spr::street_lamp, 0, x, foot, zoom, zoom, 270, c_white, 1);
    shader_reset();
}

// The woods begin behind the words.
void draw_woods() {
    draw_inked({.edge = 2, .line = 3}, sprite_get_texture(spr::tree_forest, 0), zoom);
    for (int tree = 0; tree < 22; ++tree) {
        const bool front = tree >= 11;
        const double x = (tree % 11 - (front ? 0 : 0.5)) * 205,
                     y = (front ? 190 : 20) + 50 * dsin(tree * 130);
        const Vec2 shadow{x + 24, y + 40};
        draw_sprite_ext(spr::tree_forest, tree, shadow.x, shadow.y, zoom, zoom, tree * 77, c_black, 0.4);
        draw_sprite_ext(spr::tree_forest, tree, x, y, zoom, zoom, tree * 77, make_colour_rgb(36, 74, 92), 1);
    }
    shader_reset();
}

void draw_car(SpriteId body, Vec2 at, double angle, Color paint) {
    const Vec2 nose = at + polar(52 * zoom, angle), tail = at + polar(-50 * zoom, angle);
    gpu_set_blendmode(Blend::add);
    draw_sprite_ext(spr::light_cone, 0, nose.x, nose.y, 3, 2.4, angle, make_colour_rgb(255, 244, 196), 0.6);
    draw_sprite_ext(spr::light_cone, 0, tail.x, tail.y, 0.7, 1.2, angle + 180, c_red, 0.5);
    gpu_set_blendmode(Blend::normal);
    draw_inked({.edge = 2, .line = 3}, sprite_get_texture(body, 0), zoom);
    draw_sprite_ext(body, 0, at.x, at.y, zoom, zoom, angle, make_colour_rgb(150, 165, 200), 1);
    draw_sprite_ext(body, 1, at.x, at.y, zoom, zoom, angle, paint, 1);
    shader_reset();
}

}  // namespace

void objMadeBy::pave() {
    constexpr int lawn = 4, asphalt = 2;  // rows of their atlases
    constexpr double top = street_y / zoom - tile / 2;
    std::vector<Vertex> triangles;
    for (const double y : {top - 2 * tile, top - tile, top, top + tile, top + 2 * tile})
        lay_row(triangles, lawn, y, make_colour_rgb(26, 46, 76));
    meadow = Mesh(triangles);
    triangles.clear();
    lay_row(triangles, asphalt, top, make_colour_rgb(104, 118, 160));
    street = Mesh(triangles);
}

void objMadeBy::draw_street() const {
    constexpr double lane = 34 * zoom;
    matrix_set(matrix_build(0, 0, 0, zoom, zoom));
    draw_mesh(meadow, sprite_get_texture(spr::atlas_floor, 0));
    draw_mesh(street, sprite_get_texture(spr::atlas_road, 0));
    matrix_reset();
    draw_woods();
    for (const double x : {160.0, 960.0, 1760.0}) draw_lamp(x);
    draw_car(spr::car_body_lux, {-300 + 7.0 * shown, street_y + lane}, 0, make_colour_rgb(200, 44, 48));
    draw_car(spr::car_body_vann, {gui_width + 900 - 6.0 * shown, street_y - lane}, 180,
             make_colour_rgb(60, 110, 130));
}

void objMadeBy::draw() {
    draw_street();
    draw_sprite_ext(spr::light_soft, 0, gui_width / 2.0, 572, 6, 1.4, 0, c_black, 0.6);
    draw_set_colour(c_black);
    draw_set_alpha(1 - alpha);
    draw_rectangle(0, 0, gui_width, gui_height, false);
    draw_set_font(fnt::font_menu);
    draw_set_alpha(alpha);
    draw_set_colour(c_aqua);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    const double x = room_width * 0.5, y = room_height * 0.5;
    draw_text(x, y, "A GAME BY THE BACKROADS CREW");
    draw_text(x, y + 64 + 8 * std::sin(current_time() * 0.01), "WORK IN PROGRESS DEMO");
}

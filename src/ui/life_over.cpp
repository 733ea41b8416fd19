#include "ui/life_over.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "combat/item_weapon.h"
#include "effects/camera.h"
#include "effects/lettering.h"
#include "effects/wipes.h"
#include "engine/draw.h"
#include "engine/maths.h"
#include "engine/view.h"
#include "fonts.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/rooms.h"

namespace {
constexpr std::string_view title = "LIFE OVER";
constexpr double letters = title.size();
constexpr double middle = gui_width * 0.5;

void draw_soft(Vec2 at, double width, double height, Color colour, double alpha) {
    const double size = sprite_get_width(spr::light_soft);
    draw_sprite_ext(spr::light_soft, 0, at.x, at.y, width / size, height / size, 0, colour, alpha);
}
}  // namespace

// Slow motion does not slow it.
void objExpdFail::step() {
    const double gs = game_speed().gsDef;
    if (beginTmr.holds(gs)) return;
    if (lt(blackA, 0.6)) blackA += 0.004 * gs;
    if (lt(letter, letters)) {
        letter = std::min(letter + 0.15 * gs, letters);
        return;
    }
    slide += 64 * gs;
    finalTmr.count(gs);
    if (finalTmr.running()) return;
    optsA = std::min(optsA + 0.05 * gs, 1.0);
    input.read();
    move();
    if (input.confirm) choose(sel);
}

std::vector<MenuRow> objExpdFail::rows() {
    const auto leave = [this](auto way) {
        return [this, way] {
            way();
            instance_destroy(*this);
        };
    };
    return {{"Retry", leave([] { fade_to_respawn(); })},
            {"Restart (New Map)", leave([] { fade_to(rooms.game); }), {}, "this world ends"},
            {"Quit", leave([] { fade_to(rooms.base); }), {}, "this world ends"}};
}

// A small picture of the dark, with a hole where each of them lies.
void objExpdFail::paint_veil() {
    constexpr double share = 0.125;
    const objCamera* eye = camera();
    if (!eye) return;
    if (!surface_exists(veil)) veil = Surface(gui_width * share, gui_height * share);
    surface_set_target(veil);
    matrix_set(matrix_build(0, 0, 0, share, share));
    draw_clear_alpha(c_black, blackA);
    draw_set_alpha(1);
    const double red = 0.5 * letter / letters;
    for (const double edge : {0.0, double{gui_width}})  // blood rises at the edges
        draw_soft({edge, gui_height * 0.5}, 1100, 1900, make_colour_rgb(140, 0, 0), red);
    const double zoom = camera_get_view_width() / gui_width;
    gpu_set_blendmode(Blend::subtract);
    for (int slot = 0; slot < players().count; ++slot) {
        const Vec2 fell = eye->places[static_cast<std::size_t>(slot)];
        const Vec2 at{(fell.x - camera_get_view_x()) / zoom, (fell.y - camera_get_view_y()) / zoom};
        for (const double size : {760, 480}) draw_soft(at, size, size, c_white, 1);
    }
    gpu_set_blendmode(Blend::normal);
    matrix_reset();
    surface_reset_target();
}

void objExpdFail::draw_gui() {
    if (beginTmr.running()) return;
    paint_veil();
    draw_surface_stretched(veil, 0, 0, gui_width, gui_height);

    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_title();
    draw_end();

    if (gt(optsA, 0)) draw_rows({middle, gui_height * 0.82}, optsA, Color{0xB0B0B0});
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_set_alpha(1);
}

// How it came, and that nothing is lost.
void objExpdFail::draw_end() const {
    if (lt(letter, letters)) return;
    const auto line = [](double y, std::string_view text, Color colour) {
        write_on_plate({middle, y}, text, {.colour = colour, .side = HAlign::centre});
    };
    if (!game_flow().lastEnd.empty()) line(356, game_flow().lastEnd, c_white);
    for (const objItemWep& weapon : instances<objItemWep>())
        if (weapon.lostBy >= 0) return line(404, "Your weapons lie where you fell", c_yellow);
}

// On a piece of road, as the game's own title. The next letter comes as four rings of red copies, which close
// in on its place.
void objExpdFail::draw_title() {
    constexpr double y = 220, size = 1.3;
    draw_sprite_ext(spr::title_road, 0, middle, y, 1, 1, 0, c_white, std::min(1.0, letter));
    draw_set_font(fnt::font_title);
    const double letter_distance = string_width("A") * 1.5;
    const double first = middle - (letters - 1) * 0.5 * letter_distance;
    if (lt(letter, letters)) {
        const double whole = std::floor(letter + tolerance);
        const double x = first + letter_distance * whole;
        const std::string_view next = title.substr(static_cast<std::size_t>(whole), 1);
        draw_set_colour(c_red);
        draw_set_alpha(blackA);
        for (int ring = 0; ring < 4; ++ring) {
            const double d = (8 + 16 * ring) * (1 - (letter - whole));
            for (const auto& [right, down] :
                 {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, -1}, {-1, -1}, {-1, 1}, {1, 1}})
                draw_text_transformed(x + right * d, y + down * d, next, size, size, 0);
        }
    }
    const double left = first - string_width(title.substr(0, 1)) * size * 0.5,
                 right = first + (letters - 1) * letter_distance +
                         string_width(title.substr(title.size() - 1)) * size * 0.5;
    const double width = right - left;
    const double line_x = std::min(slide - middle - width * 0.5, (left + right) * 0.5);
    const double line_y = y + string_height("A") * 0.565;
    draw_sprite_ext(spr::px_centre, 0, line_x, line_y, width, 6, 0, c_red, 1);
    const Lettering solid{fnt::font_title, size, 10, c_white, c_white};
    for (int i = 0; i < round_even(letter); ++i)
        draw_solid(solid, first + i * letter_distance, y, title.substr(i, 1), 1);
}

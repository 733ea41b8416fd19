#include "ui/life_over.h"

#include <algorithm>
#include <cmath>
#include <string_view>

#include "effects/lettering.h"
#include "effects/wipes.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/maths.h"
#include "engine/view.h"
#include "fonts.h"
#include "sprites/effects.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/rooms.h"

namespace {
constexpr std::string_view title = "LIFE OVER";
constexpr double letters = title.size();
constexpr double middle = gui_width * 0.5;
constexpr double title_y = gui_height * 0.3;  // whoever lies in the middle of the picture is seen

void draw_soft(Vec2 at, double width, double height, Color colour, double alpha) {
    const double size = sprite_get_width(spr::light_soft);
    draw_sprite_ext(spr::light_soft, 0, at.x, at.y, width / size, height / size, 0, colour, alpha);
}

// The world is dark by now. Only those who fell keep their colours, in a last light.
void draw_fallen(double alpha) {
    const Rect view = world_view().rect();
    const double scale = gui_width / (view.right - view.left);
    const auto on_screen = [&](const DrawRecord& part) {
        return Vec2{(part.x - view.left) * scale, (part.y - view.top) * scale};
    };
    for (const DrawRecord& part : game_flow().fallen)
        draw_soft(on_screen(part), 420, 420, make_colour_rgb(255, 214, 160), 0.12 * alpha);
    for (DrawRecord part : game_flow().fallen) {
        const Vec2 at = on_screen(part);
        part.x = at.x, part.y = at.y;
        part.xscale *= scale, part.yscale *= scale;
        draw_inked({.edge = 1, .line = 2, .colour = {0, 0, 0, alpha}},
                   sprite_get_texture(part.sprite, part.frame), part.xscale);
        draw_record(part, alpha);
    }
    shader_reset();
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
    if (lt(optsA, 1)) {
        optsA += 0.05 * gs;
    } else {
        input.read();
        move();
        if (input.confirm) choose(sel);
    }
}

std::vector<MenuRow> objExpdFail::rows() {
    const auto leave = [this](auto way) {
        return [this, way] {
            way();
            instance_destroy(*this);
        };
    };
    return {{"Retry", leave([] { fade_to_respawn(); })},
            {"Restart (New Map)", leave([] { fade_to(rooms.game); })},
            {"Quit", leave([] { fade_to(rooms.base); })}};
}

void objExpdFail::draw_gui() {
    if (beginTmr.running()) return;
    draw_set_colour(c_black);
    draw_set_alpha(blackA);
    draw_rectangle(0, 0, gui_width, gui_height, false);

    // Blood rises at the edges, and behind the words the world sinks into the dark.
    for (const double edge : {0.0, double{gui_width}})
        draw_soft({edge, gui_height * 0.5}, 1100, 1900, make_colour_rgb(140, 0, 0), 0.5 * letter / letters);
    draw_soft({middle, title_y}, 2400, 640, c_black, 0.7 * letter / letters);

    draw_fallen(letter / letters);

    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_set_font(fnt::font_title);
    draw_title(string_width("A") * 1.5);

    if (gt(optsA, 0)) draw_rows({middle, gui_height * 0.76}, optsA, Color{0xB0B0B0});
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_set_alpha(1);
}

// The next letter comes as four rings of red copies, which close in on its place.
void objExpdFail::draw_title(double letter_distance) {
    const double y = title_y;
    const double first = middle - (letters - 1) * 0.5 * letter_distance;
    if (lt(letter, letters)) {
        const double whole = std::floor(letter + tolerance);
        const double x = first + letter_distance * whole;
        const std::string_view next = title.substr(static_cast<std::size_t>(whole), 1);
        draw_set_colour(c_red);
        for (int ring = 0; ring < 4; ++ring) {
            const double d = (8 + 16 * ring) * (1 - (letter - whole));
            for (const auto& [right, down] :
                 {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, -1}, {-1, -1}, {-1, 1}, {1, 1}})
                draw_text(x + right * d, y + down * d, next);
        }
    }
    const double width = string_width(title);
    const double line_x = std::min(slide - middle - width * 0.5, middle);
    const double line_y = y + string_height("A") * 0.6;
    draw_soft({line_x, line_y}, 2.4 * width, 300, make_colour_rgb(190, 0, 0), 0.5);
    draw_sprite_ext(spr::px_centre, 0, line_x, line_y, width, 6, 0, c_red, 1);
    const Lettering solid{.font = fnt::font_title, .thickness = 8, .top = c_white, .bottom = Color{0x404040}};
    for (int i = 0; i < round_even(letter); ++i)
        draw_solid(solid, first + i * letter_distance, y, title.substr(i, 1), 1);
}

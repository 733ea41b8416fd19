#include "effects/lettering.h"

#include <algorithm>
#include <cmath>

#include "effects/plate.h"
#include "engine/game_loop.h"

void write(Vec2 at, const Text& text, const Letters& letters) {
    draw_set_font(letters.font);
    draw_set_halign(letters.side);
    draw_set_valign(VAlign::middle);
    draw_set_colour(letters.colour);
    draw_set_alpha(letters.alpha);
    draw_inked({.edge = 0, .line = 2, .colour = {0, 0, 0, letters.alpha}}, font_get_texture(letters.font),
               letters.size);
    const double width = std::min(letters.size, letters.widest / std::max(1.0, string_width(text)));
    draw_text_transformed(at.x, at.y, text, width, letters.size, 0);
    shader_reset();
    draw_set_alpha(1);
    draw_set_colour(c_white);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}

void write_on_plate(Vec2 at, const Text& text, const Letters& letters) {
    draw_set_font(letters.font);
    const double wide = std::min(string_width(text) * letters.size, letters.widest),
                 high = string_height("A") * letters.size,
                 left = at.x - (letters.side == HAlign::centre ? wide / 2 : 0);
    draw_plate({left - 8, at.y - 0.54 * high, left + wide + 8, at.y + 0.54 * high}, 0.7 * letters.alpha);
    write(at, text, letters);
}

namespace {
struct KeyAndDeed {
    std::string_view key, deed;
    double cap = 0, wide = 0;  // in pixels: of the key, and of both

    KeyAndDeed(std::string_view words, const Letters& letters) {
        constexpr std::string_view dash = " - ";
        constexpr double least = 28, sides = 16, between = 8;
        const std::size_t end = words.find(dash);
        deed = end == words.npos ? words : words.substr(end + dash.size());
        draw_set_font(letters.font);
        if (end != words.npos) {
            key = words.substr(0, end);
            cap = std::max(least, string_width(key) * 0.9 + sides) * letters.size;
            wide = cap + between * letters.size;
        }
        wide += string_width(deed) * letters.size;
    }
};
}  // namespace

double key_width(std::string_view words, const Letters& letters) { return KeyAndDeed(words, letters).wide; }

void write_key(Vec2 at, std::string_view words, const Letters& letters) {
    const KeyAndDeed one(words, letters);
    const double narrow = std::min(1.0, letters.widest / one.wide), wide = one.wide * narrow,
                 left = at.x - (letters.side == HAlign::centre  ? wide / 2
                                : letters.side == HAlign::right ? wide
                                                                : 0);
    Letters rest = letters;
    rest.side = HAlign::right;
    rest.widest = string_width(one.deed) * letters.size * narrow;
    write({left + wide, at.y}, one.deed, rest);
    if (one.key.empty()) return;
    const double cap = one.cap * narrow, half = 14 * letters.size, size = 0.9 * letters.size;
    draw_key({left, at.y - half, left + cap, at.y + half}, letters.alpha, letters.colour);
    constexpr Color dark = make_colour_rgb(14, 16, 22);
    draw_set_font(letters.font);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_text_transformed_colour(left + cap / 2, at.y - 1, one.key, size * narrow, size, 0, dark, dark, dark,
                                 dark, letters.alpha);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}

// Dark copies below make the letters thick.
void draw_solid(const Lettering& look, double x, double y, std::string_view text, double alpha) {
    const Texture letters = font_get_texture(look.font);
    draw_set_font(look.font);
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_inked({.edge = 0, .line = 3, .colour = {0, 0, 0, alpha}}, letters);
    for (int below = look.thickness; below > 0; --below)
        draw_text_transformed(x + below, y + below, text, look.size, look.size, 0);
    draw_inked(look.ink, letters);
    draw_text_transformed_colour(x, y, text, look.size, look.size, 0, look.top, look.top, look.bottom,
                                 look.bottom, alpha);
    draw_set_alpha(1);
    shader_reset();
}

void draw_choice(std::string_view text, double x, double y, double size, Color colour, bool chosen,
                 double alpha, const Ink& edges) {
    const double bob = chosen ? std::sin(current_time() * 0.01) * 2 : 0;
    draw_solid({fnt::font_menu, size, chosen ? 6 : 3, colour, colour, edges}, x, y + bob, text, alpha);
}

// How words are set on the screen: thin lines on plates, and the thick letters of the large menus.
#pragma once

#include "effects/ink.h"
#include "engine/color.h"
#include "engine/draw.h"
#include "fonts.h"

// ---- On a plate

struct Letters {
    Color colour = c_white;
    HAlign side = HAlign::left;
    double size = 1;
    double widest = 1e9;  // the room that they have: longer lines are set narrower
    FontId font = fnt::font_main;
    double alpha = 1;
};
// How solid letters are on a plate that lets the world through: they can still be read.
constexpr double letters_on(double plate) { return 0.75 + 0.25 * plate; }

// `at`: the left end, middle or right end of the line, half way up.
void write(Vec2 at, const Text& text, const Letters& letters = {});
void write_on_plate(Vec2 at, const Text& text, const Letters& letters = {});  // with one as long as it is

// What a key does: "E - Open", with the key as a cap. Words without a key are written as they are.
void write_key(Vec2 at, std::string_view words, const Letters& letters = {});
double key_width(std::string_view words, const Letters& letters = {});  // of all that

// ---- Thick and inked, with edges that catch the light

inline constexpr Ink lit_from_above{
    .edge = 2, .line = 0, .light = {0.8, 0.8, 0.8, 0.8}, .dark = {0.2, 0.2, 0.2, 0.8}, .from = {0, -10000}};

struct Lettering {
    FontId font;
    double size = 1;
    int thickness = 3;
    Color top, bottom;  // of their faces
    Ink ink = lit_from_above;
};
void draw_solid(const Lettering& look, double x, double y, std::string_view text, double alpha);

// One line of a menu. The chosen one is thicker and bobs.
void draw_choice(std::string_view text, double x, double y, double size, Color colour, bool chosen,
                 double alpha, const Ink& edges = lit_from_above);

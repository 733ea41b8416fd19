// The letters of all menus: thick and inked, with edges that catch the light.
#pragma once

#include <string_view>

#include "effects/ink.h"
#include "engine/color.h"
#include "engine/ids.h"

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

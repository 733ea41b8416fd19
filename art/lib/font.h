// Letters for the game, painted from an outline font.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

#include "art/lib/sprite.h"

struct PaintedFont {
    std::string name;
    float line_height = 0;
    float density = 1;                 // texels for each pixel
    std::vector<PaintedFrame> glyphs;  // from FontInfo::first_code on; empty where the font has no letter
    std::vector<float> advances;
};

PaintedFont paint_font(const FontRow& row, const std::filesystem::path& font_folder);

// The rows of art/sprites.tsv and art/fonts.tsv: the one source of truth for what every sprite is.
#pragma once
#include <filesystem>
#include <string>
#include <vector>

enum class Page {
    shared,  // an atlas page, with 8 px of clear margin
    own,     // a texture of its own that repeats: seamless and tiled pictures
    bare,    // an atlas page without margin, for one-pixel and line sprites that are stretched a lot
    none     // never drawn: a shape that only collides
};

struct SpriteRow {
    std::string name, folder, companion, text;
    int frames = 1;
    int width = 0, height = 0;         // world pixels
    float origin_x = 0, origin_y = 0;  // from the upper left corner
    float texels_x = 1, texels_y = 1;  // for each world pixel
    Page page = Page::shared;
    enum class Mask { none, box, circle, precise } mask = Mask::none;
    float circle_radius = 0;  // round the origin
    bool normals = false;     // every second frame is the normal map of the one before it
    bool tinted = false, shine = false;

    float margin() const { return page == Page::shared ? 8.f : 0.f; }
};

struct FontRow {
    std::string name, file, glyphs;
    float line_height = 0;
};

// Errors name the file, the row and what is wrong with it.
std::vector<SpriteRow> read_sprite_rows(const std::filesystem::path& file);
std::vector<FontRow> read_font_rows(const std::filesystem::path& file);

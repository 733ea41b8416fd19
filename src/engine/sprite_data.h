// What the game knows of its pictures without any graphics: sizes, origins, masks, and where each frame and
// each letter lies on the texture pages. The art tools write it (see docs/art.md), everybody else reads it.
// All lengths are world pixels, measured from the sprite's origin, y down.
#pragma once
#include <array>
#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/blocks.h"
#include "engine/ids.h"

// How far a picture is empty at its corners, along the sides that meet there: as a share of them, at most
// half. Top left, top right, bottom right, bottom left.
struct EmptyCorner {
    float across = 0, down = 0;
};
using EmptyCorners = std::array<EmptyCorner, 4>;

// A rectangle of the world and the part of a texture page that fills it. It holds the clear margin that
// effects paint into (8 px for sprites, 4 px for letters), and leaves out what is empty beyond that. So it is
// not the frame's size: that is SpriteInfo's. A one-pixel sprite has u0 = u1 and v0 = v1, the middle of its
// texel.
struct TextureQuad {
    int page = -1;  // -1: nothing to draw
    float left = 0, top = 0, right = 0, bottom = 0;
    float u0 = 0, v0 = 0, u1 = 0, v1 = 0;
    EmptyCorners empty;
};

struct MaskPoint {
    float x = 0, y = 0;
};

// Convex, its corners clockwise on the screen.
struct MaskPolygon {
    int corner_count = 0;
    std::array<MaskPoint, 8> corners{};
};

// The exact shape that collides. The edges hold for every kind (all 0 without a mask): a circle fills them, a
// box is them and has its four corners as a polygon too. So there are two shapes to test: circle and convex
// polygon.
struct MaskShape {
    enum class Kind : std::uint8_t { none, box, circle, polygons };
    Kind kind = Kind::none;
    float left = 0, top = 0, right = 0, bottom = 0;
    std::vector<MaskPolygon> polygons;

    float radius() const { return (right - left) / 2; }
    MaskPoint centre() const { return {(left + right) / 2, (top + bottom) / 2}; }
};

template <class Stream>
void pass(Stream& stream, MaskShape& mask) {
    pass(stream, mask.kind);
    pass(stream, mask.left);
    pass(stream, mask.top);
    pass(stream, mask.right);
    pass(stream, mask.bottom);
    pass(stream, mask.polygons);
}

struct FrameInfo {
    TextureQuad quad;
    MaskShape mask;
};

struct SpriteInfo {
    std::string name;
    float width = 0, height = 0;       // of the frame, margin not counted
    float origin_x = 0, origin_y = 0;  // from the frame's upper left corner
    float density = 1;                 // texels for each world pixel
    bool shine = false;                // highlights stay bright under a tint
    SpriteId companion;                // the sprite that belongs to this one: lying legs to walking legs ...
    std::vector<FrameInfo> frames;     // never empty, except in the info of an empty id
};

// The quads are placed from the upper left corner of the letter's place in its line.
struct GlyphInfo {
    TextureQuad quad;
    float advance = 0;
};

struct FontInfo {
    static constexpr int first_code = 32, last_code = 126;
    std::string name;
    float line_height = 0;
    std::array<GlyphInfo, last_code - first_code + 1> glyphs{};

    // Characters that the font lacks are as wide as a space and draw nothing.
    const GlyphInfo& glyph(char character) const {
        const auto code = static_cast<unsigned char>(character);
        return glyphs[code < first_code || code > last_code ? 0 : code - first_code];
    }
};

struct PageInfo {
    int width = 0, height = 0;
    bool repeat = false;  // a seamless picture that fills its page: sprites that are tiled
};

struct SpriteTable {
    std::vector<SpriteInfo> sprites;  // at the place of its SpriteId; places between have no frames
    std::vector<FontInfo> fonts;
    std::vector<PageInfo> pages;
};

// Both throw std::runtime_error with a message for people.
SpriteTable read_sprite_table(const std::filesystem::path& folder);
void write_sprite_table(const std::filesystem::path& folder, const SpriteTable& table);

// A page as graphics cards read it: rows of blocks from the top, those of the page itself and then of copies
// that are ever smaller by half.
constexpr int smallest_copy = 4;  // halved so often, pictures still have a clear texel between them
inline int blocks_along(int pixels) { return (pixels + 3) / 4; }
void read_sprite_page(const std::filesystem::path& folder, const PageInfo& page, int number,
                      std::vector<Block>& blocks);
// Its pixels come in rows from the top, 4 bytes each (red, green, blue, alpha), colour not multiplied by
// alpha.
void write_sprite_page(const std::filesystem::path& folder, const PageInfo& page, int number,
                       const std::vector<std::uint8_t>& pixels);

// The running game's table: loaded once, then read from everywhere. Before that, and for an empty id, the
// answers are an empty info.
void load_sprite_data(const std::filesystem::path& folder);
const SpriteTable& sprite_data();
const SpriteInfo& sprite_info(SpriteId sprite);
const FontInfo& font_info(FontId font);
SpriteId sprite_by_name(std::string_view name);
SpriteId white_pixel();  // shapes and clearings are made of it: without it no graphics start

// The frame that shows for an image index: rounded down, then wrapped, also below 0 and past the end.
const FrameInfo& sprite_frame(const SpriteInfo& sprite, double image_index);

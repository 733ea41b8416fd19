/*
 * Turns the letters of an outline font into frames of white texels whose alpha is the letter's
 * coverage. paint_font loads the file, fixes one scale for all letters and walks the codes in
 * order, and paint_glyph rasterises one letter at a time. Glyphs and advances grow together, so
 * code minus FontInfo::first_code finds a letter in both.
 */
#include "art/lib/font.h"

#include <stb_truetype.h>

#include <fstream>
#include <iterator>
#include <stdexcept>

namespace {

constexpr int margin = 8;  // clear pixels round each letter: outlines are painted there while drawing

// Without an outline, as for a space, the box is empty and so is the frame. The box is measured
// from the baseline with y growing downwards; adding the rounded baseline makes top count from the
// top of the line.
PaintedFrame paint_glyph(const stbtt_fontinfo& font, int glyph, float scale, float density, float baseline) {
    PaintedFrame frame;
    int left = 0, top = 0, right = 0, bottom = 0;
    stbtt_GetGlyphBitmapBox(&font, glyph, scale, scale, &left, &top, &right, &bottom);
    if (right <= left || bottom <= top) return frame;
    // The margin is in pixels and the frame in texels: 16 texels at density 2.
    const int border = int(margin * density);
    const int width = right - left, height = bottom - top;
    std::vector<unsigned char> cover(std::size_t(width) * height);
    stbtt_MakeGlyphBitmap(&font, cover.data(), width, height, width, scale, scale, glyph);

    frame.width = width + 2 * border;
    frame.height = height + 2 * border;
    frame.left = left - border;
    frame.top = top + int(std::lround(baseline)) - border;
    // Clear texels are white too, so that blending neighbours at a letter's edge brings in no dark
    // fringe.
    frame.pixels.assign(std::size_t(frame.width) * frame.height * 4, 255);
    for (std::size_t i = 3; i < frame.pixels.size(); i += 4) frame.pixels[i] = 0;
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            frame.pixels[(std::size_t(y + border) * frame.width + x + border) * 4 + 3] =
                cover[std::size_t(y) * width + x];
    return frame;
}

}  // namespace

PaintedFont paint_font(const FontRow& row, const std::filesystem::path& font_folder) {
    const std::filesystem::path file = font_folder / row.file;
    std::ifstream in(file, std::ios::binary);
    const std::vector<char> bytes(std::istreambuf_iterator<char>(in), {});
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    stbtt_fontinfo font;
    // A file that did not open leaves bytes empty and ends here as well. The font keeps pointing
    // into bytes, which must therefore outlive all calls that use it.
    if (bytes.empty() || !stbtt_InitFont(&font, data, 0))
        throw std::runtime_error(file.string() + ": the font for " + row.name + " cannot be read");

    // Lines below 64 pixels get two texels per pixel: a height of 32 is rasterised at 64.
    PaintedFont painted{row.name, row.line_height, row.line_height < 64 ? 2.f : 1.f, {}, {}};
    const float scale = stbtt_ScaleForPixelHeight(&font, row.line_height * painted.density);
    int ascent = 0;
    stbtt_GetFontVMetrics(&font, &ascent, nullptr, nullptr);

    // Widths come in font units; scale makes them texels, and density brings them back to pixels.
    const auto advance = [&](int code) {
        int width = 0;
        stbtt_GetCodepointHMetrics(&font, code, &width, nullptr);
        return float(width) * scale / painted.density;
    };
    float digit = 0;  // digits are equally wide, so that counters do not tremble
    for (int code = '0'; code <= '9'; ++code) digit = std::max(digit, advance(code));

    // Letters that are not wanted still get an empty frame and an advance, or later ones would
    // slip to a wrong index.
    for (int code = FontInfo::first_code; code <= FontInfo::last_code; ++code) {
        const bool is_digit = code >= '0' && code <= '9';
        const bool wanted = row.glyphs.empty() || row.glyphs.find(char(code)) != std::string::npos;
        PaintedFrame glyph;
        if (wanted)
            glyph = paint_glyph(font, stbtt_FindGlyphIndex(&font, code), scale, painted.density,
                                float(ascent) * scale);
        // Centres the digit in the shared width, in texels: an advance of 10 in a width of 14 at
        // density 2 moves it by 4.
        if (is_digit) glyph.left += int(std::lround((digit - advance(code)) / 2 * painted.density));
        painted.glyphs.push_back(std::move(glyph));
        painted.advances.push_back(is_digit ? digit : advance(wanted ? code : ' '));
    }
    return painted;
}

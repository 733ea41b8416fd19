#include <algorithm>

#include "engine/batch.h"
#include "engine/sprite_data.h"

void draw_set_font(FontId font) { batch().state.font = font; }
void draw_set_halign(HAlign align) { batch().state.halign = align; }
void draw_set_valign(VAlign align) { batch().state.valign = align; }

double string_width(const Text& text) {
    const FontInfo& font = font_info(batch().state.font);
    double width = 0;
    for (const char character : text.view()) width += font.glyph(character).advance;
    return width;
}

double string_height(const Text&) { return font_info(batch().state.font).line_height; }

Texture font_get_texture(FontId font) {
    const ReadyQuad* letter = ready_glyph(font, 'A', false);
    if (!letter) letter = ready_glyph(font, '0', false);  // the clock has digits only
    return letter ? letter->texture : Texture();
}

void draw_text(double x, double y, const Text& text) { draw_text_transformed(x, y, text, 1, 1, 0); }

void draw_text_transformed(double x, double y, const Text& text, double xscale, double yscale, double angle) {
    const DrawState& state = batch().state;
    const Color c = state.colour;
    draw_text_transformed_colour(x, y, text, xscale, yscale, angle, c, c, c, c, state.alpha);
}

void draw_text_colour(double x, double y, const Text& text, Color top_left, Color top_right,
                      Color bottom_right, Color bottom_left, double alpha) {
    draw_text_transformed_colour(x, y, text, 1, 1, 0, top_left, top_right, bottom_right, bottom_left, alpha);
}

void draw_text_transformed_colour(double x, double y, const Text& text, double xscale, double yscale,
                                  double angle, Color top_left, Color top_right, Color bottom_right,
                                  Color bottom_left, double alpha) {
    Batch& b = batch();
    if (!b.running() || alpha <= 0) return;
    const FontInfo& font = font_info(b.state.font);
    const double width = string_width(text), height = font.line_height;
    const bool flat = top_left == top_right && top_left == bottom_left && top_left == bottom_right;
    const std::uint32_t one_colour = b.packed(top_left, alpha);
    const auto colour_at = [&](double across, double down) {
        if (flat) return one_colour;
        const double u = std::clamp(across / width, 0.0, 1.0), v = std::clamp(down / height, 0.0, 1.0);
        return b.packed(
            merge_colour(merge_colour(top_left, top_right, u), merge_colour(bottom_left, bottom_right, u), v),
            alpha);
    };

    const Matrix line = matrix_build(x, y, angle, xscale, yscale);
    const double start = b.state.halign == HAlign::left     ? 0
                         : b.state.halign == HAlign::centre ? -width / 2
                                                            : -width;
    const double top = b.state.valign == VAlign::top      ? 0
                       : b.state.valign == VAlign::middle ? -height / 2
                                                          : -height;
    double pen = 0;
    for (const char character : text.view()) {
        if (const ReadyQuad* glyph = ready_glyph(b.state.font, character, b.reaches_out())) {
            const double left = pen + glyph->left, right = pen + glyph->right;
            b.add(*glyph, combined(line, matrix_build(start + pen, top, 0, 1, 1)),
                  {colour_at(left, glyph->top), colour_at(right, glyph->top), colour_at(right, glyph->bottom),
                   colour_at(left, glyph->bottom)});
        }
        pen += font.glyph(character).advance;
    }
}

/*
 * Draws shapes into a grid of samples finer than the texels, each with colour, height, gloss,
 * glow, tint and alpha. Putting a shape adds material and is what makes samples opaque; painting
 * and embossing only change what is already there, so they have to come after it. Every operation
 * visits the samples within a shape's bounds and weighs its effect by how far the shape covers
 * them.
 */
#include "art/lib/canvas.h"

#include <array>
#include <cmath>

Canvas::Canvas(const SpriteRow& row) {
    // Then shapes, origin and margin are measured in texels instead of the sprite's pixels, and a
    // unit is equally long both ways even if the densities differ.
    const bool in_texels = row.texels_x != row.texels_y || row.page == Page::bare;
    const float unit_x = in_texels ? row.texels_x : 1, unit_y = in_texels ? row.texels_y : 1;
    const float margin = row.margin();
    samples_per_pixel = (in_texels ? 1 : row.texels_x) * samples_per_texel;
    origin_x = row.origin_x * unit_x + margin;
    origin_y = row.origin_y * unit_y + margin;
    width = int(std::lround((float(row.width) * unit_x + 2 * margin) * samples_per_pixel));
    height = int(std::lround((float(row.height) * unit_y + 2 * margin) * samples_per_pixel));
    samples.resize(std::size_t(width) * height);
}

Canvas::Canvas(float w, float h, float texels_per_pixel)
    : width(int(std::lround(w * texels_per_pixel)) * samples_per_texel),
      height(int(std::lround(h * texels_per_pixel)) * samples_per_texel),
      samples_per_pixel(texels_per_pixel * samples_per_texel),
      origin_x(w / 2),
      origin_y(h / 2),
      samples(std::size_t(width) * height) {}

void Canvas::put(const Shape& shape, const Material& material) {
    constexpr float ink_share = .30f;  // of its colour that a part keeps in its ink line
    each(shape.bounds, [&](float x, float y, Sample& s) {
        const float distance = shape.distance(x, y), covered = cover(distance);
        if (covered <= 0) return;
        float top = material.height;
        if (material.bevel > 0) {
            // The edge is rounded like a quarter of an ellipse: lowest at the rim, flat from one
            // bevel inward. With height 10, bevel 4 and drop 5, a point 2 inside gets about 9.3.
            const float to_flat = 1 - saturate(-distance / material.bevel);
            top -= material.drop * (1 - std::sqrt(std::max(0.f, 1 - to_flat * to_flat)));
        }
        Colour colour = material.colour;
        if (material.ink > 0) {
            const float line = smoothstep(-material.ink - .3f, -material.ink + .3f, distance);
            colour = mix(colour, colour * ink_share, line);
        }
        // Over a half covered sample, a half covering shape gives alpha .75 and a weight of 2/3.
        // On an empty sample the weight is 1, so nothing of its old values shows through.
        const float alpha = covered + s.alpha * (1 - covered), t = covered / alpha;
        s.height = s.alpha <= 0 ? top : mix(s.height, top, t);
        s.colour = mix(s.colour, colour, t);
        s.gloss = mix(s.gloss, material.gloss, t);
        s.glow = mix(s.glow, material.glow, t);
        s.tint = mix(s.tint, material.tint, t);
        s.alpha = alpha;
    });
}

void Canvas::paint(const Shape& shape, Colour colour, const Brush& brush) {
    // Grown by the soft edge, which would otherwise be cut off at the bounds.
    each(grow(shape, brush.soft).bounds, [&](float x, float y, Sample& s) {
        if (s.alpha <= 0) return;
        const float distance = shape.distance(x, y);
        const float covered =
            brush.soft > 0 ? 1 - smoothstep(-brush.soft, brush.soft, distance) : cover(distance);
        const float t = covered * brush.strength;
        if (t <= 0) return;
        s.colour = mix(s.colour, colour, t);
        // A negative value in the brush leaves the property as it is.
        if (brush.gloss >= 0) s.gloss = mix(s.gloss, brush.gloss, t);
        if (brush.glow >= 0) s.glow = mix(s.glow, brush.glow, t);
        if (brush.tint >= 0) s.tint = mix(s.tint, brush.tint, t);
    });
}

void Canvas::emboss(const Shape& shape, float by, float bevel, float darken) {
    each(shape.bounds, [&](float x, float y, Sample& s) {
        const float distance = shape.distance(x, y), covered = cover(distance);
        if (covered <= 0 || s.alpha <= 0) return;
        s.height += by * covered * (bevel > 0 ? saturate(-distance / bevel) : 1);
        s.colour = s.colour * (1 - darken * covered);
    });
}

void Canvas::line(Point from, Point to, float half_width, float depth, float darken) {
    // The bevel equals the half width, so the full depth is reached only along the middle.
    emboss(capsule(from, to, half_width), -depth, half_width, darken);
}

void stripes(Canvas& canvas, const Shape& shape, Colour light, Colour dark, float width) {
    canvas.each(shape.bounds, [&](float x, float y, Sample& s) {
        const float covered = canvas.cover(shape.distance(x, y));
        // The 4096 keeps the sum positive, as fmod would return negative remainders and widen a
        // stripe at the origin.
        const bool on = std::fmod(x + y + 4096, 2 * width) < width;
        s.colour = mix(s.colour, on ? light : dark, covered);
    });
}

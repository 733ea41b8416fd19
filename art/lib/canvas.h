// The canvas holds, for every point, how high it is and what it is made of; shade() turns that into a
// picture. Painting goes from the ground up: what is put later lies on top.
#pragma once
#include <vector>

#include "art/lib/picture.h"
#include "art/lib/shape.h"
#include "art/lib/table.h"

// What a shape is made of. Heights are world pixels; only differences to what lies beside it matter.
struct Material {
    Colour colour = grey(.5f);
    float height = 1;
    float bevel = 0, drop = 0;  // the edge is rounded over this width, and falls by this depth
    float ink = 0;              // width of the dark line along its edge
    float gloss = 0;            // 1: lacquer, steel
    float glow = 0;             // 1: keeps its colour whatever the light does to it
    float tint = 0;             // 1: belongs to the part that the game colours
};

// Colour laid on what is already there. Values below 0 leave it as it is.
struct Brush {
    float strength = 1;
    float soft = 0;  // width over which the edge fades, to both sides
    float gloss = -1, glow = -1, tint = -1;
};

struct Sample {
    Colour colour;
    float height = 0, alpha = 0, gloss = 0, glow = 0, tint = 0;
};

class Canvas {
public:
    // The frame of a sprite with its clear margin: 0, 0 is the sprite's origin. Rows that give their texels
    // as a size, like 64x8, are painted in texels.
    explicit Canvas(const SpriteRow& row);
    // A free piece of canvas, 0, 0 in its middle.
    Canvas(float width, float height, float texels_per_pixel);

    void put(const Shape& shape, const Material& material);
    void paint(const Shape& shape, Colour colour, const Brush& brush = {});
    // Raises (or with a height below 0 cuts) what is there, and darkens it.
    void emboss(const Shape& shape, float height, float bevel = .8f, float darken = 0);
    // A panel gap, a seam, a strand of hair.
    void line(Point from, Point to, float half_width = .45f, float depth = .7f, float darken = .45f);

    // A free formula for each point: void(float x, float y, Sample& sample).
    template <class Formula>
    void each(const Bounds& bounds, const Formula& formula) {
        const auto index = [this](float at, float origin) { return int((at + origin) * samples_per_pixel); };
        const int left = std::max(0, index(bounds.left, origin_x) - 1);
        const int right = std::min(width - 1, index(bounds.right, origin_x) + 1);
        const int top = std::max(0, index(bounds.top, origin_y) - 1);
        const int bottom = std::min(height - 1, index(bounds.bottom, origin_y) + 1);
        for (int j = top; j <= bottom; ++j)
            for (int i = left; i <= right; ++i)
                formula((float(i) + .5f) / samples_per_pixel - origin_x,
                        (float(j) + .5f) / samples_per_pixel - origin_y, samples[std::size_t(j) * width + i]);
    }
    template <class Formula>
    void each(const Formula& formula) {
        each({-1e6f, -1e6f, 1e6f, 1e6f}, formula);
    }
    // White light that needs no shading: float(float x, float y) is its strength, 0 to 1.
    template <class Strength>
    void light(const Strength& strength) {
        each([&](float x, float y, Sample& s) { s = {{1, 1, 1}, 1, saturate(strength(x, y)), 0, 1}; });
    }
    // How much of a sample a shape covers, from its distance there.
    float cover(float distance) const { return saturate(.5f - distance * samples_per_pixel); }

    static constexpr int samples_per_texel = 2;  // in each direction
    int width = 0, height = 0;                   // in samples
    float samples_per_pixel = 1;
    float origin_x = 0, origin_y = 0;
    std::vector<Sample> samples;
};

// Slanted warning stripes over what is there.
void stripes(Canvas& canvas, const Shape& shape, Colour light, Colour dark, float width = 8);

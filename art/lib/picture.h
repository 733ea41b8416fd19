// A finished painting: colours already multiplied by their alpha, so that pictures blend and scale cleanly.
#pragma once
#include <cstdint>
#include <filesystem>
#include <vector>

#include "art/lib/colour.h"

struct Texel {
    Colour colour;
    float alpha = 0;
};

inline Texel operator*(Texel t, float k) { return {t.colour * k, t.alpha * k}; }
inline Texel operator+(Texel a, Texel b) { return {a.colour + b.colour, a.alpha + b.alpha}; }
// The upper one over the lower one.
inline Texel over(Texel upper, Texel lower) { return upper + lower * (1 - upper.alpha); }

struct Picture {
    int width = 0, height = 0;
    std::vector<Texel> texels;

    Picture() = default;
    Picture(int w, int h, Texel fill = {}) : width(w), height(h), texels(std::size_t(w) * h, fill) {}
    Texel& at(int x, int y) { return texels[std::size_t(y) * width + x]; }
    const Texel& at(int x, int y) const { return texels[std::size_t(y) * width + x]; }
    bool holds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
    // Smooth between texels, empty outside.
    Texel sample(float x, float y) const;
};

// Lays a picture over another one, its upper left corner at x, y.
void lay(Picture& on, const Picture& upper, int x, int y);

// 8 bits a channel, colour no longer multiplied by alpha and carried a little way into the clear border, so
// that filtering finds no black there.
std::vector<std::uint8_t> to_bytes(const Picture& picture);
void save_png(const Picture& picture, const std::filesystem::path& file);

// Chance that is the same in every build: the same seed gives the same picture.
#pragma once
#include <cstdint>

#include "art/lib/colour.h"

// 0 to 1, fixed for each place of a grid.
float random_at(int x, int y, int seed);
// Smooth between the places of the grid.
float value_noise(float x, float y, int seed);
// Several octaves of it: 0 to 1, mostly near the middle.
float fractal_noise(float x, float y, int seed, int octaves = 4);

class Random {
public:
    explicit Random(int seed) : state(std::uint32_t(seed) * 747796405u + 77) {}
    float operator()();
    float operator()(float from, float to) { return from + (to - from) * (*this)(); }
    int below(int count) { return std::min(count - 1, int((*this)() * float(count))); }

private:
    std::uint32_t state;
};

// Ground tiles lie beside each other mirrored at random. Such a tile joins if its four borders are alike and
// even about their middle. x and y run from -half to half.
// 1 inside, falling to 0 at the border: for marks that must not reach it.
float inside_tile(float x, float y, float fade, float half = 128);
// Noise for a tile: free inside, near the border one profile that all four sides share.
float tile_noise(float x, float y, int seed, float frequency, float half = 128);
// Quieter: free inside, and even along the border, where mirrored shapes would show.
float calm_noise(float x, float y, int seed, float frequency, float half = 128);
// Noise for a texture that repeats without mirroring: period is in units of the grid.
float repeating_noise(float x, float y, int period, int seed, int octaves = 4);

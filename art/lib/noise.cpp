/*
 * Hashes grid places and seeds into repeatable numbers from 0 up to 1, blends them smoothly within
 * a cell and stacks octaves of that into richer noise. On top of it come variants for ground: some
 * quieten or mirror the noise towards a tile's border so that neighbours join, another wraps the
 * grid so that a texture repeats. Nothing is kept between calls except the state of a Random.
 */
#include "art/lib/noise.h"

namespace {

std::uint32_t scramble(std::uint32_t x) {
    x ^= x >> 16;
    x *= 0x7feb352du;
    x ^= x >> 15;
    x *= 0x846ca68bu;
    return x ^ x >> 16;
}

// A float holds 24 bits exactly, so the result stays below 1.
float fraction(std::uint32_t bits) { return float(bits & 0xffffff) / 16777216.f; }

// Smooth between the corners of one cell; the corner function may wrap the grid.
template <class Corner>
float between(float x, float y, const Corner& corner) {
    // floor, not a plain cast, keeps cells even below zero: -0.25 lies in cell -1, at 0.75 of its
    // width.
    const int left = int(std::floor(x)), top = int(std::floor(y));
    const float fx = smoothstep(0, 1, x - float(left)), fy = smoothstep(0, 1, y - float(top));
    return mix(mix(corner(left, top), corner(left + 1, top), fx),
               mix(corner(left, top + 1), corner(left + 1, top + 1), fx), fy);
}

}  // namespace

float random_at(int x, int y, int seed) {
    return fraction(scramble(std::uint32_t(x) * 73856093u ^ std::uint32_t(y) * 19349663u ^
                             std::uint32_t(seed) * 83492791u));
}

float value_noise(float x, float y, int seed) {
    return between(x, y, [seed](int i, int j) { return random_at(i, j, seed); });
}

float fractal_noise(float x, float y, int seed, int octaves) {
    float sum = 0, weight = .5f, total = 0;
    for (int i = 0; i < octaves; ++i) {
        sum += weight * value_noise(x, y, seed + i * 17);
        total += weight;
        weight /= 2;
        x *= 2.03f;  // not 2: the octaves' grids must not meet
        y *= 2.03f;
    }
    // Four octaves weigh .9375 together; dividing brings the range back to 0 to 1. octaves must be
    // at least 1, or this is 0 / 0.
    return sum / total;
}

float repeating_noise(float x, float y, int period, int seed, int octaves) {
    float sum = 0, weight = .5f, total = 0;
    for (int i = 0; i < octaves; ++i) {
        // % keeps the sign, hence the second step: with period 4, -1 becomes 3.
        const auto wrap = [period](int k) { return (k % period + period) % period; };
        sum +=
            weight * between(x, y, [&](int u, int v) { return random_at(wrap(u), wrap(v), seed + i * 17); });
        total += weight;
        weight /= 2;
        // Exactly 2 here, so that the doubled period still fits the same stretch.
        x *= 2;
        y *= 2;
        period *= 2;
    }
    return sum / total;
}

float Random::operator()() {
    // The added constant matters: scramble(0) is 0, so a state of 0 would never leave it.
    state = scramble(state + 0x9e3779b9u);
    return fraction(state);
}

float inside_tile(float x, float y, float fade, float half) {
    return smoothstep(0, fade, half - std::fabs(x)) * smoothstep(0, fade, half - std::fabs(y));
}

float tile_noise(float x, float y, int seed, float frequency, float half) {
    // Each border sees the same line of noise, mirrored about its middle; towards a corner the two blend.
    const float to_side = half - std::fabs(x), to_end = half - std::fabs(y);
    const auto profile = [&](float along) {
        return fractal_noise(std::fabs(along) * frequency, 3.7f, seed, 2);
    };
    // The 2 avoids dividing by zero on the border. In a corner both weights and both profiles are
    // equal, so no seam appears.
    const float side = 1 / ((to_side + 2) * (to_side + 2)), end = 1 / ((to_end + 2) * (to_end + 2));
    const float border = (profile(y) * side + profile(x) * end) / (side + end);
    return mix(border, fractal_noise(x * frequency, y * frequency, seed, 3), inside_tile(x, y, 34, half));
}

float calm_noise(float x, float y, int seed, float frequency, float half) {
    const float ragged = 12 * fractal_noise(x * .07f + 50, y * .07f + 50, seed + 1, 2);
    const float inside = inside_tile(x, y, 16 + ragged, half);
    // On the border inside is 0, which leaves exactly .5 whatever the seed.
    return .5f + (fractal_noise(x * frequency + 50, y * frequency + 50, seed, 3) - .5f) * inside;
}

// Colours as the painter thinks of them: 0 to 1, light adds up, paint multiplies.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

inline float saturate(float x) { return std::clamp(x, 0.f, 1.f); }
inline float mix(float a, float b, float t) { return a + (b - a) * t; }
// 0 up to a, 1 from b on, smooth between.
inline float smoothstep(float a, float b, float x) {
    const float t = saturate((x - a) / (b - a));
    return t * t * (3 - 2 * t);
}

struct Colour {
    float r = 0, g = 0, b = 0;
    friend bool operator==(Colour, Colour) = default;
};

inline Colour operator*(Colour c, float k) { return {c.r * k, c.g * k, c.b * k}; }
inline Colour operator*(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b}; }
inline Colour operator+(Colour a, Colour b) { return {a.r + b.r, a.g + b.g, a.b + b.b}; }
inline Colour mix(Colour a, Colour b, float t) {
    return {mix(a.r, b.r, t), mix(a.g, b.g, t), mix(a.b, b.b, t)};
}
inline float luminance(Colour c) { return .3f * c.r + .59f * c.g + .11f * c.b; }

constexpr Colour hex(std::uint32_t rgb) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
}
constexpr Colour grey(float value) { return {value, value, value}; }

inline constexpr Colour white{1, 1, 1};
inline constexpr Colour ink = hex(0x11131C);  // the darkest paint; pure black is never used

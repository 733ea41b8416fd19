/*
 * Converts hue, saturation and value to a packed colour, one channel at a time.
 */
#include "engine/color.h"

#include <algorithm>
#include <cmath>

Color make_colour_hsv(double hue, double saturation, double value) {
    const double sixth = std::clamp(hue, 0.0, 255.0) / 255 * 6;
    const double s = std::clamp(saturation, 0.0, 255.0) / 255;
    const double v = std::clamp(value, 0.0, 255.0);
    const auto channel = [&](double shift) {
        // Hue 85 at full saturation: k is 1, 5 and 3, so only green keeps v.
        const double k = std::fmod(shift + sixth, 6.0);
        return v - v * s * std::clamp(std::min(k, 4 - k), 0.0, 1.0);
    };
    return make_colour_rgb(channel(5), channel(3), channel(1));
}

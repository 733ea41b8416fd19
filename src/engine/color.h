// A colour as the game writes it down: red + 256 * green + 65536 * blue. 255 is red, 16711680 blue, and any
// number below 0 means white. Opacity is never part of it.
#pragma once
#include <cstdint>

class Color {
public:
    constexpr Color(int packed = 0xFFFFFF) : packed_(packed < 0 ? 0xFFFFFF : packed & 0xFFFFFF) {}
    constexpr int packed() const { return packed_; }
    friend constexpr bool operator==(Color, Color) = default;

private:
    std::int32_t packed_;
};

inline constexpr Color c_white{0xFFFFFF}, c_black{0}, c_red{0x0000FF}, c_lime{0x00FF00}, c_blue{0xFF0000},
    c_yellow{0x00FFFF}, c_aqua{0xFFFF00}, c_fuchsia{0xFF00FF}, c_orange{0x40A0FF};

constexpr int colour_get_red(Color c) { return c.packed() & 255; }
constexpr int colour_get_green(Color c) { return c.packed() >> 8 & 255; }
constexpr int colour_get_blue(Color c) { return c.packed() >> 16; }

// Channels from 0 to 255: fractions are cut, what lies outside is held at the border.
constexpr Color make_colour_rgb(double red, double green, double blue) {
    const auto channel = [](double v) { return v >= 255 ? 255 : v > 0 ? static_cast<int>(v) : 0; };
    return channel(red) | channel(green) << 8 | channel(blue) << 16;
}

// Hue, saturation and value from 0 to 255.
Color make_colour_hsv(double hue, double saturation, double value);

// Share 0 gives the first colour, 1 the second.
constexpr Color merge_colour(Color from, Color to, double share) {
    const auto mix = [share](int a, int b) { return a + (b - a) * share; };
    return make_colour_rgb(mix(colour_get_red(from), colour_get_red(to)),
                           mix(colour_get_green(from), colour_get_green(to)),
                           mix(colour_get_blue(from), colour_get_blue(to)));
}

#include "vehicles/paint.h"

Color get_custom_col(int number) {
    constexpr int greys = 6, hues = 30;
    if (number == 0) return make_colour_rgb(20, 20, 20);  // no paint is quite black
    if (number < greys) {
        const double grey = number * 255.0 / greys;
        return make_colour_rgb(grey, grey, grey);
    }
    const double hue = (number - greys) % hues * 8.5;
    const int row = (number - greys) / hues;
    return make_colour_hsv(hue, row == 1 ? 128 : 255, row == 2 ? 64 : 255);
}

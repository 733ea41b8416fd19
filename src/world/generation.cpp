/*
 * Draws the colour of a world's water.
 */
#include "world/generation.h"

#include "engine/maths.h"

Color draw_water_colour() {
    const Color lagoon = make_colour_rgb(50, 255, 200);
    // Lagoon stands twice among six, so it comes up one time in three.
    return choose(make_colour_rgb(50, 255, 255), lagoon, make_colour_rgb(100, 230, 255),
                  make_colour_rgb(0, 150, 200), make_colour_rgb(50, 100, 255), lagoon);
}

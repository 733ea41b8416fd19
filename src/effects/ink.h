// The game's look for what lies on the screen: panels, maps, words. An ink line runs around them, and their
// edges catch the light.
#pragma once

#include "engine/color.h"
#include "engine/maths.h"
#include "engine/shader.h"

struct Ink {
    struct Tone {
        double r = 0, g = 0, b = 0, a = 1;
    };
    double edge = 1, line = 8;  // widths in pixels of the screen
    Tone light{1, 1, 1, 0.3}, dark{0, 0, 0, 0.5};
    Vec2 from{0, -99999};  // where the light comes from
    Tone colour;           // of the line
};

Ink::Tone tone(Color colour);
Ink::Tone line_round(Color sign);  // on a dark plate: black, but pale if the sign itself is dark

// Until shader_reset. `size`: how large it is drawn.
void draw_inked(const Ink& ink, const Texture& picture, double size = 1);
Ink ink_of_the_hour();  // in the light of the world

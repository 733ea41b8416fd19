#include "effects/ink.h"

#include "world/day_clock.h"

Ink::Tone tone(Color colour) {
    return {colour_get_red(colour) / 255.0, colour_get_green(colour) / 255.0,
            colour_get_blue(colour) / 255.0};
}

Ink::Tone line_round(Color sign) {
    const Ink::Tone own = tone(sign);
    const bool dark = 0.3 * own.r + 0.6 * own.g + 0.1 * own.b < 0.3;
    return dark ? Ink::Tone{0.8, 0.84, 0.9} : Ink::Tone{};
}

void draw_inked(const Ink& ink, const Texture& picture, double size) {
    constexpr ShaderValues<shOutlineLight> set;
    shader_set(shOutlineLight);
    set("colorM", 1, 1, 1);
    set("colorA", 0, 0, 0);
    set("blackwhite", 1);
    set("steps", ink.edge, ink.line);
    set("col_light", ink.light.r, ink.light.g, ink.light.b, ink.light.a);
    set("col_dark", ink.dark.r, ink.dark.g, ink.dark.b, ink.dark.a);
    set("light_pos", ink.from.x, ink.from.y);
    set("outlCol", ink.colour.r, ink.colour.g, ink.colour.b, ink.colour.a);
    set("texel_size", picture.texel_width / size, picture.texel_height / size);
}

Ink ink_of_the_hour() {
    const DayClock& day = day_clock();
    return {.light = {day.elight.r, day.elight.g, day.elight.b, day.elight.a},
            .dark = {day.edark.r, day.edark.g, day.edark.b, day.edark.a},
            .from = {day.elightX, day.elightY}};
}

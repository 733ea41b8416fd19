/*
 * Draws boxes of any size from one sprite by cutting it into nine parts: four corners, four edges
 * and the middle. draw_plate, draw_key and draw_rim differ only in the sprite that they give to
 * draw_stretched, while draw_dot draws two plain circles.
 */
#include "effects/plate.h"

#include <algorithm>

#include "engine/draw.h"
#include "sprites/ui.h"

namespace {
// The corners keep their size where there is room. What lies between them is stretched, or cut short.
void draw_stretched(SpriteId sprite, const Rect& place, double alpha, Color tone) {
    constexpr double corner = 16, across = 40, down = 26;  // of the sprite, from its middle
    // room is the corner's size on the screen: 16, or half the shorter side of a small box, so
    // that corners never overlap. A box of 200 by 40 has room 16, wide 24 and high 4: 48 pixels of
    // the sprite are stretched over 168, but only 8 of its 20 middle rows are used, at their own
    // size.
    const double half_wide = (place.right - place.left) / 2, half_high = (place.bottom - place.top) / 2,
                 room = std::min({corner, half_wide, half_high}),
                 wide = std::min(across - corner, half_wide - room),
                 high = std::min(down - corner, half_high - room);
    const Vec2 from_x[] = {{-across, corner - across}, {-wide, wide}, {across - corner, across}},
               from_y[] = {{-down, corner - down}, {-high, high}, {down - corner, down}};
    const Vec2 x[] = {{place.left, place.left + room},
                      {place.left + room, place.right - room},
                      {place.right - room, place.right}},
               y[] = {{place.top, place.top + room},
                      {place.top + room, place.bottom - room},
                      {place.bottom - room, place.bottom}};
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) {
            // Source and target list their corners in the same order, clockwise from the top left,
            // or the picture would be twisted.
            const auto part = [i, j](const Vec2* across_at, const Vec2* down_at, Vec2(&out)[4]) {
                const auto [left, right] = across_at[i];
                const auto [top, bottom] = down_at[j];
                out[0] = {left, top};
                out[1] = {right, top};
                out[2] = {right, bottom};
                out[3] = {left, bottom};
            };
            Vec2 source[4], target[4];
            part(from_x, from_y, source);
            part(x, y, target);
            draw_sprite_quad(sprite, 0, source, target, {tone, tone, tone, tone}, alpha);
        }
}
}  // namespace

void draw_plate(const Rect& place, double alpha, Color tone) {
    draw_stretched(spr::words_plate, place, alpha, tone);
}
void draw_key(const Rect& place, double alpha, Color tone) {
    draw_stretched(spr::key_cap, place, alpha, tone);
}
void draw_dot(Vec2 at, double size, double alpha) {
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_circle(at.x, at.y, 7 * size, false);
    draw_set_colour(c_white);
    draw_circle(at.x, at.y, 4.5 * size, false);
    // The alpha is shared by later drawing, so it goes back to 1; the colour stays white.
    draw_set_alpha(1);
}

void draw_rim(const Rect& place, double alpha, Color tone) {
    draw_stretched(spr::plate_rim, place, alpha, tone);
}

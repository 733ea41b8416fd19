#include "effects/plate.h"

#include "engine/draw.h"
#include "sprites/ui.h"

namespace {
// The corners keep their size, all between them is stretched.
void draw_stretched(SpriteId sprite, const Rect& place, double alpha, Color tone) {
    constexpr double corner = 16, across = 40, down = 26;  // of the sprite, from its middle
    const double from_x[] = {-across, corner - across, across - corner, across};
    const double from_y[] = {-down, corner - down, down - corner, down};
    const double x[] = {place.left, place.left + corner, place.right - corner, place.right};
    const double y[] = {place.top, place.top + corner, place.bottom - corner, place.bottom};
    for (int i = 0; i < 3; ++i)
        for (int j = 0; j < 3; ++j) {
            const auto corners = [&](const double* across_at, const double* down_at, Vec2(&out)[4]) {
                out[0] = {across_at[i], down_at[j]};
                out[1] = {across_at[i + 1], down_at[j]};
                out[2] = {across_at[i + 1], down_at[j + 1]};
                out[3] = {across_at[i], down_at[j + 1]};
            };
            Vec2 part[4], target[4];
            corners(from_x, from_y, part);
            corners(x, y, target);
            draw_sprite_quad(sprite, 0, part, target, {tone, tone, tone, tone}, alpha);
        }
}
}  // namespace

void draw_plate(const Rect& place, double alpha, Color tone) {
    draw_stretched(spr::words_plate, place, alpha, tone);
}
void draw_dot(Vec2 at, double size, double alpha) {
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_circle(at.x, at.y, 7 * size, false);
    draw_set_colour(c_white);
    draw_circle(at.x, at.y, 4.5 * size, false);
    draw_set_alpha(1);
}

void draw_rim(const Rect& place, double alpha, Color tone) {
    draw_stretched(spr::plate_rim, place, alpha, tone);
}

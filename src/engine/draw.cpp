/*
 * Turns drawing calls into textured quads for the batch that batch() returns. Blend mode, fog,
 * shade, matrix and the like are written into its state first and then announced by
 * state_changed(), so they have to be set before the calls they are meant for. Sprites fetch their
 * frame from ready_frame and draw nothing if the batch is not running, the opacity is 0 or less,
 * or no frame comes back. Shapes go the same way with the white pixel as their picture, and take
 * their opacity from the state.
 */
#include "engine/draw.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "engine/batch.h"
#include "engine/sprite_data.h"

// ---- State

void gpu_set_blendmode(Blend mode) {
    batch().state.blend = mode;
    batch().state_changed();
}

void gpu_set_colourwriteenable(bool red, bool green, bool blue, bool alpha) {
    DrawState& state = batch().state;
    state.red = red;
    state.green = green;
    state.blue = blue;
    state.opacity = alpha;
    batch().state_changed();
}

void gpu_set_fog(bool on, Color colour) {
    batch().state.fog = on;
    batch().state.fog_colour = colour;
    batch().state_changed();
}

void gpu_set_shade(const Shade& shade) {
    batch().state.shade = shade;
    batch().state_changed();
}

void gpu_set_texfilter(bool smooth) {
    batch().state.smooth = smooth;
    batch().state_changed();
}

namespace {

struct Turn {
    double cos, sin;
};

// Good to a millionth, which no picture shows, in a third of the library's time: from the nearest of some
// turns that are known, the rest of the way is almost straight.
constexpr int known_turns = 512;
const std::array<Turn, known_turns> turns = [] {
    std::array<Turn, known_turns> all;
    for (int i = 0; i < known_turns; ++i) {
        const double angle = i * 2 * std::numbers::pi / known_turns;
        all[static_cast<std::size_t>(i)] = {std::cos(angle), std::sin(angle)};
    }
    return all;
}();

Turn turn_by(double degrees) {
    // Large angles are folded first, or the cast to int below could overflow.
    if (std::abs(degrees) > 1e6) degrees = std::fmod(degrees, 360);  // clocks serve as angles, too
    const double way = degrees * (known_turns / 360.0);
    const int whole = static_cast<int>(way);
    // For -1 degree, whole is -1, which as an unsigned number modulo 512 gives 511. This wrap
    // needs known_turns to be a power of two.
    const auto [c, s] = turns[static_cast<std::size_t>(whole) % known_turns];
    // The rest r stays below 0.0123 radians in size, so r itself serves as its sine and k as its
    // cosine; the return adds the two angles.
    const double r = (way - whole) * (2 * std::numbers::pi / known_turns), k = 1 - r * r / 2;
    return {c * k - s * r, s * k + c * r};
}

}  // namespace

Matrix matrix_build(double x, double y, double angle, double xscale, double yscale) {
    // A shortcut: turn_by(0) gives 1 and 0, so the way below would end at the same matrix.
    if (angle == 0) return {xscale, 0, 0, yscale, x, y};
    const auto [c, s] = turn_by(angle);
    return {xscale * c, yscale * s, -xscale * s, yscale * c, x, y};
}

void matrix_set(const Matrix& world) {
    batch().state.world = world;
    batch().state_changed();
}

void matrix_reset() { matrix_set({}); }

// ---- Sprites

namespace {

// A seamless picture, one of whose tiles has its origin at x, y.
void draw_tiled_quad(SpriteId sprite, double frame, const Vec2 (&corners)[4], double x, double y,
                     double xscale, double yscale, Color colour, double alpha) {
    Batch& b = batch();
    // A scale of 0 would make width or height 0, and both are divisors below.
    if (!b.running() || alpha <= 0 || xscale == 0 || yscale == 0) return;
    const ReadyQuad* ready = ready_frame(sprite, frame, false);
    if (!ready || !ready->texture.repeat) return;
    const double width = (ready->right - ready->left) * xscale,
                 height = (ready->bottom - ready->top) * yscale;
    const double left = x + ready->left * xscale, top = y + ready->top * yscale;
    // The same number of whole tiles is taken off all four corners, which leaves a repeating
    // pattern as it is: a first corner at 1000, with tiles of 64 counted from 0, gives 15.625 and
    // becomes 0.625.
    const double first_u = std::floor((corners[0].x - left) / width),
                 first_v = std::floor((corners[0].y - top) / height);  // small numbers stay exact on the card
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        quad.corners[i] = b.corner(corners[i], (corners[i].x - left) / width - first_u,
                                   (corners[i].y - top) / height - first_v);
        quad.colours[i] = b.packed(colour, alpha);
    }
    b.add(ready->texture, quad);
}

}  // namespace

void draw_sprite(SpriteId sprite, double frame, double x, double y) {
    draw_sprite_ext(sprite, frame, x, y, 1, 1, 0, c_white, 1);
}

void draw_sprite_ext(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                     double angle, Color colour, double alpha) {
    Batch& b = batch();
    if (!b.running() || alpha <= 0) return;
    const ReadyQuad* ready = ready_frame(sprite, frame, b.reaches_out());
    if (!ready) return;
    const std::uint32_t packed = b.packed(colour, alpha);
    b.add(*ready, matrix_build(x, y, angle, xscale, yscale), {packed, packed, packed, packed});
}

// The factor scales the recorded opacity for this one drawing; the record stays as it is.
void draw_record(const DrawRecord& r, double alpha_factor) {
    draw_sprite_ext(r.sprite, r.frame, r.x, r.y, r.xscale, r.yscale, r.angle, r.colour,
                    r.alpha * alpha_factor);
}

void draw_sprite_general(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                         double angle, Color top_left, Color top_right, Color bottom_right, Color bottom_left,
                         double alpha) {
    Batch& b = batch();
    if (!b.running() || alpha <= 0) return;
    const ReadyQuad* ready = ready_frame(sprite, frame, b.reaches_out());
    if (!ready) return;
    const SpriteInfo& info = sprite_info(sprite);
    // A frame's edges are counted from the sprite's origin. This shift takes the origin out again,
    // so that x, y is where the top left corner goes: with an origin of 16, 16 the corner at -16,
    // -16 comes to 0, 0.
    const Matrix corner = matrix_build(info.origin_x, info.origin_y, 0, 1, 1);
    b.add(*ready, combined(matrix_build(x, y, angle, xscale, yscale), corner),
          {b.packed(top_left, alpha), b.packed(top_right, alpha), b.packed(bottom_right, alpha),
           b.packed(bottom_left, alpha)});
}

void draw_sprite_quad(SpriteId sprite, double frame, const Vec2 (&part)[4], const Vec2 (&corners)[4],
                      const Color (&colours)[4], double alpha) {
    Batch& b = batch();
    if (!b.running() || alpha <= 0) return;
    const ReadyQuad* ready = ready_frame(sprite, frame, true);
    if (!ready) return;
    // Texture units per sprite pixel. `part` counts from the origin, like the frame's edges: for a
    // frame from -16 to 16 with u0 = 0 and u1 = 0.5, u is 1/64, and a part x of 0 reads at 0.25.
    const double u = (ready->u1 - ready->u0) / (ready->right - ready->left),
                 v = (ready->v1 - ready->v0) / (ready->bottom - ready->top);
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        quad.corners[i] = b.corner(corners[i], ready->u0 + (part[i].x - ready->left) * u,
                                   ready->v0 + (part[i].y - ready->top) * v);
        quad.colours[i] = b.packed(colours[i], alpha);
    }
    b.add(ready->texture, quad);
}

void draw_sprite_tiled_ext(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                           Color colour, double alpha) {
    // The target's corners, as they lie in the coordinates of the verbs, say which part of the pattern shows.
    const Target& target = batch().target();
    const Matrix& t = batch().transform();
    // The determinant, by which the inverse in `place` divides; at 0 the transform flattens
    // everything and has no inverse. With a scale of 2 and a shift of 10, the target's pixel 30
    // comes from 2 * 20 / 4 = 10.
    const double size = t.xx * t.yy - t.xy * t.yx;
    if (size == 0) return;
    const auto place = [&](int across, int down) {
        const double px = across - t.x, py = down - t.y;
        return Vec2{(t.yy * px - t.xy * py) / size, (t.xx * py - t.yx * px) / size};
    };
    draw_tiled_quad(sprite, frame,
                    {place(target.left, target.top), place(target.right, target.top),
                     place(target.right, target.bottom), place(target.left, target.bottom)},
                    x, y, xscale, yscale, colour, alpha);
}

// The pattern hangs on x, y and not on the part, so neighbouring parts drawn with the same x, y
// and scale fit together.
void draw_sprite_tiled_part(SpriteId sprite, double frame, const Rect& part, double x, double y,
                            double xscale, double yscale, Color colour, double alpha) {
    draw_tiled_quad(
        sprite, frame,
        {{part.left, part.top}, {part.right, part.top}, {part.right, part.bottom}, {part.left, part.bottom}},
        x, y, xscale, yscale, colour, alpha);
}

double sprite_get_width(SpriteId sprite) { return sprite_info(sprite).width; }
double sprite_get_height(SpriteId sprite) { return sprite_info(sprite).height; }
double sprite_get_xoffset(SpriteId sprite) { return sprite_info(sprite).origin_x; }
double sprite_get_yoffset(SpriteId sprite) { return sprite_info(sprite).origin_y; }
int sprite_get_number(SpriteId sprite) { return static_cast<int>(sprite_info(sprite).frames.size()); }

Texture sprite_get_texture(SpriteId sprite, double frame) {
    const ReadyQuad* ready = ready_frame(sprite, frame, false);
    return ready ? ready->texture : Texture();
}

// ---- Shapes

void draw_set_colour(Color colour) { batch().state.colour = colour; }
// Like the colour, this is read when a shape is filled and packed into its corners, so
// state_changed is not called.
void draw_set_alpha(double alpha) { batch().state.alpha = alpha; }

namespace {

using Colours = Color[4];

// Plain colour: the one texel of the white pixel, pulled onto four corners.
void fill(const Vec2 (&corners)[4], const Colours& colours) {
    Batch& b = batch();
    if (!b.running() || b.state.alpha <= 0) return;
    const ReadyQuad* white = ready_frame(white_pixel(), 0, false);
    if (!white) return;
    Quad quad;
    for (int i = 0; i < 4; ++i) {
        quad.corners[i] = b.corner(corners[i], white->u0, white->v0);  // one texel, pinned to its middle
        quad.colours[i] = b.packed(colours[i], b.state.alpha);
    }
    b.add(white->texture, quad);
}

void fill(const Vec2 (&corners)[4]) {
    const Color c = batch().state.colour;
    fill(corners, {c, c, c, c});
}

void line(Vec2 from, Vec2 to, double width, Color from_colour, Color to_colour) {
    const double length = point_distance(from, to);
    // Without a length there is no direction, and the next line would divide by 0.
    if (length == 0) return;
    // Half the width, at a right angle to the line: from 0, 0 to 10, 0 with width 2, side is 0, 1
    // and the band covers y from -1 to 1.
    const Vec2 side{(from.y - to.y) / length * width / 2, (to.x - from.x) / length * width / 2};
    fill({from - side, to - side, to + side, from + side}, {from_colour, to_colour, to_colour, from_colour});
}

}  // namespace

void draw_line_width(double x1, double y1, double x2, double y2, double width) {
    const Color c = batch().state.colour;
    line({x1, y1}, {x2, y2}, width, c, c);
}

// The upper and lower line take the corners: no pixel is painted twice.
void draw_rectangle_w(double x1, double y1, double x2, double y2, double width) {
    // The signs follow the order of the corners, so the level lines always grow outwards and the
    // upright ones shrink. From 10, 10 to 50, 30 with width 4, the level lines run from x 8 to 52,
    // the upright ones from y 12 to 28.
    const double across = x2 < x1 ? -width / 2 : width / 2, down = y2 < y1 ? -width / 2 : width / 2;
    draw_line_width(x1 - across, y1, x2 + across, y1, width);
    draw_line_width(x1, y1 + down, x1, y2 - down, width);
    draw_line_width(x1 - across, y2, x2 + across, y2, width);
    draw_line_width(x2, y1 + down, x2, y2 - down, width);
}

void draw_rectangle(double x1, double y1, double x2, double y2, bool outline) {
    const Color c = batch().state.colour;
    draw_rectangle_colour(x1, y1, x2, y2, c, c, c, c, outline);
}

void draw_rectangle_colour(double x1, double y1, double x2, double y2, Color top_left, Color top_right,
                           Color bottom_right, Color bottom_left, bool outline) {
    // Sorted, so that each colour stays at its named corner in whatever order the corners come.
    const double left = std::min(x1, x2), right = std::max(x1, x2), top = std::min(y1, y2),
                 bottom = std::max(y1, y2);
    if (!outline) {
        fill({{left, top}, {right, top}, {right, bottom}, {left, bottom}},
             {top_left, top_right, bottom_right, bottom_left});
        return;
    }
    // One pixel wide, inside the corners; no pixel twice, or half-clear frames get dark corners.
    line({left, top + .5}, {right, top + .5}, 1, top_left, top_right);
    line({right - .5, top + 1}, {right - .5, bottom - 1}, 1, top_right, bottom_right);
    line({right, bottom - .5}, {left, bottom - .5}, 1, bottom_right, bottom_left);
    line({left + .5, bottom - 1}, {left + .5, top + 1}, 1, bottom_left, top_left);
}

void draw_circle(double x, double y, double radius, bool outline) {
    const double size = std::abs(radius);
    // From 16 to 96 parts, and an even number, because the filled circle takes them in pairs:
    // radius 20 gives 40.
    const int parts = std::clamp(static_cast<int>(size), 8, 48) * 2;
    const auto rim = [&](int part, double r) {
        const auto [c, s] = turn_by(part * 360.0 / parts);
        return Vec2{x + r * c, y + r * s};
    };
    if (outline) {
        // A ring of quads, one pixel wide, from the rim inwards.
        for (int i = 0; i < parts; ++i)
            fill({rim(i, size), rim(i + 1, size), rim(i + 1, size - 1), rim(i, size - 1)});
    } else {
        // Each quad joins the centre to three points of the rim and so covers two parts: 20 quads
        // for radius 20.
        for (int i = 0; i < parts; i += 2) fill({{x, y}, rim(i, size), rim(i + 1, size), rim(i + 2, size)});
    }
}

void draw_arrow(double x1, double y1, double x2, double y2, double size) {
    const Vec2 from{x1, y1}, tip{x2, y2};
    const double length = point_distance(from, tip);
    if (length == 0) return;
    const Vec2 way = (tip - from) * (1 / length);
    // The head never reaches back beyond the start; a short arrow keeps its full width there. From
    // 0, 0 to 100, 0 with size 10, the neck is at 90, 0 and side is 0, 5.
    const Vec2 neck = tip - way * std::min(size, length), side = Vec2{-way.y, way.x} * (size / 2);
    draw_line_width(from.x, from.y, neck.x, neck.y, 1);
    // The tip is given twice, which makes the quad a triangle.
    fill({neck - side, tip, tip, neck + side});
}

// Everything that puts sprites, shapes and text into a picture.
//
// Angles are degrees, counter-clockwise; y points down; alpha runs from 0 to 1 and is held there. What is set
// stays set, between calls, events and frames, until somebody sets it again: shader and uniforms, blend mode,
// colour channels, fog, filter, matrix, font, alignment, draw colour and alpha. When a frame ends, all that
// has a default here goes back to it, except for the draw colour.
//
// Sprites that follow each other become one call to the graphics card, whatever their colours, flashes, sway,
// matrix or page. A change of target, blend mode, channels, filter or shader starts a new call: draw in
// groups. Without a graphics card every verb does nothing, quickly, while sizes and widths still answer.
#pragma once
#include <concepts>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/color.h"
#include "engine/ids.h"
#include "engine/maths.h"

// ---- State

enum class Blend {
    normal,    // laid over what is there, by alpha
    add,       // brightens by colour times alpha
    shine,     // the same, but a surface does not get denser by it: lay that back with shSmoke
    subtract,  // takes away by alpha, whatever the colour: cuts holes into a surface
    replace,   // instead of what is there, clear parts included: the quickest for what has none
};
void gpu_set_blendmode(Blend mode);  // default: normal

// Channels that are off keep what they hold. Alpha off: a light tints only what a surface already shows.
void gpu_set_colourwriteenable(bool red, bool green, bool blue, bool alpha);  // default: all on

// On: sprites become flat silhouettes of this colour and keep their alpha.
void gpu_set_fog(bool on, Color colour = c_white);  // default: off

// What is painted into the picture of the world loses so much of its light: to the night where no lamp shines
// (Overlay::lamps), and to shadows of the three layers that surfaces_are_painted noted. So neither needs a
// pass of its own.
struct Shade {
    float night = 0;
    float low = 0, middle = 0, high = 0;
    float red = 0, green = 0, blue = 0;  // what the dark leaves of each colour
    float wet = 0, falls = 0;            // rain lies on all of it, and falls
    float time = 0;                      // in steps
    float left = 0, top = 0,
          pixel = 1;  // the picture's corner in the world, and how much of that a pixel shows
    friend bool operator==(const Shade&, const Shade&) = default;
};
void gpu_set_shade(const Shade& shade);  // default: none

void gpu_set_texfilter(bool smooth);  // default: on; off shows texels as squares

// Scales, then turns, then moves all that is drawn: sprites, shapes, text, surfaces and meshes alike.
struct Matrix {
    double xx = 1, xy = 0, yx = 0, yy = 1, x = 0, y = 0;
};
Matrix matrix_build(double x, double y, double angle, double xscale, double yscale);
void matrix_set(const Matrix& world);
void matrix_reset();  // the default: nothing is changed

// ---- Sprites

// A sprite as it is to be drawn: what lights, decals and queued roofs are kept as.
struct DrawRecord {
    SpriteId sprite;
    double frame = 0;
    double x = 0, y = 0;
    double xscale = 1, yscale = 1;
    double angle = 0;
    Color colour;
    double alpha = 1;
};
void draw_record(const DrawRecord& record, double alpha_factor = 1);

// Any number is a frame: rounded down, then wrapped. Negative scales mirror.
void draw_sprite(SpriteId sprite, double frame, double x, double y);
void draw_sprite_ext(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                     double angle, Color colour, double alpha);

// An instance with its own sprite, position, scale, angle, colour and alpha.
template <class Instance>
void draw_self(const Instance& self) {
    draw_sprite_ext(self.sprite_index, self.image_index, self.x, self.y, self.image_xscale, self.image_yscale,
                    self.image_angle, self.image_blend, self.image_alpha);
}

// One colour for each corner: top left, top right, bottom right, bottom left. The frame's upper left corner,
// not its origin, lies at x, y.
void draw_sprite_general(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                         double angle, Color top_left, Color top_right, Color bottom_right, Color bottom_left,
                         double alpha);

// A part of a frame pulled onto any four corners: walls between the storeys of a house, ribbons, wedges.
// Part, corners and colours in the same order, the part in pixels from the sprite's origin. It ends where the
// frame's paint ends: beyond that lie other sprites.
void draw_sprite_quad(SpriteId sprite, double frame, const Vec2 (&part)[4], const Vec2 (&corners)[4],
                      const Color (&colours)[4], double alpha);

// Fills the whole view or target; one tile's origin lies at x, y. Only for seamless pictures.
void draw_sprite_tiled_ext(SpriteId sprite, double frame, double x, double y, double xscale, double yscale,
                           Color colour, double alpha);

// The same pattern, but only a part of it.
void draw_sprite_tiled_part(SpriteId sprite, double frame, const Rect& part, double x, double y,
                            double xscale, double yscale, Color colour, double alpha);

// Of the frame at scale 1, in pixels of the world.
double sprite_get_width(SpriteId sprite);
double sprite_get_height(SpriteId sprite);
double sprite_get_xoffset(SpriteId sprite);
double sprite_get_yoffset(SpriteId sprite);
int sprite_get_number(SpriteId sprite);
inline bool sprite_exists(SpriteId sprite) { return static_cast<bool>(sprite); }

// ---- Shapes, in draw colour and draw alpha

void draw_set_colour(Color colour);  // default: white
void draw_set_alpha(double alpha);   // default: 1

void draw_rectangle(double x1, double y1, double x2, double y2, bool outline);  // corners in any order
void draw_rectangle_colour(double x1, double y1, double x2, double y2, Color top_left, Color top_right,
                           Color bottom_right, Color bottom_left, bool outline);
void draw_circle(double x, double y, double radius, bool outline);
void draw_line_width(double x1, double y1, double x2, double y2, double width);
void draw_rectangle_w(double x1, double y1, double x2, double y2, double width);  // a frame of such lines
void draw_arrow(double x1, double y1, double x2, double y2, double size);  // size: length of the filled head

// ---- Text, in draw colour and draw alpha

enum class HAlign { left, centre, right };
enum class VAlign { top, middle, bottom };
void draw_set_font(FontId font);
void draw_set_halign(HAlign align);  // default: left
void draw_set_valign(VAlign align);  // default: top

// What can be written: text or a number. Whole numbers show no decimals, others two.
class Text {
public:
    template <class T>
    requires std::convertible_to<T, std::string_view> Text(const T& text) : text_(text) {}
    template <class T>
    requires std::is_arithmetic_v<T> Text(T number)
        : digits_(string(static_cast<double>(number))), text_(digits_) {}
    Text(const Text&) = delete;
    std::string_view view() const { return text_; }

private:
    std::string digits_;
    std::string_view text_;
};

void draw_text(double x, double y, const Text& text);
void draw_text_transformed(double x, double y, const Text& text, double xscale, double yscale, double angle);
// Colours for the corners top left, top right, bottom right, bottom left of the whole line; own alpha.
void draw_text_transformed_colour(double x, double y, const Text& text, double xscale, double yscale,
                                  double angle, Color top_left, Color top_right, Color bottom_right,
                                  Color bottom_left, double alpha);

// Spare: the same, upright.
void draw_text_colour(double x, double y, const Text& text, Color top_left, Color top_right,
                      Color bottom_right, Color bottom_left, double alpha);

// Of a line in the current font at scale 1.
double string_width(const Text& text);
double string_height(const Text& text);

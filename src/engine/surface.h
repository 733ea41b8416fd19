// Pictures that the game paints while it runs.
//
// A Surface is a large one with a texture of its own: a layer of the world, the map. A Picture is a small one
// that a thing paints of itself, a person or a car: hundreds share a texture and are drawn in one call. Both
// are owners: moved, never copied, freed with whoever holds them. Inside them 0, 0 is the upper left corner,
// and the matrix counts, but not the camera. Their content is undefined until the first draw_clear_alpha.
#pragma once
#include <cstdint>
#include <memory>

#include "engine/color.h"
#include "engine/shader.h"

class Surface {
public:
    Surface();  // none: drawing it or into it does nothing
    Surface(int width, int height);
    Surface(Surface&& other) noexcept;
    Surface& operator=(Surface&& other) noexcept;
    ~Surface();

    int width() const { return width_; }
    int height() const { return height_; }
    Texture texture() const;

private:
    friend struct Target target_of(const Surface& surface);
    friend void surface_set_outline(const Surface& surface, double reach);
    friend void draw_surface_rows(const Surface&, int, int, double, double, double, double, double, Color,
                                  double);
    int width_ = 0, height_ = 0;
    unsigned texture_ = 0, framebuffer_ = 0;
    std::unique_ptr<class Coverage> coverage_;
};

inline bool surface_exists(const Surface& surface) { return surface.width() > 0; }
inline Texture surface_get_texture(const Surface& surface) { return surface.texture(); }

// Targets nest: a reset gives the drawing back to whoever had it before.
void surface_set_target(const Surface& surface);
void surface_reset_target();
void draw_clear_alpha(Color colour, double alpha);  // fills the present target
void draw_covers_all();  // what follows fills it: the world's picture needs no clearing

// Outlines round what it holds will reach so far, in its own pixels: 6, unless told before that is drawn.
void surface_set_outline(const Surface& surface, double reach);

// Placed by the upper left corner.
void draw_surface(const Surface& surface, double x, double y);
void draw_surface_ext(const Surface& surface, double x, double y, double xscale, double yscale, double angle,
                      Color colour, double alpha);
void draw_surface_stretched(const Surface& surface, double x, double y, double width, double height,
                            Color colour = c_white, double alpha = 1);
// Only what lies between two of its rows, where the whole would have it.
void draw_surface_rows(const Surface& surface, int top, int bottom, double x, double y, double xscale,
                       double yscale, double angle, Color colour, double alpha);

// Call this when three large layers of one size are painted: it notes where each of them holds anything. So
// outlines need not be searched for where they are empty, and gpu_set_shade can cast their shadows. The way
// of a shadow: for each pixel of height, as a share of the picture.
void surfaces_are_painted(const Surface& first, const Surface& second, const Surface& third, double way_x,
                          double way_y);
// What they hold, small: red, green and blue. Whatever is added there casts a shadow, too.
const Surface& what_casts_shadows();
// Then this casts them, the same way. `tail`: how strongly they go on behind their end, as those of a low sun
// do.
void cast_shadows(double way_x, double way_y, double tail);

// The picture of the world. Draw events land in it, through the camera. It has as many pixels as the window
// shows of it, at most 1920 x 1080.
const Surface& application_surface();
// On: the engine itself shows it in the window. The game turns that off and shows it through a shader.
void application_surface_draw_enable(bool on);

// As fine as the sprites that are drawn into it: two texels for each pixel. When room runs short, one that
// nobody has drawn for some seconds is given up. So a body asks surface_exists each frame, and paints itself
// anew if it must.
class Picture {
public:
    static constexpr int largest = 252;

    Picture() = default;             // none: drawing it or into it does nothing
    Picture(int width, int height);  // in pixels, up to `largest`
    Picture(Picture&& other) noexcept;
    Picture& operator=(Picture&& other) noexcept;
    ~Picture();

    int width() const { return width_; }
    int height() const { return height_; }

private:
    friend bool surface_exists(const Picture& picture);
    friend void surface_set_target(Picture& picture);
    friend void draw_picture_ext(const Picture&, double, double, double, double, double, Color, double);
    int width_ = 0, height_ = 0;
    int cell_ = -1;            // of the shared sheets
    std::uint32_t lease_ = 0;  // the cell is ours as long as it knows this number
};

bool surface_exists(const Picture& picture);  // it is painted and still there
void surface_set_target(Picture& picture);    // surface_reset_target ends this one, too

Texture picture_texture();  // for its texel size, which all pictures share

// Its middle lies at x, y. Not for drawing one into another: they may share a texture.
void draw_picture_ext(const Picture& picture, double x, double y, double xscale, double yscale, double angle,
                      Color colour, double alpha);

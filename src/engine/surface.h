// Pictures that the game paints while it runs.
//
// A Surface is a large one with a texture of its own: a layer of the world, the map. A Picture is a small one
// that a thing paints of itself, a person or a car: hundreds share one large texture and are drawn in one
// call. Both are owners: moved, never copied, freed with whoever holds them. Inside them 0, 0 is the upper
// left corner, the camera has no say, the matrix does. Their content is undefined until the first
// draw_clear_alpha.
#pragma once
#include <memory>

#include "engine/color.h"
#include "engine/shader.h"

class Surface {
public:
    Surface();  // none: drawing it or into it does nothing
    Surface(int width, int height);
    Surface(Surface&&) noexcept;
    Surface& operator=(Surface&&) noexcept;
    ~Surface();

    explicit operator bool() const { return width_ > 0; }
    int width() const { return width_; }
    int height() const { return height_; }

private:
    friend struct SurfaceAccess;
    int width_ = 0, height_ = 0;
    unsigned texture_ = 0, framebuffer_ = 0;
};

// Targets nest: a reset gives the drawing back to whoever had it before.
void surface_set_target(const Surface& surface);
void surface_reset_target();
void draw_clear_alpha(Color colour, double alpha);  // fills the present target

// Placed by the upper left corner.
void draw_surface(const Surface& surface, double x, double y);
void draw_surface_ext(const Surface& surface, double x, double y, double xscale, double yscale, double angle,
                      Color colour, double alpha);
void draw_surface_stretched(const Surface& surface, double x, double y, double width, double height,
                            Color colour = c_white, double alpha = 1);

inline bool surface_exists(const Surface& surface) { return static_cast<bool>(surface); }
Texture surface_get_texture(const Surface& surface);

// The picture of the world, 1920 x 1080 for the whole run. What is drawn outside of any surface lands in it
// through the camera; a room's GUI and its Post Draw go to the window instead.
const Surface& application_surface();
// On: the engine itself shows it in the window. The game turns that off and shows it through a shader.
void application_surface_draw_enable(bool on);

// Two texels stand for each pixel of a picture, like in the sprites that are drawn into it.
class Picture {
public:
    static constexpr int largest = 252;

    Picture() = default;             // none: drawing it or into it does nothing
    Picture(int width, int height);  // in pixels, each up to `largest`
    Picture(Picture&&) noexcept;
    Picture& operator=(Picture&&) noexcept;
    ~Picture();

    explicit operator bool() const { return width_ > 0; }
    int width() const { return width_; }
    int height() const { return height_; }

private:
    friend struct PictureAccess;
    int width_ = 0, height_ = 0;
    int cell_ = -1;
};

void surface_set_target(const Picture& picture);
void draw_picture(const Picture& picture, double x, double y);  // its middle lies at x, y
void draw_picture_ext(const Picture& picture, double x, double y, double xscale, double yscale, double angle,
                      Color colour, double alpha);
inline bool surface_exists(const Picture& picture) { return static_cast<bool>(picture); }
Texture surface_get_texture(const Picture& picture);

#include "engine/graphics.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <stb_image_write.h>

#include <chrono>
#include <cmath>
#include <optional>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/batch.h"
#include "engine/small_copies.h"
#include "engine/sprite_data.h"
#include "engine/surface.h"
#include "engine/view.h"

namespace {

using Clock = std::chrono::steady_clock;

SDL_Window* window = nullptr;
SDL_Window* own_window = nullptr;  // the hidden one
SDL_GLContext context = nullptr;
bool show_application_surface = true;
Surface world_picture;
DrawCounters last_frame;
Clock::time_point frame_start;
bool window_painted = false;
std::optional<Vec2> view_of_game;  // while a smaller picture is drawn, see move_view_by_pixels

// As large as the window shows it. A new one keeps its alpha from here on.
void fit_world_picture() {
    const double density = picture_density();
    const int width = int(std::round(gui_width * density)), height = int(std::round(gui_height * density));
    if (world_picture.width() == width && world_picture.height() == height) return;
    world_picture = Surface(width, height);
    if (!batch().running()) return;
    shaders_fit_picture(width, height);
    batch().replace_targets(target_of(world_picture));
    batch().clear(c_black, 1);
}

// The world as the camera sees it. Nobody sees through the whole picture, so its alpha stays at 1.
Target world_target() {
    Target target = target_of(world_picture);
    const double xscale = world_picture.width() / camera_get_view_width(),
                 yscale = world_picture.height() / camera_get_view_height();
    target.placement = {xscale, 0, 0, yscale, -camera_get_view_x() * xscale, -camera_get_view_y() * yscale};
    target.opaque = true;
    return target;
}

// The camera stands on whole pixels of a picture of full size. In a smaller one all that stands still would
// shimmer while it moves.
void move_view_by_pixels() {
    if (picture_density() == 1) return;
    view_of_game = {camera_get_view_x(), camera_get_view_y()};
    const double across = camera_get_view_width() / world_picture.width(),
                 down = camera_get_view_height() / world_picture.height();
    camera_set_view_pos(std::round(view_of_game->x / across) * across,
                        std::round(view_of_game->y / down) * down);
}

// The part of the window that picture and GUI share.
Target window_target() {
    Target target;
    SDL_GL_GetDrawableSize(window, &target.width, &target.height);
    const WindowArea& area = window_area();
    target.placement = {double(area.width) / gui_width,
                        0,
                        0,
                        double(area.height) / gui_height,
                        double(area.x),
                        double(area.y)};
    target.left = area.x;
    target.top = area.y;
    target.right = area.x + area.width;
    target.bottom = area.y + area.height;
    return target;
}

void start(SDL_Window* on, const std::filesystem::path& sprite_folder) {
    window = on;
    context = SDL_GL_CreateContext(window);
    if (!context || epoxy_gl_version() < 33)
        throw std::runtime_error(
            "This computer's graphics driver does not offer OpenGL 3.3, which the game needs. A newer driver "
            "may help.");
    SDL_GL_SetSwapInterval(1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    if (!white_pixel()) throw std::runtime_error("The game's pictures lack px_white.");
    shaders_start();
    batch().start();
    sprite_pages_start(sprite_folder);
    world_picture = Surface();  // asked for its size before, it would pass for a painted one
    fit_world_picture();
    small_copies_start();
}

}  // namespace

void graphics_window_hints() {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_DOUBLEBUFFER, 1);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
}

void graphics_start(SDL_Window* on, const std::filesystem::path& sprite_folder) { start(on, sprite_folder); }

void graphics_start_hidden(const std::filesystem::path& sprite_folder, int width, int height) {
    // Windows draws in a hidden window, too, and so do displays of systems whose SDL can't do without one.
    SDL_setenv("SDL_VIDEODRIVER", "offscreen,windows,x11", 0);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        throw std::runtime_error(std::string("There is no way to draw without a display: ") + SDL_GetError());
    graphics_window_hints();
    own_window = SDL_CreateWindow("", 0, 0, width, height, SDL_WINDOW_OPENGL | SDL_WINDOW_HIDDEN);
    if (!own_window)
        throw std::runtime_error(std::string("There is no way to draw without a display: ") + SDL_GetError());
    window_area_update(width, height, true);
    start(own_window, sprite_folder);
}

void graphics_stop() {
    if (!context) return;
    batch().flush();
    world_picture = Surface();
    small_copies_stop();
    pictures_stop();
    sprite_pages_stop();
    shaders_stop();
    batch().stop();
    SDL_GL_DeleteContext(context);
    if (own_window) SDL_DestroyWindow(own_window);
    window = own_window = nullptr;
    context = nullptr;
}

bool graphics_running() { return batch().running(); }

const Surface& application_surface() {
    if (!surface_exists(world_picture)) fit_world_picture();  // its size without graphics
    return world_picture;
}
void application_surface_draw_enable(bool on) { show_application_surface = on; }

void graphics_begin_world() {
    if (!batch().running()) return;
    frame_start = Clock::now();
    fit_world_picture();
    move_view_by_pixels();
    batch().replace_targets(world_target());
    draw_clear_alpha(c_black, 1);
}

void graphics_begin_post() {
    Batch& b = batch();
    if (!b.running()) return;
    b.finish_clear();
    const Target target = window_target();
    const auto blacken = [&](int left, int top, int right, int bottom) {
        if (left >= right || top >= bottom) return;
        Target border = target;
        border.left = left;
        border.top = top;
        border.right = right;
        border.bottom = bottom;
        b.replace_targets(border);
        draw_clear_alpha(c_black, 1);
    };
    blacken(0, 0, target.width, target.top);
    blacken(0, target.bottom, target.width, target.height);
    blacken(0, target.top, target.left, target.bottom);
    blacken(target.right, target.top, target.width, target.bottom);
    b.replace_targets(target);
    window_painted = true;
    if (!show_application_surface) return;
    gpu_set_blendmode(Blend::replace);
    draw_surface_stretched(world_picture, 0, 0, gui_width, gui_height);
    gpu_set_blendmode(Blend::normal);
}

// A target that Post Draw forgot to reset must not swallow the GUI.
void graphics_begin_gui() {
    if (batch().running()) batch().replace_targets(window_target());
}

// Many drivers compile a shader when it is first drawn with. One in each picture: the credits hide that.
static void warm_up_next_shader() {
    static int next = 0;
    if (next == shader_count) return;
    Batch& b = batch();
    b.state = DrawState();
    b.state.shader = ShaderId{next++};
    Surface spot(8, 8);
    surface_set_target(spot);
    draw_clear_alpha(c_black, 1);
    draw_sprite_ext(white_pixel(), 0, 4, 4, 4, 4, 0, c_white, 1);
    surface_reset_target();
    b.flush();
}

void graphics_end_frame() {
    Batch& b = batch();
    if (!b.running()) return;
    b.flush();
    if (own_window != window) warm_up_next_shader();
    const std::chrono::duration<double, std::milli> taken = Clock::now() - frame_start;
    last_frame = b.counters;
    last_frame.milliseconds = taken.count();
    b.counters = {};
    ++b.frame;
    b.reset_state();
    if (window_painted)
        SDL_GL_SwapWindow(window);  // a frame that ended early leaves the last picture standing
    window_painted = false;
    if (view_of_game) camera_set_view_pos(view_of_game->x, view_of_game->y);
    view_of_game.reset();
    b.replace_targets(world_target());
}

const DrawCounters& draw_counters() { return last_frame; }
void reckon_painting() { batch().reckons = true; }
void restart_draw_counters() { batch().counters = {}; }

bool save_picture(const std::filesystem::path& file) {
    if (!batch().running()) return false;
    batch().flush();
    batch().bind_framebuffer(0);
    const Target target = window_target();
    const int width = target.right - target.left, height = target.bottom - target.top, row = width * 3;
    std::vector<unsigned char> pixels(static_cast<std::size_t>(row) * static_cast<std::size_t>(height));
    glReadPixels(target.left, target.height - target.bottom, width, height, GL_RGB, GL_UNSIGNED_BYTE,
                 pixels.data());
    // The card counts rows from below.
    return stbi_write_png(file.string().c_str(), width, height, 3,
                          &pixels[pixels.size() - static_cast<std::size_t>(row)], -row) != 0;
}

// The graphics card's side of a frame: for the main loop, the tools and the benchmarks. Game code needs
// draw.h.
//
// A frame: graphics_begin_world, Draw events; graphics_begin_post, Post Draw; graphics_begin_gui, Draw GUI;
// graphics_end_frame. Bodies may repaint their own pictures at any time before.
#pragma once
#include <filesystem>

#include "engine/view.h"

struct SDL_Window;

// Call before the window is made: asks SDL for the kind of OpenGL that we draw with.
void graphics_window_hints();
// The window needs SDL_WINDOW_OPENGL. Load the sprite data first: its pages, read from this folder, go to the
// graphics card here. Throws std::runtime_error when the machine can't draw. Without this call nothing is
// drawn.
void graphics_start(SDL_Window* window, const std::filesystem::path& sprite_folder);
// The same without any display, for tests and tools.
void graphics_start_hidden(const std::filesystem::path& sprite_folder, int width = gui_width,
                           int height = gui_height);
void graphics_stop();
bool graphics_running();

void graphics_begin_world();
void graphics_begin_post();
void graphics_begin_gui();
void graphics_end_frame();

// The finished picture of the present frame as a PNG. Call it just before graphics_end_frame.
bool save_picture(const std::filesystem::path& file);

// What the last finished frame took.
struct DrawCounters {
    int draw_calls = 0, target_changes = 0, vertices = 0;
    // What a graphics card has to do, in pixels: the same on every machine. Only after reckon_painting().
    double painted = 0, cleared = 0;
    double megabytes = 0;     // of its memory that it reads and writes for them
    double milliseconds = 0;  // from the first drawing to the hand-over to the window
};
const DrawCounters& draw_counters();
void reckon_painting();        // from now on: it makes sprites dearer
void restart_draw_counters();  // steps without a drawing paint, too: forget that

// The window, and the keyboard, mouse and gamepads that speak to it.
#pragma once

#include <stdexcept>

union SDL_Event;

struct NoDisplay : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Opens it over the whole screen, black. Throws NoDisplay.
void window_open(const char* title);
// From here on it shows what is drawn. Load the sprite data first. Throws std::runtime_error if this machine
// can't draw.
void window_start_drawing();
void window_close();

void window_set_fullscreen(bool on);
bool window_get_fullscreen();
bool window_was_left();  // for another one, as by Alt+Tab, until the player comes back

// Passes on to input.h what happened since the last call. False when the player wants to leave.
bool window_listen();
bool window_hear(const SDL_Event& event);  // the same for one event; for tests

// Pictures a second at which the display itself holds us back, 0 if it does not.
double window_pace();

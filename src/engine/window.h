// The window, and the keyboard, mouse and gamepads that speak to it.
#pragma once

#include <stdexcept>

union SDL_Event;

struct NoDisplay : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Opens it over the whole screen, ready to draw in. Throws NoDisplay, or std::runtime_error if this machine
// has one but can't draw on it.
void window_open(const char* title);
void window_close();

void window_set_fullscreen(bool on);
bool window_get_fullscreen();

// Passes on to input.h what happened since the last call. False when the player wants to leave.
bool window_listen();
bool window_hear(const SDL_Event& event);  // the same for one event; for tests

// Pictures a second at which the display itself holds us back, 0 if it does not.
double window_pace();

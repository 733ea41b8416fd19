// The window, and the keyboard, mouse and gamepads that speak to it.
#pragma once

union SDL_Event;

// Opens it over the whole screen, ready to draw in. Throws std::runtime_error if there is no display, or none
// that can draw.
void window_open(const char* title);
void window_close();

void window_set_fullscreen(bool on);
bool window_get_fullscreen();

// Passes on to input.h what happened since the last call. False when the player wants to leave.
bool window_listen();
bool window_hear(const SDL_Event& event);  // the same for one event; for tests

// Pictures a second at which the display itself holds us back, 0 if it does not.
double window_pace();

#include "engine/window.h"

#include <SDL.h>
#include <stb_image.h>

#include <algorithm>
#include <array>
#include <stdexcept>
#include <string>

#include "engine/files.h"
#include "engine/graphics.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/view.h"

namespace {

SDL_Window* window = nullptr;
bool was_left = false;

// ---- keyboard. Keys count by their place, so that W A S D lie together on every keyboard.

std::array<bool, SDL_NUM_SCANCODES> keys_down{};

int key_code(int code) {
    if (code >= SDL_SCANCODE_A && code <= SDL_SCANCODE_Z) return 'A' + code - SDL_SCANCODE_A;
    if (code >= SDL_SCANCODE_1 && code <= SDL_SCANCODE_9) return '1' + code - SDL_SCANCODE_1;
    if (code >= SDL_SCANCODE_F1 && code <= SDL_SCANCODE_F12) return vk::f1 + code - SDL_SCANCODE_F1;
    if (code >= SDL_SCANCODE_KP_1 && code <= SDL_SCANCODE_KP_9)
        return vk::numpad0 + 1 + code - SDL_SCANCODE_KP_1;
    switch (code) {
        case SDL_SCANCODE_0:
            return '0';
        case SDL_SCANCODE_KP_0:
            return vk::numpad0;
        case SDL_SCANCODE_BACKSPACE:
            return vk::backspace;
        case SDL_SCANCODE_TAB:
            return vk::tab;
        case SDL_SCANCODE_RETURN:
        case SDL_SCANCODE_KP_ENTER:
            return vk::enter;
        case SDL_SCANCODE_LSHIFT:
        case SDL_SCANCODE_RSHIFT:
            return vk::shift;
        case SDL_SCANCODE_LCTRL:
        case SDL_SCANCODE_RCTRL:
            return vk::control;
        case SDL_SCANCODE_LALT:
        case SDL_SCANCODE_RALT:
            return vk::alt;
        case SDL_SCANCODE_PAUSE:
            return vk::pause;
        case SDL_SCANCODE_ESCAPE:
            return vk::escape;
        case SDL_SCANCODE_SPACE:
            return vk::space;
        case SDL_SCANCODE_PAGEUP:
            return vk::pageup;
        case SDL_SCANCODE_PAGEDOWN:
            return vk::pagedown;
        case SDL_SCANCODE_END:
            return vk::end;
        case SDL_SCANCODE_HOME:
            return vk::home;
        case SDL_SCANCODE_LEFT:
            return vk::left;
        case SDL_SCANCODE_UP:
            return vk::up;
        case SDL_SCANCODE_RIGHT:
            return vk::right;
        case SDL_SCANCODE_DOWN:
            return vk::down;
        case SDL_SCANCODE_INSERT:
            return vk::insert;
        case SDL_SCANCODE_DELETE:
            return vk::del;
        case SDL_SCANCODE_KP_MULTIPLY:
            return vk::multiply;
        case SDL_SCANCODE_KP_PLUS:
            return vk::add;
        case SDL_SCANCODE_KP_MINUS:
            return vk::subtract;
        case SDL_SCANCODE_KP_PERIOD:
            return vk::decimal;
        case SDL_SCANCODE_KP_DIVIDE:
            return vk::divide;
        default:
            return 0;  // has no name, yet counts as "any key"
    }
}

void hear_key(SDL_Scancode code, bool down) {
    keys_down[code] = down;
    const int key = key_code(code);
    // Two keys may mean the same, like both Shifts: it is up when the last of them is.
    for (int other = 0; other < SDL_NUM_SCANCODES && !down; other++)
        down = keys_down[other] && key_code(other) == key;
    input_key(key, down);
}

// ---- gamepads

// Also takes in a fifth one that was waiting until another left.
void connect_gamepads() {
    for (int index = 0; index < SDL_NumJoysticks(); index++) {
        const SDL_JoystickID id = SDL_JoystickGetDeviceInstanceID(index);
        if (!SDL_IsGameController(index) || input_gamepad_number(id) >= 0) continue;
        SDL_GameController* controller = SDL_GameControllerOpen(index);
        if (controller && input_gamepad_connect(id) < 0) SDL_GameControllerClose(controller);
    }
}

void disconnect_gamepad(SDL_JoystickID id) {
    if (input_gamepad_number(id) < 0) return;
    SDL_GameControllerClose(SDL_GameControllerFromInstanceID(id));
    input_gamepad_disconnect(input_gamepad_number(id));
}

int button_code(int button) {
    switch (button) {
        case SDL_CONTROLLER_BUTTON_A:
            return gp::face1;
        case SDL_CONTROLLER_BUTTON_B:
            return gp::face2;
        case SDL_CONTROLLER_BUTTON_X:
            return gp::face3;
        case SDL_CONTROLLER_BUTTON_Y:
            return gp::face4;
        case SDL_CONTROLLER_BUTTON_LEFTSHOULDER:
            return gp::shoulderl;
        case SDL_CONTROLLER_BUTTON_RIGHTSHOULDER:
            return gp::shoulderr;
        case SDL_CONTROLLER_BUTTON_BACK:
            return gp::select;
        case SDL_CONTROLLER_BUTTON_START:
            return gp::start;
        case SDL_CONTROLLER_BUTTON_LEFTSTICK:
            return gp::stickl;
        case SDL_CONTROLLER_BUTTON_RIGHTSTICK:
            return gp::stickr;
        case SDL_CONTROLLER_BUTTON_DPAD_UP:
            return gp::padu;
        case SDL_CONTROLLER_BUTTON_DPAD_DOWN:
            return gp::padd;
        case SDL_CONTROLLER_BUTTON_DPAD_LEFT:
            return gp::padl;
        case SDL_CONTROLLER_BUTTON_DPAD_RIGHT:
            return gp::padr;
        default:
            return 0;
    }
}

void hear_axis(int pad, int axis, double value) {
    switch (axis) {
        case SDL_CONTROLLER_AXIS_LEFTX:
            return input_gamepad_axis(pad, gp::axislh, value);
        case SDL_CONTROLLER_AXIS_LEFTY:
            return input_gamepad_axis(pad, gp::axislv, value);
        case SDL_CONTROLLER_AXIS_RIGHTX:
            return input_gamepad_axis(pad, gp::axisrh, value);
        case SDL_CONTROLLER_AXIS_RIGHTY:
            return input_gamepad_axis(pad, gp::axisrv, value);
        case SDL_CONTROLLER_AXIS_TRIGGERLEFT:
            return input_gamepad_button(pad, gp::triggerl, value >= 0.5);
        case SDL_CONTROLLER_AXIS_TRIGGERRIGHT:
            return input_gamepad_button(pad, gp::triggerr, value >= 0.5);
    }
}

// ---- window and mouse

struct Size {
    int width = gui_width, height = gui_height;
};
Size size_in_pixels() {
    Size size;
    if (window) SDL_GL_GetDrawableSize(window, &size.width, &size.height);
    return size;
}
// Some displays count the mouse in larger units than pixels.
double pixels_per_unit() {
    Size units;
    if (window) SDL_GetWindowSize(window, &units.width, &units.height);
    return double(size_in_pixels().width) / std::max(units.width, 1);
}

void fit_picture() {
    const Size size = size_in_pixels();
    window_area_update(size.width, size.height, window_get_fullscreen());
}

// On Windows the program file has it, in all sizes.
void set_icon() {
#ifndef _WIN32
    int size = 0;
    const std::string file = program_data_folder() + "icon.png";
    stbi_uc* pixels = stbi_load(file.c_str(), &size, &size, nullptr, 4);
    SDL_Surface* icon =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels, size, size, 32, size * 4, SDL_PIXELFORMAT_RGBA32);
    if (pixels && icon) SDL_SetWindowIcon(window, icon);
    SDL_FreeSurface(icon);
    stbi_image_free(pixels);
#endif
}

int mouse_button(int button) {
    return button == SDL_BUTTON_LEFT ? mb_left : button == SDL_BUTTON_RIGHT ? mb_right : mb_middle;
}

}  // namespace

bool window_hear(const SDL_Event& event) {
    switch (event.type) {
        case SDL_QUIT:
            return false;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            if (!event.key.repeat) hear_key(event.key.keysym.scancode, event.type == SDL_KEYDOWN);
            break;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button <= SDL_BUTTON_RIGHT)
                input_mouse_button(mouse_button(event.button.button), event.type == SDL_MOUSEBUTTONDOWN);
            break;
        case SDL_MOUSEWHEEL:
            input_mouse_wheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.y
                                                                              : event.wheel.y);
            break;
        case SDL_MOUSEMOTION:
            input_mouse_move(event.motion.x * pixels_per_unit(), event.motion.y * pixels_per_unit());
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                keys_down = {};
                input_release_all();
                was_left = true;
            }
            if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) was_left = false;
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) fit_picture();
            break;
        case SDL_CONTROLLERDEVICEADDED:
            connect_gamepads();
            break;
        case SDL_CONTROLLERDEVICEREMOVED:
            disconnect_gamepad(event.cdevice.which);
            connect_gamepads();
            break;
        case SDL_CONTROLLERBUTTONDOWN:
        case SDL_CONTROLLERBUTTONUP:
            input_gamepad_button(input_gamepad_number(event.cbutton.which), button_code(event.cbutton.button),
                                 event.type == SDL_CONTROLLERBUTTONDOWN);
            break;
        case SDL_CONTROLLERAXISMOTION:
            hear_axis(input_gamepad_number(event.caxis.which), event.caxis.axis, event.caxis.value / 32767.0);
            break;
    }
    return true;
}

bool window_listen() {
    bool stay = true;
    for (SDL_Event event; SDL_PollEvent(&event);) stay &= window_hear(event);
    return stay;
}

void window_open(const char* title) {
    SDL_SetHint(SDL_HINT_VIDEO_MINIMIZE_ON_FOCUS_LOSS, "0");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) throw NoDisplay(std::string("no display: ") + SDL_GetError());
    // Without a display SDL may still offer one that nobody sees.
    const std::string driver = SDL_GetCurrentVideoDriver();
    if (!SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy"))
        throw NoDisplay("no display");
    // Without gamepads the game is still the game.
    if (SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER) != 0) show_debug_message(SDL_GetError());
    graphics_window_hints();
    // As large as the screen from the start: without a window manager nobody else makes it so.
    SDL_Rect screen{0, 0, 1280, 720};
    SDL_GetDisplayBounds(0, &screen);
    window = SDL_CreateWindow(
        title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, screen.w, screen.h,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_FULLSCREEN_DESKTOP);
    if (!window) throw std::runtime_error(std::string("no window to draw in: ") + SDL_GetError());
    set_icon();
    fit_picture();
}

void window_start_drawing() { graphics_start(window, utf8_path(program_data_folder())); }

void window_close() {
    if (graphics_running()) graphics_stop();
    if (window) SDL_DestroyWindow(window);
    window = nullptr;
    SDL_Quit();
}

void window_set_fullscreen(bool on) {
    if (!window || SDL_SetWindowFullscreen(window, on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0) != 0) return;
    fit_picture();
}
bool window_get_fullscreen() { return window && SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }
bool window_was_left() { return was_left; }

double window_pace() {
    SDL_DisplayMode mode;
    if (!window || SDL_GL_GetSwapInterval() == 0 ||
        SDL_GetWindowFlags(window) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN) ||
        SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) != 0)
        return 0;
    return mode.refresh_rate;
}

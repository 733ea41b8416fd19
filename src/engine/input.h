// Keyboard, mouse and gamepads as the game reads them.
//
// What devices report is collected and takes effect when a step begins, for exactly that step: a key that
// goes down and up again between two steps counts as pressed, held and released in the next one. Unknown
// keys, buttons and gamepads are simply never down.
#pragma once
#include <string_view>

// Keys have the codes that Windows gives them; letters and digits are 'A' to 'Z' and '0' to '9'.
// clang-format off
namespace vk {
enum : int {
    anykey = 1, backspace = 8, tab = 9, enter = 13, shift = 16, control = 17, alt = 18, pause = 19, escape = 27,
    space = 32, pageup = 33, pagedown = 34, end = 35, home = 36, left = 37, up = 38, right = 39, down = 40,
    insert = 45, del = 46, numpad0 = 96, multiply = 106, add = 107, subtract = 109, decimal = 110, divide = 111,
    f1 = 112, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11, f12
};
}
// clang-format on
bool keyboard_check(int key);
bool keyboard_check_pressed(int key);
bool keyboard_check_released(int key);

enum MouseButton : int { mb_left = 1, mb_right = 2, mb_middle = 3 };
bool mouse_check_button(int button);
bool mouse_check_button_pressed(int button);
bool mouse_check_button_released(int button);
bool mouse_wheel_up();  // a notch in this step
bool mouse_wheel_down();
double mouse_x();  // in the world, through the view as it is now
double mouse_y();
double device_mouse_x_to_gui();  // in the picture of 1920 x 1080
double device_mouse_y_to_gui();

// Gamepads 0 to 3. A new one takes the lowest free number and keeps it, whatever happens to the others.
// clang-format off
namespace gp {
enum : int {
    face1 = 32769, face2, face3, face4,  // lower, right, left, upper
    shoulderl, shoulderr, triggerl, triggerr, select, start, stickl, stickr,
    padu, padd, padl, padr,
    axislh, axislv, axisrh, axisrv
};
}
// clang-format on
constexpr int gamepad_count = 4;
bool gamepad_is_connected(int pad);
bool gamepad_went_out(int pad);                  // unplugged, or its battery is empty, since the last step
bool gamepad_button_check(int pad, int button);  // triggers are buttons, down from half way on
bool gamepad_button_check_pressed(int pad, int button);
bool gamepad_button_check_released(int pad, int button);
// -1 to 1, right and down positive, exactly 0 while its stick is near the middle
double gamepad_axis_value(int pad, int axis);
int gamepad_stick_pushed(int pad, int axis);  // -1 or 1 in the step in which it passes the half way out

// A press belongs to whoever makes something of it: who takes it, in any step from its beginning to its
// release, is the last to see it. Until the next press it is as if nothing were down.
void keyboard_take(int key);
void mouse_take_button(int button);
void gamepad_take_button(int pad, int button);

// ---- What devices report. The window passes on what it hears, a played scene what it is told.

void input_begin_step();   // what was reported since the last step counts from here on
void input_release_all();  // the window lost the focus
void input_reset();        // as if the program had just started: nothing down, no gamepads

void input_key(int key, bool down);
void input_mouse_button(int button, bool down);
void input_mouse_wheel(int notches);        // up is positive
void input_mouse_move(double x, double y);  // in the window
// `device` is whatever tells it from others. Returns its number, -1 if there is no room for another one.
int input_gamepad_connect(int device = -1);
int input_gamepad_number(int device);  // -1: none of those connected
void input_gamepad_disconnect(int pad);
void input_gamepad_button(int pad, int button, bool down);
void input_gamepad_axis(int pad, int axis,
                        double value);  // sticks; triggers as buttons triggerl and triggerr

// Codes by name, for scenes and settings: "w", "space", "f2", "mouse1", "a", "start"; 0 if there is none.
int key_by_name(std::string_view name);
int gamepad_button_by_name(std::string_view name);

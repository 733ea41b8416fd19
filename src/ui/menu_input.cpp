#include "ui/menu_input.h"

#include <algorithm>
#include <cmath>

#include "engine/maths.h"
#include "players/controls.h"
#include "world/game_speed.h"
#include "world/players.h"

void MenuInput::read(bool everybody) {
    back = false;
    up = control_key_pressed(0, Control::up) || keyboard_check_pressed(vk::up);
    down = control_key_pressed(0, Control::down) || keyboard_check_pressed(vk::down);
    confirm = control_key_pressed(0, Control::action) || keyboard_check_pressed(vk::enter);
    if (confirm) take_control(0, Control::action);
    const Player& first = players()[0];  // while he or his gamepad is gone any other one leads on
    const double quiet_seconds = first.quiet * game_speed().gsDef / 60;
    everybody |= quiet_seconds >= 20 || (first.device == Device::gamepad && !gamepad_is_connected(first.pad));
    for (int number = 0; number < gamepad_count; ++number)
        if (everybody || players().count == 1 || first.pad == number) read_pad(number);
}

void MenuInput::read_pad(int number) {
    const int push = gamepad_stick_pushed(number, gp::axislv);
    up |= gamepad_button_check_pressed(number, gp::padu) || push < 0;
    down |= gamepad_button_check_pressed(number, gp::padd) || push > 0;
    if (gamepad_button_check_pressed(number, gp::face2)) {
        gamepad_take_button(number, gp::face2);
        back = true;
    }
    if (!gamepad_button_check_pressed(number, gp::face1)) return;
    gamepad_take_button(number, gp::face1);
    confirm = true;
}

int hud_menu_on(double vx, double vy, int entries, int selected) {
    if (vx == 0 && vy == 0) return selected;
    const double direction = point_direction(0, 0, vx, vy);
    if (direction > 180) return -1;
    return std::min(entries - static_cast<int>(round_even(direction / 180 * entries)), entries - 1);
}

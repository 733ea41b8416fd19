#include "ui/menu_input.h"

#include <algorithm>
#include <cmath>

#include "engine/maths.h"
#include "players/controls.h"
#include "world/game_speed.h"
#include "world/players.h"

namespace {
bool is_gone(const Player& player) {
    const double quiet_seconds = player.quiet * game_speed().gsDef / 60;
    return quiet_seconds >= 20 || (player.device == Device::gamepad && !gamepad_is_connected(player.pad));
}
}  // namespace

void MenuInput::read(bool everybody) {
    back = false;
    up = keyboard_check_pressed(vk::up);
    down = keyboard_check_pressed(vk::down);
    confirm = keyboard_check_pressed(vk::enter);
    if (everybody || players().count == 1) {
        read_keys();
        for (int number = 0; number < gamepad_count; ++number) read_pad(number);
        return;
    }
    if (leads >= 0 && is_gone(players()[leads])) leads = -1;
    for (int slot = 0; slot < players().count; ++slot) {
        if (leads >= 0 && leads != slot) continue;
        const bool typed = slot == 0 && read_keys(), pushed = read_pad(players()[slot].pad);
        if (typed || pushed) leads = slot;
    }
}

// Both tell whether anything was touched.
bool MenuInput::read_keys() {
    const bool goes_up = control_key_pressed(0, Control::up),
               goes_down = control_key_pressed(0, Control::down),
               confirms = control_key_pressed(0, Control::action);
    up |= goes_up;
    down |= goes_down;
    confirm |= confirms;
    if (confirm) take_control(0, Control::action);
    return goes_up || goes_down || confirms;
}

bool MenuInput::read_pad(int number) {
    const int push = gamepad_stick_pushed(number, gp::axislv);
    const bool goes_up = gamepad_button_check_pressed(number, gp::padu) || push < 0,
               goes_down = gamepad_button_check_pressed(number, gp::padd) || push > 0,
               leads_back = gamepad_button_check_pressed(number, gp::face2),
               confirms = gamepad_button_check_pressed(number, gp::face1) ||
                          gamepad_button_check_pressed(number, gp::start);
    up |= goes_up;
    down |= goes_down;
    back |= leads_back;
    confirm |= confirms;
    if (leads_back) gamepad_take_button(number, gp::face2);
    if (confirms) gamepad_take_button(number, gp::face1);
    return goes_up || goes_down || leads_back || confirms;
}

int hud_menu_on(double vx, double vy, int entries, int selected) {
    if (vx == 0 && vy == 0) return selected;
    const double direction = point_direction(0, 0, vx, vy);
    if (direction > 180) return -1;
    return std::min(entries - static_cast<int>(round_even(direction / 180 * entries)), entries - 1);
}

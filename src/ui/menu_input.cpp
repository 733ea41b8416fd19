#include "ui/menu_input.h"

#include "engine/input.h"
#include "world/players.h"

MenuInput menu_input(int slot) {
    struct Keys {
        int up, down, action;
    };
    const Keys keys = slot == 0 ? Keys{'W', 'S', 'E'} : Keys{vk::up, vk::down, vk::numpad0 + 7};
    const int pad = players()[slot].pad;
    const auto pressed = [pad](int key, int button) {
        return keyboard_check_pressed(key) || gamepad_button_check_pressed(pad, button);
    };
    return {.up = pressed(keys.up, gp::padu),
            .down = pressed(keys.down, gp::padd),
            .confirm = pressed(keys.action, gp::face1) || keyboard_check_pressed(vk::enter)};
}

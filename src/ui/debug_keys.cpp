#include "ui/debug_keys.h"

#include "effects/look.h"
#include "engine/input.h"
#include "engine/log.h"
#include "players/profiles.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/developer_keys.h"
#include "world/game_speed.h"
#include "world/players.h"

void objDebug::step() {
    for (int slot = 0; slot < players().count; ++slot)
        if (gamepad_button_check_pressed(players()[slot].pad, gp::select))
            debug_switches().ask_for_controls(slot);
    if (keyboard_check_pressed(key_of(Tool::hourBack))) {
        if (GameObject* body = get(players()[0].obj)) xp_add(0, 50, *body);
    }
    if (debug_switches().showdebug) {
        const int up = keyboard_check(vk::numpad0 + 9) - keyboard_check(vk::numpad0 + 6);
        look().lightZ += up * 0.01;
        if (up) show_debug_message("LightZ=" + string(look().lightZ));
    }
    if (keyboard_check_pressed(key_of(Tool::fastClock))) day_clock()._secspd = 10;
    GameSpeed& speed = game_speed();
    if (keyboard_check(key_of(Tool::slowMotion))) speed.gs += (speed.gsDef * 0.001 - speed.gs) * 0.3;
}

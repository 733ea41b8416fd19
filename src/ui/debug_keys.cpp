#include "ui/debug_keys.h"

#include "effects/camera.h"
#include "effects/look.h"
#include "engine/input.h"
#include "engine/log.h"
#include "players/profiles.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/players.h"

void objDebug::step() {
    if (const objCamera* eye = camera()) {  // so it never sleeps
        x = eye->x;
        y = eye->y;
    }
    if (keyboard_check_pressed(vk::subtract)) {
        if (GameObject* body = get(players()[0].obj)) xp_add(0, 50, *body);
    }
    if (debug_switches().showdebug) {
        const int up = keyboard_check(vk::numpad0 + 9) - keyboard_check(vk::numpad0 + 6);
        look().lightZ += up * 0.01;
        if (up) show_debug_message("LightZ=" + string(look().lightZ));
    }
    if (keyboard_check_pressed(vk::f11)) day_clock()._secspd = 10;
    GameSpeed& speed = game_speed();
    if (keyboard_check(vk::multiply)) speed.gs += (speed.gsDef * 0.001 - speed.gs) * 0.3;
}

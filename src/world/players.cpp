#include "world/players.h"

#include <algorithm>

#include "engine/input.h"
#include "world/game_flow.h"

Players& players() {
    static Players all;
    return all;
}

int get_gamepad_count() {
    int count = 0;
    for (int number = 0; number < gamepad_count; ++number) count += gamepad_is_connected(number);
    return count;
}

int most_players() {
    const int pads = get_gamepad_count();
    return std::clamp(players()[0].device == Device::keyboard ? pads + 1 : pads, 1, maxPlayers);
}

namespace {
bool touched(int pad) {
    for (int button = gp::face1; button < gp::axislh; ++button)
        if (gamepad_button_check_pressed(pad, button)) return true;
    constexpr double on_purpose = 0.5;  // worn sticks never rest quite in the middle
    return point_distance(0, 0, gamepad_axis_value(pad, gp::axislh), gamepad_axis_value(pad, gp::axislv)) >
           on_purpose;
}
}  // namespace

void follow_devices() {
    if (players().count > 1) return;
    Player& only = players()[0];
    if (keyboard_check_pressed(vk::anykey) || mouse_check_button_pressed(mb_left))
        only.device = Device::keyboard;
    for (int pad = 0; pad < gamepad_count; ++pad)
        if (touched(pad)) only.device = Device::gamepad, only.pad = pad;
}

void set_gamepad_order() {
    gamepad_close_gaps();
    Players& all = players();
    Player& first = all[0];
    if (first.device == Device::keyboard)
        first.pad = -1;
    else if (!gamepad_is_connected(first.pad))
        first.pad = 0;
    int next = 0;
    for (int slot = 1; slot < all.count; ++slot) {
        if (next == first.pad) ++next;
        all[slot].pad = next++;
    }
}

Settings& settings() {
    static Settings all;
    return all;
}

Session& session() {
    static Session all;
    return all;
}

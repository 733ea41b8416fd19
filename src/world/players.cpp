#include "world/players.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/input.h"
#include "world/game_flow.h"

Players& players() {
    static Players all;
    return all;
}

Color player_colour(int slot) {
    constexpr std::array colours{make_colour_rgb(80, 165, 255), make_colour_rgb(255, 185, 50),
                                 make_colour_rgb(115, 220, 80), make_colour_rgb(255, 125, 205)};
    static_assert(colours.size() == maxPlayers);
    return colours[static_cast<std::size_t>(slot)];
}

std::string player_name(int slot) { return "P" + std::to_string(slot + 1); }

Color words_for(int slot) { return players().count > 1 ? player_colour(slot) : c_white; }

std::vector<int> players_in(const GameObject& body) {
    std::vector<int> all;
    for (int slot = 0; slot < players().count; ++slot)
        if (get(players()[slot].obj) == &body)
            all.insert(slot == body.player ? all.begin() : all.end(), slot);
    return all;
}

bool waits_for(const GameObject& body, const GameObject& other) {
    return std::ranges::any_of(players_in(body),
                               [&other](int slot) { return players()[slot].waits_for(&other); });
}

void hold_player(int slot) { players()[slot].held = 2; }
bool is_held(int slot) { return slot >= 0 && players()[slot].held > 0; }

int get_gamepad_count() {
    int count = 0;
    for (int number = 0; number < gamepad_count; ++number) count += gamepad_is_connected(number);
    return count;
}

int most_players() {
    const int pads = get_gamepad_count();
    return std::min(pads + 1, maxPlayers);
}

namespace {
bool pushes_stick(int pad) {
    constexpr double on_purpose = 0.5;  // worn sticks never rest quite in the middle
    const auto pushed = [pad](int across, int down) {
        return point_distance(0, 0, gamepad_axis_value(pad, across), gamepad_axis_value(pad, down)) >
               on_purpose;
    };
    return pushed(gp::axislh, gp::axislv) || pushed(gp::axisrh, gp::axisrv);
}
bool any_button(int pad, bool (*is_so)(int pad, int button)) {
    for (int button = gp::face1; button < gp::axislh; ++button)
        if (is_so(pad, button)) return true;
    return false;
}
bool mouse_moved() {
    static Vec2 was;
    const Vec2 now{device_mouse_x_to_gui(), device_mouse_y_to_gui()};
    return std::exchange(was, now) != now;
}
}  // namespace

void follow_devices() {
    const bool typed = mouse_moved() || keyboard_check(vk::anykey) || mouse_check_button(mb_left) ||
                       mouse_check_button(mb_right);
    for (Player& player : players()) {
        const bool active = player.device == Device::keyboard
                                ? typed
                                : pushes_stick(player.pad) || any_button(player.pad, gamepad_button_check);
        player.quiet = active ? 0 : player.quiet + 1;
    }
    Player& first = players()[0];
    if (keyboard_check_pressed(vk::anykey) || mouse_check_button_pressed(mb_left))
        first.device = Device::keyboard;
    const auto may_take = [&first](int pad) {
        const auto has_it = [pad](const Player& player) { return player.pad == pad; };
        if (players().count == 1 || first.pad == pad) return true;
        return !gamepad_is_connected(first.pad) && std::ranges::none_of(players(), has_it);
    };
    for (int pad = 0; pad < gamepad_count; ++pad)
        if (may_take(pad) && (pushes_stick(pad) || any_button(pad, gamepad_button_check_pressed)))
            first.device = Device::gamepad, first.pad = pad;
}

void set_gamepad_order() {
    std::array<bool, gamepad_count> taken{};
    const auto take = [&taken](const auto& suits) {
        for (int pad = 0; pad < gamepad_count; ++pad)
            if (!taken[pad] && suits(pad)) return taken[pad] = true, pad;
        return -1;
    };
    std::vector<Player*> without;
    for (Player& player : players()) {
        if (player.device == Device::keyboard) {
            player.pad = -1;
            continue;
        }
        player.pad = take([&player](int pad) { return pad == player.pad && gamepad_is_connected(pad); });
        if (player.pad < 0) without.push_back(&player);
    }
    for (Player* player : without) player->pad = take(gamepad_is_connected);
    for (Player* player : without)  // the next ones to be plugged in are theirs
        if (player->pad < 0) player->pad = take([](int) { return true; });
}

Settings& settings() {
    static Settings all;
    return all;
}

Session& session() {
    static Session all;
    return all;
}

#include "world/players.h"

#include <algorithm>

#include "engine/input.h"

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

#include "world/players.h"

#include "engine/input.h"

Players& players() {
    static Players all;
    return all;
}

void set_gamepad_order() {
    gamepad_close_gaps();
    Players& all = players();
    int next = 1;
    if (all[0].device == Device::keyboard) {
        all[0].pad = -1;
        next = 0;
    }
    for (int slot = 1; slot < all.count; ++slot) all[slot].pad = next++;
}

Settings& settings() {
    static Settings all;
    return all;
}

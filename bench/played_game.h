// The real game, loaded once for all benchmarks that play it.
#pragma once

#include "game/start.h"

inline void load_whole_game() {
    [[maybe_unused]] static const bool loaded = (game_load(false), add_types_and_rooms(), true);
}

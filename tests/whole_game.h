// For tests that play the real game: makes its types, rooms and data known, once for all of them.
#pragma once

#include "engine/game_loop.h"
#include "game/start.h"

inline void load_whole_game() {
    [[maybe_unused]] static const bool loaded = (game_load(false), add_types_and_rooms(), true);
}

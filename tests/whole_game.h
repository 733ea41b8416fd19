// For tests that play the real game: makes its types, rooms and data known, once for all of them.
#pragma once

#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/sprite_data.h"
#include "game/start.h"

inline void load_whole_game() {
    [[maybe_unused]] static const bool loaded = (game_load(false), add_types_and_rooms(), true);
    load_sprite_data(program_data_folder());  // other tests bring pictures of their own
}

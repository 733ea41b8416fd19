// The real game, loaded once for all benchmarks that play it.
#pragma once

#include "engine/files.h"
#include "engine/game_loop.h"
#include "engine/sprite_data.h"
#include "game/start.h"

inline void load_whole_game() {
    [[maybe_unused]] static const bool loaded = (game_load(false), add_types_and_rooms(), true);
    load_sprite_data(program_data_folder());  // other benchmarks bring pictures of their own
}

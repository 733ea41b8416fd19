#include "game/game_init.h"

#include "players/profiles.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"

void game_init() {
    game_speed() = {};
    players() = {};
    settings() = {};
    session().respawn_point = {};
    session().loadLv.clear();
    session().pauseRet = PauseReturn::none;

    // Tables that players change. What each needs stands above it.
    prof_init();

    for (int slot = 0; slot < profile_count; ++slot) prof_load(slot);
}

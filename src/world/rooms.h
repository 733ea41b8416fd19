// The rooms of the game, in the order of a player's way through them.
#pragma once

#include "engine/ids.h"

struct Rooms {
    RoomId start, splash, menu, base, game, pause;
};
inline Rooms rooms;

// What stands in them at first.
void open_main_menu();
void open_pause_screen();
void open_home_base();

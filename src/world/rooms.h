// The rooms of the game, in the order of a player's way through them.
#pragma once

#include "engine/room.h"

struct Rooms {
    RoomId start, splash, menu, base, game, pause;
};
inline Rooms rooms;

// What each player has to build and buy with, in this game.
#pragma once

#include <array>

#include "world/players.h"

struct Resources {
    std::array<int, maxPlayers> itmCash{20, 20, 20, 20};
    std::array<int, maxPlayers> itmTools{10, 10, 10, 10};
    std::array<int, maxPlayers> itmCells{};
    std::array<int, maxPlayers> itmWood{10, 10, 10, 10};
    std::array<int, maxPlayers> itmStone{10, 10, 10, 10};
};

Resources& resources();

// Asks the question that matters most to players: does the game still answer?
#pragma once
#include <array>
#include <functional>
#include <string>

#include "world/players.h"

// Lets go of all keys, then tries to move each living player by keys of his own, as somebody would who has
// just sat down: leaves the pause, closes panels, gets out of what does not move. Who has lost everybody
// waits for LIFE OVER. Plays on by `step` meanwhile. Returns what is wrong, nothing if all is well.
std::string find_stuck_player(const std::function<void()>& step);

// Whoever lives and plays is in the picture, whatever his friends do: see together.h.
class LostFromPicture {
public:
    void step();
    std::string find();  // who was out of it for seconds since the last question, nothing if nobody was

private:
    std::array<double, maxPlayers> gone{};  // for so long, in 60ths of a second
    std::string lost;
};

// What is counted in this world, but can't be found any more; empty if there is nothing.
std::string find_lost_thing();

// Asks the question that matters most to players: does the game still answer?
#pragma once
#include <functional>
#include <string>

// Lets go of all keys, then tries to move each living player by keys of his own, as somebody would who has
// just sat down: leaves the pause, closes panels, gets out of what does not move. Who has lost everybody
// waits for LIFE OVER. Plays on by `step` meanwhile. Returns what is wrong, nothing if all is well.
std::string find_stuck_player(const std::function<void()>& step);

// A disk that breaks when a test wants it to. The tests' program has its own fopen, write, fclose and rename,
// which the standard library calls, too. They count, and something may happen at the call of any number.
#pragma once
#include <functional>

// What happens in place of that call, and of all that follow. True lets them through, as if nothing had been.
using Accident = std::function<bool()>;

// Runs `work` and has the accident at its call with this number, from 1 on. A large write counts as many, of
// which the first ones reach the disk. False if there were fewer calls than that.
bool with_accident(int call, const Accident& accident, const std::function<void()>& work);

// Runs `work` in a process of its own, as another game would. False if it was killed.
bool in_another_game(const std::function<void()>& work);

// What random players do in one game: a scene for the playtest, the same one for the same seed. They press
// keys by chance, and in between they have aims: they build, move in, learn, dig, shoot, ride together, help
// people,
// sleep, fall apart, put their controls down. Something may come between at any moment: a hit, a save, a
// pause, a gamepad that is gone.
#pragma once

#include <string>
#include <vector>

using Scene = std::vector<std::string>;  // its lines

Scene random_game(unsigned seed, int steps);

// Sets everything that outlives a game to how the program begins, and reads the players' profiles.
#pragma once

void game_init();

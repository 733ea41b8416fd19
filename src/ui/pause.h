// Stops the game and shows the pause screen.
#pragma once

void game_pause();

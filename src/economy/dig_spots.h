// Buried loot.
#pragma once

// Shows the players where to dig: a burst every 10 to 30 steps, in which each spot takes part every first to
// fifth time. Its sparkle is an objFadeEfHigh within 16 px that plays its frames once.
void dig_spots_glitter(double gs);

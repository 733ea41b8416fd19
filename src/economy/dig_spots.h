// Buried loot.
#pragma once

// Now and then a sparkle shows the players where to dig.
void dig_spots_glitter(double gs);

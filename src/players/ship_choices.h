// How much there is to choose from for a player's ship. Profiles keep the chosen rows.
#pragma once

inline constexpr int custom_turrets = 22, custom_repeaters = 21, custom_chassis = 3, custom_modules = 21;
inline constexpr int custom_colours = 96;  // six greys, then rows of 30 hues: bright, pale, dark

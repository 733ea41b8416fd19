// The paints that players choose from for their ship; its mechs wear them too.
#pragma once

#include "engine/color.h"

inline constexpr int custom_colours = 96;  // six greys, then rows of 30 hues: bright, pale, dark
Color get_custom_col(int number);

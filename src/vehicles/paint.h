// The paints that players choose from for their ship; its mechs wear them too.
#pragma once

#include "engine/color.h"
#include "players/ship_choices.h"

Color get_custom_col(int number);

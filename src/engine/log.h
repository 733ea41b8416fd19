// Messages for developers. They go to the error output and never stop the game.
#pragma once
#include <string_view>

void show_debug_message(std::string_view text);

// Worlds on disk.
#pragma once

#include <string_view>

bool load_all(std::string_view file);  // false if it is no good: nothing has changed then

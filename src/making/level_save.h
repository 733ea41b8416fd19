// The whole level in a file: every thing in the world, its cells and its stains.
#pragma once

inline constexpr const char* saved_level = "temp.sva";

[[nodiscard]] bool save_all();  // false: nothing was written, an older file stays
[[nodiscard]] bool load_all();  // false if the file is no good: nothing has changed then

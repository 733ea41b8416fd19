/*
 * Keeps one map from names to things, which asset_add fills and asset_find reads.
 */
#include "engine/names.h"

#include <cstdlib>
#include <unordered_map>

#include "engine/log.h"

namespace {
struct Hash {
    using is_transparent = void;
    // Together with equal_to<> this lets find take a string_view without building a string.
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};

// Made on first use: rows in other files add themselves before main begins.
auto& names() {
    static std::unordered_map<std::string, std::any, Hash, std::equal_to<>> map;
    return map;
}
}  // namespace

void asset_add(std::string_view name, std::any thing) {
    if (names().emplace(name, std::move(thing)).second) return;
    show_debug_message("two things are named " + std::string(name));
    std::abort();
}

// The pointer stays good while the map grows, since its elements do not move.
const std::any* asset_find(std::string_view name) {
    const auto found = names().find(name);
    return found == names().end() ? nullptr : &found->second;
}

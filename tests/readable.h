// What players can read over the world.
#pragma once

#include <algorithm>
#include <string_view>

#include "effects/text_boxes.h"

inline bool can_read(std::string_view words) {
    return std::ranges::any_of(text_boxes().stext, [words](const TextBox& box) {
        return box.text.find(words) != std::string::npos;
    });
}

/*
 * Prints by explicit length, since a view need not end in a zero.
 */
#include "engine/log.h"

#include <cstdio>

void show_debug_message(std::string_view text) {
    std::fprintf(stderr, "%.*s\n", int(text.size()), text.data());
}

/*
 * Turns values into text and back without throwing on bad input: invalid UTF-8 is replaced,
 * unparsable text becomes null.
 */
#include "engine/json.h"

#include <nlohmann/json.hpp>

std::string json_stringify(const Json& value) {
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

Json json_parse(std::string_view text) {
    Json value = Json::parse(text, nullptr, false);
    return value.is_discarded() ? Json() : value;
}

// Lists of numbers, texts and lists as one line of text, and back.
#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string>
#include <string_view>

using Json = nlohmann::json;  // include <nlohmann/json.hpp> where you take one apart

std::string json_stringify(const Json& value);  // without spaces, numbers with full precision
Json json_parse(std::string_view text);         // null if the text is damaged

// The construction table: what players can order from the build menu, in rows of six, the first one lowest.
#pragma once

#include <string_view>

#include "economy/construction/cost.h"
#include "engine/color.h"

enum class Order : unsigned char {
    locked,
    building,  // is built where it lands; the site is reserved until it stands
    package,
    repair,  // a droid that sets up its station
    airStrike
};

struct Style {
    SpriteId sprite;
    double frame = 2;  // of the preview
};

struct ConEntry {
    std::string_view name = "???";
    std::string_view purpose;
    SpriteId icon;
    Color colour = c_white;
    Cost cost;
    Order order = Order::locked;
    TypeId delivery;  // what arrives
    std::vector<Style> styles;
    double gridSnap = 64;  // it is placed in squares of this size
    double door = 0;       // people or cars go in so far before its middle
};

inline constexpr int conMenuRows = 3, conMenuColumns = 6;
const ConEntry& con_entry(int row, int column);

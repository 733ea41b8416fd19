// What players build and buy with. A new resource is a name here and its row in resources.cpp.
#pragma once

#include <array>
#include <string_view>

#include "engine/color.h"
#include "engine/enum_table.h"
#include "engine/ids.h"
#include "engine/maths.h"
#include "world/players.h"

enum class Resource : unsigned char { itmCash, itmTools, itmWood, itmStone, itmCells, count };

struct ResourceKind {
    Resource id;
    std::string_view source;  // where one gets it, as menus tell who has too little
    std::string_view type;    // of those that lie on the ground
    SpriteId icon;
    int start = 10;  // what each player begins with

    // When somebody takes one
    std::array<SoundId, 2> sounds;  // either
    Color colour = c_white;
    double flash = 0.8;   // how bright it is
    double drift = -0.5;  // of its words

    // On the ground, where it moves a little and pulses in its own colour
    double lying = 1;  // how large it looks there
    struct {
        double red = 0, green = 0, blue = 0;
    } pulse;
    struct {
        double turns = 0, degrees = 0;  // with the clock, or to and fro
        int wave = 5;
    } motion;

    // On panels and in menus
    Vec2 place;  // from the middle of the panel
    double size = 0.8;
    Color tint = c_white;
    double upright = 90;  // the angle at which it stands so
    int crossed = 0;      // a second frame that lies across the first one
};

const EnumTable<Resource, ResourceKind>& resource_kinds();

// Of each player in this game: resources()[player][Resource::itmCash]
class Resources {
public:
    Resources();
    EnumTable<Resource, int>& operator[](int player) { return stock[static_cast<std::size_t>(player)]; }

private:
    std::array<EnumTable<Resource, int>, maxPlayers> stock;
};
Resources& resources();

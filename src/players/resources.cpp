/*
 * Holds one table row for each resource, with its look, sounds and starting amount, and fills
 * every player's stock from it. Other code reaches the rows through resource_kinds(), among them
 * the registration of types, which takes type and icon from here. The stock itself is changed
 * through the reference that operator[] returns.
 */
#include "players/resources.h"

#include "sounds/economy.h"
#include "sprites/economy.h"
#include "world/entity.h"

namespace {

// Rows stand in the order of the enum, as they are looked up by that position. Fields left out
// take the defaults of ResourceKind: tools, wood and stone set no start and so begin with 10,
// against 20 for cash and 0 for cells.
constexpr EnumTable<Resource, ResourceKind> kinds({
    {.id = Resource::itmCash,
     .source = "Help people for cash",
     .type = "objItemCash",
     .icon = spr::item_cash,
     .start = 20,
     .sounds = {snd::cash_pickup, snd::cash_pickup},
     .colour = c_lime,
     .flash = 0.9,
     .drift = 0.5,
     .pulse = {.green = 1},
     .motion = {.turns = 1},
     .place = {-148, 48},
     .size = 1},
    {.id = Resource::itmTools,
     .source = "Break crates for tools",
     .type = "objItemTools",
     .icon = spr::item_tools,
     .sounds = {snd::tools_pickup_1, snd::tools_pickup_2},
     .lying = 0.62,  // beside people
     .pulse = {.red = 0.8, .green = 0.7},
     .motion = {.degrees = 16, .wave = 7},
     .place = {-36, 48},
     .upright = 45,
     .crossed = 6},
    {.id = Resource::itmWood,
     .source = "Fell trees for wood",
     .type = "objItemWood",
     .icon = spr::item_wood,
     .sounds = {snd::wood_pickup, snd::wood_pickup},
     .colour = c_orange,
     .flash = 0.9,
     .pulse = {.red = 0.6, .green = 0.2},
     .motion = {.degrees = 8},
     .place = {-148, 72}},
    {.id = Resource::itmStone,
     .source = "Break rocks for stone",
     .type = "objItemStone",
     .icon = spr::item_stone,
     .sounds = {snd::stone_pickup, snd::stone_pickup},
     .pulse = {.red = 1, .green = 1, .blue = 1},
     .motion = {.degrees = -8},
     .place = {-36, 72}},
    {.id = Resource::itmCells,
     .source = "Break a crystal for a cell",
     .type = "objItemCell",
     .icon = spr::item_cell,
     .start = 0,
     .sounds = {snd::cell_pickup, snd::cell_pickup},
     .colour = make_colour_rgb(128, 0, 255),
     .drift = -1,
     .pulse = {.red = 1, .blue = 1},
     .motion = {.turns = 2},
     .place = {76, 60},
     .tint = visCol},
});

}  // namespace

const EnumTable<Resource, ResourceKind>& resource_kinds() { return kinds; }

Resources::Resources() {
    for (auto& of_player : stock)
        for (const ResourceKind& kind : kinds) of_player[kind.id] = kind.start;
}

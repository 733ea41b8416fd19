// What developers have at hand in every game, beside the players' own keys (players/controls.cpp): no key has
// two uses. With the debug panel open (F2) there are more.
#pragma once

#include <string_view>

#include "engine/enum_table.h"
#include "engine/input.h"

// The rows of tool_keys stand in this same order. A new tool goes above `count`, which is no tool
// but their number, and needs a row there.
enum class Tool : unsigned char {
    controls,
    panel,
    spawnList,
    outlines,
    rain,
    wind,
    people,
    fastClock,
    freeZoom,
    hourOn,
    hourBack,
    slowMotion,
    overlay,
    forgive,
    showArea,
    pathNumber,
    emptyPoliceCars,
    shop,
    saveAndReturn,
    farmer,
    shots,
    count
};

// `does` only views its text, which has to outlive the table; string literals do.
struct ToolKey {
    Tool id;
    int key;
    std::string_view does;
};
// A letter key has the code of its capital: 'N' is 78, while 'n' would be 110 and mean another
// key. Two tools have a second use with the right mouse button, which their text alone tells.
inline constexpr EnumTable<Tool, ToolKey> tool_keys({
    {Tool::controls, vk::f1, "controls"},
    {Tool::panel, vk::f2, "debug panel"},
    {Tool::spawnList, vk::f3, "list of what may be put at the pointer"},
    {Tool::outlines, vk::f5, "strength of outlines"},
    {Tool::rain, vk::f6, "rain"},
    {Tool::wind, vk::f7, "wind"},
    {Tool::people, vk::f8, "people stand still"},
    {Tool::fastClock, vk::f11, "fast clock"},
    {Tool::freeZoom, vk::f12, "free zoom, and other chance"},
    {Tool::hourOn, vk::add, "an hour later"},
    {Tool::hourBack, vk::subtract, "an hour earlier, and experience"},
    {Tool::slowMotion, vk::multiply, "slow motion while it is held"},
    {Tool::overlay, vk::divide, "what a picture costs"},
    {Tool::forgive, vk::home, "the police forgets"},
    {Tool::showArea, vk::end, "the area that the players are in"},
    {Tool::pathNumber, 'N', "number of the path underfoot"},
    {Tool::emptyPoliceCars, 'K', "police gets out; with the right mouse button: a car that bursts"},
    {Tool::shop, 'M', "build menu and weapon shop in turn"},
    {Tool::saveAndReturn, 'P', "saves the level and drives in again"},
    {Tool::farmer, 'T', "farmers at the pointer"},
    {Tool::shots, 'L', "with the right mouse button: shots"},
});
// Usable at compile time: key_of(Tool::shop) is 'M'. Tool::count has no row and must not be
// passed.
constexpr int key_of(Tool tool) { return tool_keys[tool].key; }

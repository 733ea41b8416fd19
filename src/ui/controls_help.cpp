// F1: the first player's keys, for what is in this player's hands.
#include <algorithm>
#include <string_view>
#include <vector>

#include "effects/ink.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "fonts.h"
#include "ui/gui_layer.h"
#include "vehicles/heli.h"
#include "world/debug_switches.h"
#include "world/players.h"

namespace {

using Lines = std::vector<std::string_view>;

const Lines on_foot = {"WASD - Move",
                       "Shift - Run / Vault",
                       "E - Action / Enter",
                       "LMB - Shoot",
                       "RMB - Target Lock",
                       "Q - Equip/Unquip Weapon",
                       "Q (HOLD) - Toss Weapon",
                       "R - Reload",
                       "F - Use Item",
                       "",
                       "1 - Switch Weapon",
                       "2 - Previous Item",
                       "3 - Next Item",
                       "Z - Build Menu",
                       "X - Skill Menu"};
const Lines in_vehicle = {"WS - Gas / Brake",    "A/D - Turn", "Space - Handbrake",
                          "Shift - Limit speed", "F - Honk",   "E - Exit"};
const Lines in_helicopter = {"WS - Fwd/Rev", "A/D - Turn", "E - Fly up", "Q - Fly down / Exit"};
const Lines in_ship = {"WASD - Move",
                       "Space - Boost",
                       "LMB - Shoot Primary",
                       "RMB - Shoot Secondary",
                       "RMB (HOLD) - Charge Secondary",
                       "E - Exit"};
const Lines in_ship_of_developers = [] {
    Lines lines = in_ship;
    lines.insert(lines.end() - 1, "1/2 - Switch Secondary");
    return lines;
}();
const Lines in_mech = {"WASD - Move",     "Space - Boost",          "LMB - Shoot",
                       "RMB - Hook Pull", "RMB (HOLD) - Hook Drag", "E - Exit"};

const Lines& lines_for(const GameObject& body) {
    static const Lines none;
    if (is<objHeli>(body)) return in_helicopter;
    switch (body.typeObj) {
        case TypeObj::human:
            return on_foot;
        case TypeObj::vehicle:
            return in_vehicle;
        case TypeObj::ship:
            return debug_switches().showdebug ? in_ship_of_developers : in_ship;
        case TypeObj::mech:
            return in_mech;
        default:
            return none;
    }
}

}  // namespace

void draw_controls_help(double row) {
    static const Lines* lines = nullptr;  // who has just died still reads the last ones
    if (const GameObject* body = get(players()[0].obj)) lines = &lines_for(*body);
    if (debug_switches().showdebug) draw_text(10, 10 + row * 2, "Backspace - Restart");
    if (!lines) return;
    double y = 10 + row * 5, widest = 0;
    for (const std::string_view line : *lines) widest = std::max(widest, string_width(line));
    shader_reset();
    draw_plate({0, y - 12, widest + 26, y + row * static_cast<double>(lines->size()) + 12}, 0.85);
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main));
    for (const std::string_view line : *lines) {
        draw_text(10, y, line);
        y += row;
    }
}

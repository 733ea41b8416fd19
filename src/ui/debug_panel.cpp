#include "ui/debug_panel.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "combat/item_weapon.h"
#include "effects/camera.h"
#include "effects/ink.h"
#include "effects/lettering.h"
#include "effects/look.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "engine/input.h"
#include "fonts.h"
#include "people/wanted.h"
#include "players/controls.h"
#include "players/hud.h"
#include "ship/flight.h"
#include "ui/gui_layer.h"
#include "vehicles/kinds.h"
#include "vehicles/mech_record.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/weather.h"

void step_through(double& value, std::initializer_list<double> values) {
    for (const double* at = values.begin(); at != values.end(); ++at) {
        if (!eq(value, *at)) continue;
        value = at + 1 == values.end() ? *values.begin() : at[1];
        return;
    }
}

namespace {

struct Line {
    std::string text;
    std::function<void()> click;
};

void flip(bool& value) { value = !value; }

std::vector<Line> switches() {
    Look& by = look();
    objCamera& eye = *camera();
    DebugSwitches& debug = debug_switches();
    return {
        {"Mortal " + string(debug.mortal), [&] { flip(debug.mortal); }},
        {"Police " + string(wanted().policeProtection), [] { flip(wanted().policeProtection); }},
        {"Free Zoom " + string(eye.freeZoom) + " (Scroll)", [&] { flip(eye.freeZoom); }},
        {"Toggle Rain", [] { flip(weather().rain); }},
        {"Toggle Wind", [] { flip(weather().wind); }},
        {"Day", [] { day_clock()._hour = 11; }},
        {"Night", [] { day_clock()._hour = 0; }},
        {"GFX Outline " + string(by.outlM),
         [&] {
             step_through(by.outlM, {0, 0.4, 0.8, 1.3, 1.5, 2});
         }},
        {"GFX Glitter " + string(by.glitterStr),
         [&] {
             step_through(by.glitterStr, {0, 2, 4, 8});
         }},
        {"GFX Bloom " + string(by.amount),
         [&] {
             step_through(by.amount, {0, 1, 2, 3, 4, 5});
         }},
        {"GFX Bloom Bright " + string(by.thres),
         [&] {
             step_through(by.thres, {0.65, 0.55, 0.45, 0.35});
         }},
        {"GFX Bloom Spread " + string(by.radius * 100),
         [&] {
             step_through(by.radius, {0.0005, 0.001, 0.002, 0.003, 0.004, 0.005, 0.01});
         }},
    };
}

std::vector<Line> things_to_place() {
    const Vec2 here = camera()->position();
    std::vector<Line> lines;
    switch (debug_switches().showspawn) {
        case 1:
            for (const VehicleToPlace& vehicle : all_vehicles())
                lines.push_back({vehicle.name, [=] { vehicle.place(here); }});
            break;
        case 2:
            for (int weapon = 1; weapon < static_cast<int>(Weapon::count); ++weapon)
                lines.push_back({hwep(static_cast<Weapon>(weapon)).name,
                                 [=] { place_weapon(static_cast<Weapon>(weapon), here).image_angle = 90; }});
            break;
        case 3:
            lines.push_back({"HoverTank", [=] { replace_ship(here); }});
            lines.push_back({"Mech", [=] { park_mech(mech_load(0), here, 0); }});
            break;
    }
    return lines;
}

struct Column {
    double x;
    std::string_view title;
    std::vector<Line> lines;
};
// Its lists would lie over what a player reads meanwhile, and take his clicks.
bool another_page_is_open() {
    const auto menu_open = [](const PlayerHud& panel) { return panel.hudMenuG != HudMenu::none; };
    return debug_switches().showcontrols || control_key_held(0, Control::map) ||
           std::ranges::any_of(hud().player, menu_open);
}
std::vector<Column> columns() {
    if (!camera()) return {};
    if (another_page_is_open()) return {{300, "F2 - Debug", {}}, {550, "F3 - Spawn", {}}};
    return {{300, "F2 - Debug", debug_switches().showdebug ? switches() : std::vector<Line>()},
            {550, "F3 - Spawn", things_to_place()}};
}

constexpr double widest = 240;  // up to the next column

// Calls for each line with its place, and whether the pointer is over it.
void each_line(const std::function<void(const Line&, double x, double y, bool over)>& use) {
    draw_set_font(fnt::font_main);
    const double row = string_height("A");
    const double right = device_mouse_x_to_gui(), down = device_mouse_y_to_gui();
    for (const Column& column : columns()) {
        double y = 10;
        for (const Line& line : column.lines) {
            y += row;
            use(line, column.x, y,
                right > column.x && right < column.x + widest && down > y && down < y + row);
        }
    }
}

}  // namespace

void draw_debug_panel() {
    draw_set_font(fnt::font_main);
    const double row = string_height("A");
    shader_reset();
    for (const Column& column : columns())
        if (const auto lines = static_cast<double>(column.lines.size()); lines > 0)
            draw_plate({column.x - 8, 6 + row, column.x + widest, 16 + row * (lines + 1)}, 0.92);
    each_line([row](const Line&, double x, double y, bool over) {
        if (over) draw_plate({x - 4, y - 1, x + widest - 4, y + row + 1}, 1, plate_chosen);
    });
    for (const Column& column : columns()) write_aside({column.x, 10 + row / 2}, column.title);
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main));
    each_line([](const Line& line, double x, double y, bool over) {
        draw_set_colour(over ? c_yellow : c_white);
        draw_text_transformed(x, y, line.text, std::min(1.0, (widest - 12) / string_width(line.text)), 1, 0);
    });
    draw_set_colour(c_white);
}

void click_debug_panel() {
    each_line([](const Line& line, double, double, bool over) {
        if (!over) return;
        line.click();
        mouse_take_button(mb_left);  // no shot
    });
}

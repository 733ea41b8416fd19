#include "ui/debug_panel.h"

#include <algorithm>
#include <functional>
#include <string>
#include <vector>

#include "combat/item_weapon.h"
#include "economy/menus/card.h"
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
#include "players/profiles.h"
#include "ship/flight.h"
#include "sprites/ship.h"
#include "sprites/vehicles.h"
#include "ui/gui_layer.h"
#include "vehicles/kinds.h"
#include "vehicles/mech_record.h"
#include "vehicles/paint.h"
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

using Picture = std::function<void(Vec2 middle, Vec2 room)>;

struct Line {
    std::string text;
    std::function<void()> click;
    Picture picture = {};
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

void draw_painted(SpriteId sprite, int bare, Color paint, Vec2 middle, Vec2 room) {
    draw_ware({.picture = sprite, .tint = paint}, middle, room, 1);
    draw_ware({.picture = sprite, .frame = static_cast<double>(bare)}, middle, room, 1);
}

constexpr std::string_view pages[] = {"Close", "Vehicles", "Weapons", "Ship and mech"};  // of F3

std::vector<Line> things_to_place() {
    const Vec2 here = camera()->position();
    std::vector<Line> lines;
    switch (debug_switches().showspawn) {
        case 1:
            for (const VehicleToPlace& vehicle : all_vehicles())
                lines.push_back({vehicle.name, [=] { vehicle.place(here); },
                                 [=](Vec2 at, Vec2 room) { draw_kind(*vehicle.kind, at, room, 1); }});
            break;
        case 2:
            for (int number = 1; number < static_cast<int>(Weapon::count); ++number) {
                const auto weapon = static_cast<Weapon>(number);
                lines.push_back(
                    {hwep(weapon).name, [=] { place_weapon(weapon, here).image_angle = 90; },
                     [=](Vec2 at, Vec2 room) { draw_ware({.picture = hwep(weapon).pickup}, at, room, 1); }});
            }
            break;
        case 3:
            const Color paint = get_custom_col(profile_of(0).profShip.chassiCol[0]);
            const MechRecord mech = mech_load(0);
            lines.push_back(
                {"HoverTank", [=] { replace_ship(here); },
                 [=](Vec2 at, Vec2 room) { draw_painted(spr::ship_hull_a, 2, paint, at, room); }});
            lines.push_back({"Mech", [=] { park_mech(mech, here, 0); },
                             [=](Vec2 at, Vec2 room) {
                                 draw_painted(spr::mech_torso, 1, paint, at, room);
                                 draw_painted(spr::mech_head, 1, paint, at, room * 0.45);
                             }});
            break;
    }
    return lines;
}

constexpr double widest = 240, pictures = 96;  // room for words, and beside them

struct Column {
    double x;
    std::string_view title;
    std::vector<Line> lines;
    std::string foot = {}, page = {};  // where its key leads now, and from where
    double right() const { return x + widest + (lines.empty() || !lines[0].picture ? 0 : pictures); }
};
// Its lists would lie over what a player reads meanwhile, and take his clicks.
bool another_page_is_open() {
    const auto menu_open = [](const PlayerHud& panel) { return panel.hudMenuG != HudMenu::none; };
    return debug_switches().showcontrols || who_holds_map() >= 0 ||
           std::ranges::any_of(hud().player, menu_open);
}
std::vector<Column> columns() {
    if (!camera()) return {};
    if (another_page_is_open()) return {{300, "F2 - Debug", {}}, {550, "F3 - Spawn", {}}};
    const auto page = static_cast<std::size_t>(debug_switches().showspawn), last = std::size(pages) - 1;
    return {{300, "F2 - Debug", debug_switches().showdebug ? switches() : std::vector<Line>()},
            {550, "F3 - Spawn", things_to_place(), "F3 - " + std::string(pages[page == last ? 0 : page + 1]),
             std::to_string(page) + " | " + std::to_string(last)}};
}

// Calls for each line with its place, and whether the pointer is over it.
void each_line(const std::vector<Column>& all,
               const std::function<void(const Line&, const Rect& place, bool over)>& use) {
    draw_set_font(fnt::font_main);
    const double row = string_height("A");
    const Vec2 pointer{device_mouse_x_to_gui(), device_mouse_y_to_gui()};
    for (const Column& column : all) {
        Rect place{column.x, 10, column.right(), 10 + row};
        for (const Line& line : column.lines) {
            place.top += row, place.bottom += row;
            use(line, place,
                pointer.x > place.left && pointer.x < place.right && pointer.y > place.top &&
                    pointer.y < place.bottom);
        }
    }
}

}  // namespace

void draw_debug_panel(double titles) {
    draw_set_font(fnt::font_main);
    const double row = string_height("A");
    shader_reset();
    const std::vector<Column> all = columns();
    for (const Column& column : all) {
        const auto lines = static_cast<double>(column.lines.size());
        if (lines == 0) {
            write_key({column.x, 10 + row / 2}, column.title, {.size = 0.75, .alpha = titles});
            continue;
        }
        const double end = 10 + row * (lines + 1), foot = column.foot.empty() ? 0 : row + 4;
        draw_plate({column.x - 8, 6 + row, column.right(), end + foot + 6}, 0.92);
        write_key({column.x, 10 + row / 2}, column.title, {.size = 0.75});
        write_key({column.x, end + foot / 2 + 2}, column.foot, {.colour = c_aqua, .size = 0.9});
        write({column.right() - 10, end + foot / 2 + 2}, column.page, {.side = HAlign::right, .size = 0.9});
    }
    each_line(all, [](const Line& line, const Rect& place, bool over) {
        if (over)
            draw_plate({place.left - 4, place.top - 1, place.right - 4, place.bottom + 1}, 1, plate_chosen);
        if (!line.picture) return;
        const Rect card{place.right - pictures, place.top + 1, place.right - 6, place.bottom - 1};
        draw_plate(card, 1, make_colour_rgb(235, 240, 255));  // guns are dark
        line.picture({(card.left + card.right) / 2, (card.top + card.bottom) / 2},
                     {card.right - card.left - 12, card.bottom - card.top - 2});
        if (!over) return;
        const Vec2 large{place.right + 132, place.top + 64};
        draw_plate({large.x - 120, large.y - 64, large.x + 120, large.y + 64}, 1,
                   make_colour_rgb(235, 240, 255));
        line.picture(large, {208, 104});
    });
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main));
    each_line(all, [](const Line& line, const Rect& place, bool over) {
        draw_set_colour(over ? c_yellow : c_white);
        draw_text_transformed(place.left, place.top, line.text,
                              std::min(1.0, (widest - 12) / string_width(line.text)), 1, 0);
    });
    draw_set_colour(c_white);
}

void click_debug_panel() {
    each_line(columns(), [](const Line& line, const Rect&, bool over) {
        if (!over) return;
        line.click();
        mouse_take_button(mb_left);  // no shot
    });
}

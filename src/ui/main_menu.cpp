#include "ui/main_menu.h"

#include <algorithm>
#include <cmath>

#include "effects/camera.h"
#include "effects/lettering.h"
#include "effects/plate.h"
#include "effects/wipes.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/view.h"
#include "environment/building.h"
#include "fonts.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "sprites/ui.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/grid.h"
#include "world/players.h"
#include "world/rooms.h"

namespace {

constexpr double slide_step = 64, slid_out = 23 * slide_step;

std::string on_off(bool on) { return on ? "ON" : "OFF"; }

double turned_over(double now, double usual) { return now > 0 ? 0 : usual; }

void next_hertz() {
    game_speed().set_hz(game_speed().hz == 60 ? 144 : game_speed().hz == 144 ? 30 : 60);
    room_speed = static_cast<int>(game_speed().hz);
}

// Friends who hold a gamepad think that they are in.
std::string who_plays(int most) {
    const int count = players().count;
    if (count > 1)
        return "For " + std::to_string(count) + " players: " +
               (players()[0].device == Device::gamepad ? "all with gamepads"
                : count == 2                           ? "keyboard and gamepad"
                                                       : "one keyboard, the others gamepads");
    return most > 1 ? "For one player. With friends, choose PLAYERS first" : "Into a new world";
}

}  // namespace

void open_main_menu() {
    session().lvSeedWanted =
        choose(343231419, 432116138, 77737091, 889585204, 17933005);  // worlds with large cities
    begin_game(GameMode::world);
    game_flow().watched = true;
    instance_create<objMainMenu>(0, 0);
}

void objMainMenu::create() {
    depth = -100;
    camera()->mainMenu = true;
    mouseX = device_mouse_x_to_gui();
    mouseY = device_mouse_y_to_gui();
}

void objMainMenu::step() {
    fly_on();
    slide();
    share_devices();
    input.read(true);
    move();
    point_with_mouse();
    if (input.confirm && listens()) choose(sel);
    const bool back = input.back || keyboard_check_pressed(vk::escape);
    if (back && listens() && menu != home) choose(static_cast<int>(rows().size()) - 1);  // "BACK"
}

// As in play, until somebody has chosen the first player's device.
void objMainMenu::share_devices() {
    players().count = std::min(players().count, most_players());  // one may have been pulled out
    if (!device_chosen) follow_devices();
    if (players().count > get_gamepad_count()) players()[0].device = Device::keyboard;
    set_gamepad_order();
}

void objMainMenu::slide() {
    const double gsDef = game_speed().gsDef;
    if (menuEnd) {
        textA = std::max(textA - 0.05 * gsDef, 0.0);
    } else if (menu == menuG) {
        textX = std::max(textX - slide_step * gsDef, 0.0);
    } else if (lt(textX, slid_out)) {
        textX += slide_step * gsDef;
    } else {
        last[menu] = sel;
        menu = menuG;
        sel = last[menu];
    }
}

std::vector<MenuRow> objMainMenu::rows() {
    const auto open = [this](Page page) { return [this, page] { menuG = page; }; };
    Settings& now = settings();
    const int most = most_players();
    switch (menu) {
        case home:
            return {{"STORY", open(story), "An open world, alone or with friends"},
                    {"ARENA", {}, "Closed: the fights are out on the roads"},
                    {"SETTINGS", open(options), "Sound, speed and light"},
                    {"EXTRAS", open(extras), "An empty shelf"},
                    {"QUIT", game_end, "Leaves the game"}};
        case story:
            return {{"NEW", open(new_game), "Another world each time"},
                    {"CONTINUE", {}, "No world to go on in: each one ends when you quit it"},
                    {"BACK", open(home)}};
        case options:
            return {
                {"MUSIC: " + on_off(now.music > 0),
                 [&now] { now.music = turned_over(now.music, Settings().music); },
                 "The songs, here and on the road"},
                {"SFX: " + on_off(now.sfx > 0), [&now] { now.sfx = turned_over(now.sfx, Settings().sfx); },
                 "Engines, shots, steps and voices"},
                {"MONITOR HERTZ: " + string(game_speed().hz), next_hertz,
                 "Pictures a second: 144 for fast screens, 30 for slow computers"},
                {"ADVANCED LIGHT: " + on_off(now.normalMap), [&now] { now.normalMap = !now.normalMap; },
                 "Light brings out how rough the ground is"},
                {"BACK", open(home)}};
        case extras:
            return {{"UNAVAILABLE", {}, "Nothing on the shelf"}, {"BACK", open(home)}};
        default:
            Device& device = players()[0].device;
            const bool pad = device == Device::gamepad;
            return {{"START", [this] { begin(); }, who_plays(most)},
                    {"PLAYERS: " + std::to_string(players().count),
                     [most] { players().count = players().count % most + 1; },
                     most == 1           ? "Connect a gamepad to play with a friend"
                     : most < maxPlayers ? "Up to " + std::to_string(most) + ": one more with each gamepad"
                                         : "Up to four, at one screen"},
                    {pad ? "P1 Control: Gamepad" : "P1 Control: Keyboard",
                     [this, &device, pad] {
                         device = pad ? Device::keyboard : Device::gamepad;
                         device_chosen = true;
                     },
                     get_gamepad_count() == 0 ? "No gamepad is connected" : "What the first player holds"},
                    {"BACK", open(story)}};
    }
}

void objMainMenu::begin() {
    menuEnd = true;
    fade_to(rooms.game);
}

// ---- Words

namespace {

MenuColumn column_of(int page, std::size_t rows) {
    return {{gui_width * 0.5, gui_height * 0.5}, rows, page == objMainMenu::home ? 1 : 0.7, 0.95};
}

// A light that wanders round the chosen one.
Ink lit_in_turn() {
    return {.edge = 2,
            .line = 0,
            .light = {0, 1, 0.5, 0.8},
            .dark = {0, 0.5, 1, 0.8},
            .from = polar(2000, current_time() * 0.2)};
}

constexpr Color heading = make_colour_rgb(0xFF, 0xC2, 0x4A), plain_words = make_colour_rgb(0xA8, 0xB4, 0xC4);

// A piece of road that the visitors' vines have begun to take.
void draw_title(double alpha) {
    constexpr Vec2 at{gui_width * 0.5, 220};
    constexpr Color vine = merge_colour(visCol, c_fuchsia, 0.25);
    struct Vine {
        double right, down, angle, size;
    };
    constexpr Vine vines[] = {{-580, 98, 12, 1.3}, {-588, 90, 40, 0.9}, {-560, 104, 2, 0.7},
                              {600, 94, 167, 1.4}, {598, 84, 136, 0.8}, {590, -92, 188, 0.9}};
    draw_sprite_ext(spr::title_road, 0, at.x, at.y, 1, 1, 0, c_white, alpha);
    draw_solid({fnt::font_title, 1.3, 10, heading, heading}, at.x, at.y, "BACKROADS", alpha);
    draw_inked({.edge = 2, .line = 3, .colour = {0, 0, 0, alpha}}, sprite_get_texture(spr::visitor_vine, 0));
    for (const Vine& one : vines)
        draw_sprite_ext(spr::visitor_vine, current_time() * 0.004 + one.right, at.x + one.right,
                        at.y + one.down, one.size, one.size, one.angle, vine, alpha);
    shader_reset();
}

}  // namespace

// A pointer that rests takes nothing away from keys and gamepads.
void objMainMenu::point_with_mouse() {
    const double x = device_mouse_x_to_gui(), y = device_mouse_y_to_gui();
    const bool clicked = mouse_check_button_pressed(mb_left);
    if (!clicked && x == mouseX && y == mouseY) return;
    mouseX = x;
    mouseY = y;
    if (!listens()) return;
    const std::vector<MenuRow> now = rows();
    const MenuColumn column = column_of(menu, now.size());
    for (int i = 0; i < static_cast<int>(now.size()); ++i) {
        const double half = string_width(now[static_cast<std::size_t>(i)].words) * column.size * 0.5;
        const double right = x - gui_width * 0.5, down = y - column.y(i);
        if (right <= -half || right > half || down <= -column.row * 0.5 || down > column.row * 0.5) continue;
        sel = i;
        if (clicked) choose(i);
        return;
    }
}

void objMainMenu::draw() {
    constexpr double middle = gui_width * 0.5;
    matrix_set(matrix_build(camera_get_view_x(), camera_get_view_y(), 0, 1, 1));
    draw_set_colour(c_black);
    const double cut = std::min(flown, flightTime - flown) / 40;  // it comes out of the dark and goes back
    draw_set_alpha(lerp(1, 0.25, clamp(cut, 0, 1)));
    draw_rectangle(0, 0, gui_width, gui_height, false);
    draw_sprite_ext(spr::light_soft, 0, middle, gui_height * 0.5, 7, 6, 0, c_black, 0.6 * textA);

    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_title(textA);

    const std::vector<MenuRow> now = rows();
    const MenuColumn column = column_of(menu, now.size());
    // The words part a little to both sides while they go and come, and the plate grows or shrinks to hold
    // them.
    const double gone = std::min(1.0, textX / slid_out), there = textA * (1 - gone * gone);
    const Rect all = column_of(home, 5).page(400), own = column.page(400);
    const Rect page{all.left, lerp(own.top, all.top, gone), all.right, lerp(own.bottom, all.bottom, gone)};
    draw_plate(page, 0.85 * textA);
    draw_chosen_plate(page, column, sel, there);
    if (const std::string& note = now[static_cast<std::size_t>(sel)].note; !note.empty())
        write_on_plate({middle, page.bottom + 40}, note,
                       {.side = HAlign::centre, .size = 1.1, .alpha = there});
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    double aside = 40 * gone;
    for (int i = 0; i < static_cast<int>(now.size()); ++i, aside = -aside) {
        const MenuRow& row = now[static_cast<std::size_t>(i)];
        const bool chosen = i == sel;
        draw_choice(row.words, middle + aside, column.y(i), column.size, chosen ? c_white : plain_words,
                    chosen, (row.act ? 1 : 0.5) * there, chosen ? lit_in_turn() : lit_from_above);
    }
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);

    draw_set_colour(c_black);
    draw_set_alpha(textA);
    draw_rectangle(0, 0, gui_width, 64, false);
    draw_rectangle(0, gui_height - 64, gui_width, gui_height, false);
    draw_set_alpha(1);
    matrix_reset();
}

// ---- The view

namespace {

// Of some roads, the one with most houses around it.
Vec2 sight() {
    std::vector<Vec2> houses;
    for (const objBuild& house : instances_all<objBuild>()) houses.push_back(house.position());
    const std::vector<CellIndex>& roads = world_grid().road;
    Vec2 best;
    long most = -1;
    for (int tries = 0; tries < 20; ++tries) {
        const CellIndex cell = choose_from(roads);
        const Vec2 at{cell_pos(cell.i), cell_pos(cell.j)};
        const Rect seen{at.x - 900, at.y - 500, at.x + 900, at.y + 500};
        const long count = std::ranges::count_if(houses, [&](Vec2 house) { return seen.contains(house); });
        if (count > most) most = count, best = at;
    }
    return best;
}

}  // namespace

// Slowly across the city, then somewhere else.
void objMainMenu::fly_on() {
    if (!game_flow().ready || world_grid().road.empty()) return;
    if (ge(flown, flightTime)) {
        flown = 0;
        way = polar(0.6, random(360));
        from = sight() + way * (-flightTime / 2);
    }
    flown += game_speed().gsDef;
    camera()->show_place(from + way * flown);
}

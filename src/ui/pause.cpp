#include "ui/pause.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "effects/camera.h"
#include "effects/ink.h"
#include "effects/lettering.h"
#include "effects/plate.h"
#include "effects/wipes.h"
#include "engine/audio.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/room.h"
#include "engine/surface.h"
#include "engine/view.h"
#include "engine/window.h"
#include "picture/renderer.h"
#include "picture/world_map.h"
#include "players/controls.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "sprites/ui.h"
#include "ui/life_over.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/generation.h"
#include "world/objectives.h"
#include "world/players.h"
#include "world/rooms.h"

namespace {

// What the pause remembers of the game that waits.
struct Frozen {
    Surface picture;
    Vec2 eye;
    RoomId room;
    int lost_gamepad = -1;  // whose went out
    int paused_by = -1;     // he leads the menu
} frozen;

// Who did. -1: nobody.
int pause_pressed() {
    for (int slot = 0; slot < players().count; ++slot)
        if (take_press(slot, Control::pause)) return slot;
    return -1;
}

// On the keyboard the same key closes what lies open, first of all.
bool close_what_is_open(int slot) {
    if (slot < 0 || players()[slot].device != Device::keyboard) return false;
    DebugSwitches& lists = debug_switches();
    if (lists.lists_are_open()) {
        lists.showspawn = 0;
        lists.showdebug = lists.showcontrols = false;
        return true;
    }
    GameObject* body = get(players()[slot].obj);
    if (!body || hud()[slot].hudMenuG == HudMenu::none) return false;
    body->set_alarm(Acting::close_menu, 1);
    return true;
}

// Whoever's gamepad went out can only stand there. -1: nobody's.
int who_lost_gamepad() {
    for (int slot = 0; slot < players().count; ++slot)
        if (players()[slot].device == Device::gamepad && gamepad_went_out(players()[slot].pad)) return slot;
    return -1;
}

}  // namespace

// But not in the dark: while a world is made, on the way to another room or out of a pause, or once life is
// over.
void listen_for_pause() {
    const GameFlow& flow = game_flow();
    if (flow.watched || !flow.ready || wiping() || room_persistent || instance_number<objExpdFail>() > 0)
        return;
    const int lost = who_lost_gamepad(), pressed = pause_pressed();
    if (lost < 0 && !window_was_left() && (pressed < 0 || close_what_is_open(pressed))) return;
    game_pause();
    frozen.lost_gamepad = lost;
    frozen.paused_by = pressed;
}

void game_pause() {
    room_persistent = true;  // the game goes on there
    frozen.picture = Surface(gui_width, gui_height);
    surface_set_target(frozen.picture);
    draw_to_window();
    surface_reset_target();
    if (const objCamera* eye = camera()) frozen.eye = eye->position();
    frozen.room = room_current();
    room_goto(rooms.pause);
}

void open_pause_screen() { instance_create<objPause>(0, 0); }

void objPause::create() {
    application_surface_draw_enable(true);
    audio_hold_places(true);
    input.leads = frozen.paused_by;
}

void objPause::clean_up() {
    application_surface_draw_enable(false);
    audio_hold_places(false);
    frozen = {};
}

void objPause::step() {
    if (lt(veil, 0.7)) veil += 0.05;
    follow_devices();
    input.read();
    if (unpauseCool > 0) {
        --unpauseCool;
        return;
    }
    if (pause_pressed() >= 0 || input.back) return room_goto(frozen.room);
    move();
    if (input.confirm) choose(sel);
}

std::vector<MenuRow> objPause::rows() {
    const auto go_on = [](PauseReturn with) {
        return [with] {
            session().pauseRet = with;
            room_goto(frozen.room);
        };
    };
    const auto restart = [begin = go_on(PauseReturn::restart)] {
        audio_stop_all();  // the fight that waited would be heard once more
        begin();
    };
    const auto quit = [] {
        room_drop(frozen.room);
        room_goto(rooms.menu);
    };
    const bool stays = game_flow().gameMode == GameMode::base;  // the home base is always there
    const char* ends = stays ? nullptr : "this world ends";
    std::vector<MenuRow> all{{"Resume", go_on(PauseReturn::none)},
                             {"Restart (New Map)", restart, {}, ends},
                             {"Quit", quit, {}, ends}};
    if (quests().inQuest)
        all.insert(all.begin() + 1,
                   {"Abandon Quest", go_on(PauseReturn::abandonQuest), {}, "this quest ends"});
    return all;
}

namespace {

constexpr double left_column = 270;  // middle of all beside the map

// What there is to find, as it is marked on the map, and where the shops are. On a plate below another one.
void draw_finds(const Rect& above, double alpha) {
    if (game_flow().gameMode != GameMode::world) return;
    std::vector<Objective> all = objectives().totOb;
    all.push_back(objectives().cages());
    std::erase_if(all, [](const Objective& one) { return one.total == 0; });  // this world has none
    constexpr double row = 48;
    const double top = above.bottom + 20,
                 rows = static_cast<double>(all.size() + std::size(WorldMap::shop_kinds) + 1);
    draw_plate({above.left, top, above.right, top + row * rows + 24}, 0.85 * alpha);
    double y = top + 12 + row / 2;
    for (const Objective& one : all) {
        Ink::Tone line = line_round(one.colour);
        line.a = alpha;
        draw_inked({.edge = 2, .line = 3, .colour = line}, sprite_get_texture(one.icon, 0));
        draw_sprite_ext(one.icon, 0, above.left + 46, y, 0.75, 0.75, 0, one.colour, alpha);
        write({above.left + 90, y}, one.label, {.size = 1.1, .alpha = alpha});
        write({above.right - 24, y}, std::to_string(one.done) + " | " + std::to_string(one.total),
              {.colour = one.is_full() ? c_lime : c_white,
               .side = HAlign::right,
               .size = 0.8,
               .font = fnt::font_talk,
               .alpha = alpha});
        y += row;
    }
    for (int kind = 0; const auto& [name, badge] : WorldMap::shop_kinds) {
        draw_sprite_ext(spr::map_place, kind++, above.left + 46, y, 0.6, 0.6, 0, badge, alpha);
        write({above.left + 90, y}, name, {.size = 1.1, .alpha = alpha});
        y += row;
    }
    write_key({above.left + 24, y}, control_names(Control::map) + " - Large map (hold)",
              {.widest = above.right - above.left - 48, .alpha = alpha});
}

}  // namespace

void objPause::draw() {
    draw_surface(frozen.picture, 0, 0);
    draw_set_colour(c_black);
    draw_set_alpha(veil);
    draw_rectangle(0, 0, gui_width, gui_height, false);
    draw_set_alpha(1);
    if (game_flow().gameMode == GameMode::world && who_holds_map() >= 0) return draw_large_map(frozen.eye);
    draw_map();
    const double alpha = std::min(1.0, veil / 0.7);
    if (frozen.lost_gamepad >= 0)
        write({left_column, 80},
              "The gamepad of player " + std::to_string(frozen.lost_gamepad + 1) + " went out",
              {.colour = player_colour(frozen.lost_gamepad), .side = HAlign::centre, .alpha = alpha});
    draw_finds(draw_rows({left_column, gui_height * 0.34}, alpha), alpha);
}

namespace {

// The map with all land, to the right of the choices.
struct MapPlace {
    double world = 1, scale = 1;  // pixels of the screen for one of the world, for one of the map
    Vec2 corner;
    Rect sheet;  // land, and some sea around it

    MapPlace() {
        const WorldMap& map = world_map();
        const Rect& land = map.land;
        constexpr double sea = 44;
        constexpr Rect room{2 * left_column + sea, 24 + sea, gui_width - 32 - sea, gui_height - 24 - sea};
        constexpr double width = room.right - room.left, height = room.bottom - room.top;
        world = std::min(
            {width / (land.right - land.left), height / (land.bottom - land.top), WorldMap::closest});
        scale = world / map.percent;
        corner = Vec2{(room.left + room.right) * 0.5, (room.top + room.bottom) * 0.5} -
                 Vec2{land.left + land.right, land.top + land.bottom} * (world * 0.5);
        const Vec2 first = at({land.left, land.top}), last = at({land.right, land.bottom});
        sheet = Rect{first.x, first.y, last.x, last.y}.grown(sea);
    }
    Vec2 at(Vec2 place) const { return corner + place * world; }
};

void arrow(Vec2 tip, double length, double width, Color colour, double alpha) {
    draw_sprite_ext(spr::map_arrow, 0, tip.x, tip.y, length, width, 270, colour, alpha);
}

}  // namespace

void objPause::draw_map() {
    const MapPlace place;
    draw_chart(place.sheet, std::min(1.0, veil / 0.7));
    draw_chart_land(place.corner, place.scale, 0.7);

    const Vec2 bob{0, 2 * std::sin(current_time() / 200)};
    draw_map_signs(place.corner + bob, place.scale);
    const Vec2 here = place.at(frozen.eye) + bob;
    arrow(here + Vec2{0, 5}, 0.62, 0.42, c_white, 0.9);
    arrow(here, 0.5, 0.3, c_aqua, 1);
}

#include "ui/gui_layer.h"

#include <algorithm>
#include <cmath>

#include "effects/ink.h"
#include "effects/lettering.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "fonts.h"
#include "picture/words.h"
#include "picture/world_map.h"
#include "players/controls.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "sprites/effects.h"
#include "ui/debug_panel.h"
#include "ui/minimap.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/objectives.h"
#include "world/players.h"

namespace {

void draw_clock() {
    const DayClock& clock = day_clock();
    const auto two_digits = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    write_on_plate({gui_width * 0.8, gui_height * 0.03},
                   two_digits(clock._hour) + ":" + two_digits(clock._min),
                   {.side = HAlign::centre, .size = 0.7, .font = fnt::font_clock, .alpha = hud().hudA});
}

void draw_intro_panel() {
    const double alpha = game_flow().introA;
    if (alpha <= 0) return;
    constexpr double left = gui_width * 0.1, top = gui_height * 0.15;
    constexpr double right = gui_width * 0.3, bottom = gui_height * 0.85, line = 8;
    constexpr Color sunset = c_orange, dusk = make_colour_rgb(128, 0, 128);
    draw_set_alpha(alpha * 0.4);
    draw_rectangle_colour(left, top, right, bottom, sunset, sunset, dusk, dusk, false);
    draw_set_alpha(alpha);
    draw_set_colour(c_black);
    draw_rectangle_w(left, top, right, bottom, line);
    draw_set_alpha(1);
}

void draw_start_of_game() {
    const GameFlow& flow = game_flow();
    if (flow.startReady == 3) return;
    const double bar = gui_height * 0.15 * flow.blackBar;
    draw_set_colour(c_black);
    draw_set_alpha(1);
    draw_rectangle(0, 0, gui_width, bar, false);
    draw_rectangle(0, gui_height - bar, gui_width, gui_height, false);
    draw_set_alpha(flow.startShowBlackA);
    draw_rectangle(0, 0, gui_width, gui_height, false);
    draw_set_alpha(1);
    if (flow.setShows && !flow.startShowDone)
        write_key({gui_width * 0.5, gui_height - bar / 2}, control_names(Control::action) + " - Skip",
                  {.side = HAlign::centre});
}

void draw_key_plate(Vec2 at, const std::string& words, double alpha) {
    const double half = key_width(words) / 2;
    draw_plate({at.x - half - 14, at.y - 22, at.x + half + 14, at.y + 22}, 0.8 * alpha);
    write_key(at, words, {.side = HAlign::centre, .alpha = alpha});
}

constexpr Vec2 map_key{gui_width - 168, 506};  // beside the counters of a new world

bool menu_reaches(Vec2 place) {
    return std::ranges::any_of(hud().panels_on_screen(),
                               [place](const Rect& panel) { return panel.grown(44).contains(place); });
}

void draw_hints() {
    draw_set_font(fnt::font_main);
    write_key({10, 10 + string_height("A") / 2}, key_names("F1", "BACK") + " - Controls",
              {.size = 0.75, .alpha = 0.7});
    if (game_flow().gameMode == GameMode::base)  // it has no door
        draw_key_plate({gui_width * 0.5, gui_height - 48}, key_names("ENTER", "START") + " - New world", 1);
    else if (objectives().found.empty() && !menu_reaches(map_key))  // where all that is
        draw_key_plate(map_key,
                       key_names("ESC", "START") + (objectives().is_complete() ? " - New map" : " - Map"),
                       hud().hudA * hud().names_of_finds());
    // What few need all evening is written beside the help, and while everything is new.
    const bool reads = debug_switches().showcontrols || debug_switches().lists_are_open();
    const double seldom_used = reads ? 0.3 : 0.3 * hud().names_of_finds();
    draw_debug_panel(seldom_used);
    write({80, 80}, std::round(fps_real()), {.side = HAlign::centre, .size = 0.75, .alpha = seldom_used});
    if (debug_switches().showcontrols) draw_controls_help();
}

}  // namespace

void draw_gui_layer() {
    draw_words();
    quests_draw_gui();  // under all that players read meanwhile: stars, clock, map
    if (game_flow().introA <= 0) draw_hud();
    if (game_flow().gameMode == GameMode::world) {
        const bool map = game_flow().startReady == 3 && who_holds_map() >= 0;
        if (!map || players().count > 1) draw_minimap();  // it would hide land of the large one
        if (map) draw_main_map();
        draw_clock();
    }

    const bool hints = !game_flow().allDead, lists = debug_switches().lists_are_open();
    if (hints && !lists) draw_hints();
    draw_intro_panel();
    draw_start_of_game();
    if (hints && lists) draw_hints();  // the bars would hide their first rows
}

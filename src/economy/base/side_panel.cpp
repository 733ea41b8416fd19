#include "economy/base/side_panel.h"

#include <algorithm>
#include <string>

#include "economy/menus/card.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "players/hud.h"
#include "sprites/economy.h"
#include "world/game_speed.h"
#include "world/objectives.h"
#include "world/players.h"

void objMenuPar::step() {
    const double gsDef = game_speed().gsDef;
    if (dest) {
        if (gt(allA, 0))
            allA -= 0.1 * gsDef;
        else
            instance_destroy(*this);
        return;
    }
    hold_player(player);
    allXAdd -= allXAdd * eased(0.1, gsDef);
    if (has_left(player) || take_press(player, Control::unequip) ||
        (!chooses() && take_press(player, Control::action)))
        back();
}

Rect objMenuPar::place() const {
    const double edge = side > 0 ? 0 : gui_width;
    const Vec2 middle{edge + (menuSideSpace + menuWidth / 2) * side + allXAdd,
                      gui_height - menuBottomSpace - menuHeight / 2};
    return {middle.x - menuWidth / 2, middle.y - menuHeight / 2, middle.x + menuWidth / 2,
            middle.y + menuHeight / 2};
}

void objMenuPar::draw_gui() {
    constexpr double foot = 22;  // so far above it stand the words
    const Rect panel = place();
    draw_plate(panel, 0.96 * allA);
    draw_rim(panel.grown(2), allA, player_colour(player));
    write_key({(panel.left + panel.right) / 2, panel.bottom - foot},
              key_words(player, Control::unequip, "Close"), {.side = HAlign::centre, .alpha = allA});
}

namespace {

// The world that waits outside, what there is to find in each, how much of it was found in the last one, and
// how to get there.
void draw_way_out(int player, double alpha) {
    constexpr Color plain = make_colour_rgb(170, 180, 200);
    constexpr Rect sheet{380, 130, gui_width - 380, 790};
    constexpr double map = 560, row = 62, left = sheet.left + map + 90, right = sheet.right - 40;
    draw_plate(sheet, 0.97 * alpha);
    draw_rim(sheet.grown(2), alpha, player_colour(player));
    const double size = map / sprite_get_width(spr::base_world_map);
    draw_sprite_ext(spr::base_world_map, 0, sheet.left + 50 + map / 2, (sheet.top + sheet.bottom) / 2, size,
                    size, 0, c_white, alpha);

    double y = sheet.top + 62;
    write({left, y}, "A new world",
          {.size = 1.2, .widest = right - left, .font = fnt::font_talk, .alpha = alpha});
    const std::vector<Objective>& finds = objectives().totOb;
    const bool was_there = std::ranges::any_of(finds, &Objective::total);
    write({left, y += 46}, was_there ? "To find there, and found in your last one" : "To find there",
          {.colour = plain, .widest = right - left, .alpha = alpha});
    y += 16;
    for (const Objective& one : finds) {
        y += row;
        draw_inked({.edge = 2, .line = 3, .colour = line_round(one.colour)}, sprite_get_texture(one.icon, 0));
        draw_sprite_ext(one.icon, 0, left + 22, y, 0.9, 0.9, 0, one.colour, alpha);
        write({left + 62, y}, one.label, {.size = 1.1, .alpha = alpha});
        if (one.total > 0)
            write({right, y}, std::to_string(one.done) + " | " + std::to_string(one.total),
                  {.side = HAlign::right, .size = 0.8, .font = fnt::font_talk, .alpha = alpha});
    }
    const Rect key{left - 6, sheet.bottom - 92, right, sheet.bottom - 36};
    draw_plate(key, alpha, plate_chosen);
    write_key({(key.left + key.right) / 2, (key.top + key.bottom) / 2},
              has_mouse(player) ? "ENTER - Go there" : "START - Restart (New Map)",
              {.side = HAlign::centre, .size = 1.1, .widest = key.right - key.left - 24, .alpha = alpha});
}

}  // namespace

// Large, since it is what one came to see: once, however many stand at the table.
void objMEmbark::draw_gui() {
    if (&*instances<objMEmbark>().begin() == this) draw_way_out(player, allA);
    objMenuPar::draw_gui();
    const Rect panel = place();
    draw_sprite_ext(spr::base_world_map, 0, (panel.left + panel.right) / 2, panel.top + 80, 0.95, 0.95, 0,
                    c_white, allA);
}

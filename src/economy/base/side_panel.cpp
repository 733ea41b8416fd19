#include "economy/base/side_panel.h"

#include <algorithm>

#include "economy/base/pieces.h"
#include "economy/menus/card.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "players/hud.h"
#include "sprites/economy.h"
#include "sprites/ui.h"
#include "world/game_speed.h"
#include "world/grid.h"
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
    if (menu_is_forgotten(player) || take_press(player, Control::unequip) ||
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
    write({(panel.left + panel.right) / 2, panel.bottom - foot}, key_words(player, Control::unequip, "Close"),
          {.side = HAlign::centre, .alpha = allA});
}

namespace {
// Light over dark glass, as on the table itself.
void draw_plan(const Rect& room, double alpha) {
    constexpr Color light = make_colour_rgb(90, 210, 240);
    const WorldGrid& grid = world_grid();
    const auto open = [&grid](int i, int j) { return grid.inside(i, j) && !grid.at(i, j).block; };
    int left = grid.gridSz, top = left, right = 0, bottom = 0;
    for (int i = 0; i < grid.gridSz; ++i)
        for (int j = 0; j < grid.gridSz; ++j)
            if (open(i, j)) {
                left = std::min(left, i), right = std::max(right, i + 1);
                top = std::min(top, j), bottom = std::max(bottom, j + 1);
            }
    if (left >= right) return;
    const double cell =
        std::min((room.right - room.left) / (right - left), (room.bottom - room.top) / (bottom - top));
    const Vec2 corner{(room.left + room.right - cell * (left + right)) / 2,
                      (room.top + room.bottom - cell * (top + bottom)) / 2};
    draw_set_alpha(0.45 * alpha);
    for (int i = left; i < right; ++i)
        for (int j = top; j < bottom; ++j) {
            if (!open(i, j)) continue;
            const double x = corner.x + i * cell, y = corner.y + j * cell;
            draw_set_colour(merge_colour(grid.at(i, j).col, light, 0.4));
            draw_rectangle(x, y, x + cell, y + cell, false);
        }
    draw_set_alpha(1);
    const double scale = cell / 256;
    const auto lay = [&](const Instance& thing, Color colour, double strength) {
        const Vec2 at = corner + thing.position() * scale;
        draw_sprite_ext(thing.sprite_index, thing.image_index, at.x, at.y, scale, scale, thing.image_angle,
                        colour, strength * alpha);
    };
    for (const objBaseDecor& thing : instances_all<objBaseDecor>()) lay(thing, c_white, 0.6);
    for (const objBaseWall& wall : instances_all<objBaseWall>())
        if (wall.sprite_index == spr::base_wall) lay(wall, light, 1);
    for (int slot = 0; slot < players().count; ++slot) {
        const GameObject* body = get(players()[slot].obj);
        if (!body) continue;
        const Vec2 at = corner + body->position() * scale;
        for (const auto& [size, colour] : {std::pair(0.42, c_black), std::pair(0.34, player_colour(slot))})
            draw_sprite_ext(spr::map_player, 0, at.x, at.y, size, size, body->chassiDir, colour, alpha);
    }
}
}  // namespace

void objMEmbark::draw_gui() {
    objMenuPar::draw_gui();
    Rect room = place().grown(-14);
    room.bottom -= 30;
    draw_plate(room, allA, plate_niche);
    draw_plan(room.grown(-10), allA);
}

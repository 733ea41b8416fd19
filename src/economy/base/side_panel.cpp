#include "economy/base/side_panel.h"

#include <algorithm>

#include "economy/base/hangar.h"
#include "economy/base/pieces.h"
#include "economy/event_trigger.h"
#include "economy/menus/card.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "players/hud.h"
#include "ship/ship.h"
#include "sprites/economy.h"
#include "sprites/ui.h"
#include "vehicles/mech.h"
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

// The plan of all rooms, on a plate like that of the panel: their floors, walls and furniture, the
// ships and mechs on show, and who stands where.
void draw_plan(const Rect& room, Color rim, double alpha) {
    constexpr Color light = make_colour_rgb(150, 225, 245);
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
    const Vec2 first = corner + Vec2(left, top) * cell, last = corner + Vec2(right, bottom) * cell;
    const Rect sheet = Rect{first.x, first.y, last.x, last.y}.grown(30);
    draw_plate(sheet, 0.97 * alpha);
    draw_rim(sheet.grown(2), alpha, rim);

    const double scale = cell / 256;
    matrix_set(matrix_build(corner.x, corner.y, 0, scale, scale));
    draw_set_alpha(alpha);
    for (int i = left; i < right; ++i)
        for (int j = top; j < bottom; ++j) {
            if (!open(i, j)) continue;
            draw_set_colour(merge_colour(grid.at(i, j).col, make_colour_rgb(40, 74, 96), 0.55));
            draw_rectangle(i * 256, j * 256, (i + 1) * 256, (j + 1) * 256, false);
        }
    draw_set_alpha(1);
    const auto lay = [alpha](const Instance& thing, Color colour) {
        draw_sprite_ext(thing.sprite_index, thing.image_index, thing.x, thing.y, thing.image_xscale,
                        thing.image_yscale, thing.image_angle, colour, alpha);
    };
    for (const objBaseDecor& thing : instances_all<objBaseDecor>()) lay(thing, c_white);
    for (const objBaseHatchPlat& lift : instances_all<objBaseHatchPlat>()) lay(lift, lift.image_blend);
    for (const objBaseWall& wall : instances_all<objBaseWall>())
        if (wall.sprite_index == spr::base_wall) lay(wall, light);
    for (const objShip& ship : instances_all<objShip>())
        draw_sprite_ext(ship.chassi, 0, ship.x, ship.y, ship.drawn_size(), ship.drawn_size(), ship.chassiDir,
                        ship.chassicol1, alpha);
    for (const objMech& mech : instances_all<objMech>()) mech.draw_mech(mech, mech.mechSz);
    matrix_reset();

    const auto name = [&](Vec2 place, std::string_view words) {
        write_on_plate(corner + place * scale, words, {.side = HAlign::centre, .alpha = alpha});
    };
    for (const objEventTrigger& spot : instances_all<objEventTrigger>())
        if (spot.trigger == Opens::map) name(spot.position() + Vec2{0, -125}, "Map");
    for (const objShip& ship : instances_all<objShip>()) name(ship.position() + Vec2{0, 125}, "Ship");
    for (const objMech& mech : instances_all<objMech>()) name(mech.position() + Vec2{0, 100}, "Mech");
    for (int slot = 0; slot < players().count; ++slot) {
        const GameObject* body = get(players()[slot].obj);
        if (!body) continue;
        const Vec2 at = corner + body->position() * scale;
        for (const auto& [size, colour] : {std::pair(1.28, c_black), std::pair(1.0, player_colour(slot))})
            draw_sprite_ext(spr::map_player, 0, at.x, at.y, size * scale, size * scale, body->chassiDir,
                            colour, alpha);
        write(at - Vec2{42 * scale, 0}, "P" + std::to_string(slot + 1),
              {.colour = player_colour(slot), .side = HAlign::right, .alpha = alpha});
    }
}

}  // namespace

// Large, since it is what one came to see: once, however many stand at the table.
void objMEmbark::draw_gui() {
    if (&*instances<objMEmbark>().begin() == this)
        draw_plan({290, 130, gui_width - 290, 780}, player_colour(player), allA);
    objMenuPar::draw_gui();
    const Rect panel = place();
    draw_sprite_ext(spr::icon_base, 0, (panel.left + panel.right) / 2, panel.top + 78, 1.8, 1.8, 0,
                    player_colour(player), allA);
}

// The looks of the ship's menu: the ship itself, large, with what is chosen on it, above a shelf of parts or
// the paints.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "economy/menus/card.h"
#include "effects/ink.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/view.h"
#include "players/profiles.h"
#include "ship/custom/mod_menu.h"
#include "sprites/combat.h"
#include "sprites/effects.h"
#include "sprites/ship.h"
#include "sprites/ui.h"
#include "vehicles/paint.h"

namespace {

constexpr Color dark_grey{0x404040}, grey{0x808080}, blue = make_colour_rgb(50, 50, 150);

// From the upper edge of the panel
constexpr double tabs_end = 84, show_end = 356, list_end = 926;

// Up and down, or to and fro, from -1 to 1.
double swing(double rate) { return std::sin(current_time() * rate); }

void ink(SpriteId sprite, double alpha, double size = 1, bool chosen = false) {
    const double yellow = chosen ? 1 : 0;
    draw_inked({.edge = 1, .line = chosen ? 4.0 : 2.0, .colour = {yellow, yellow, 0, alpha}},
               sprite_get_texture(sprite, 0), size);
}

// By its middle, as large as there is room, from one colour on its left to another one. What hulls have
// besides paint lies in a frame of its own.
void draw_part(SpriteId part, Vec2 middle, Vec2 room, Color left, Color right, double alpha, int look = 0) {
    const double width = sprite_get_width(part), height = sprite_get_height(part);
    const double size = std::min(room.x / width, room.y / height);
    const Vec2 corner = middle - Vec2{width, height} * (size / 2);
    const auto draw = [&](int frame, Color from, Color to) {
        draw_sprite_general(part, frame, corner.x, corner.y, size, size, 0, from, to, to, from, alpha);
    };
    ink(part, alpha, size);
    draw(look, left, right);
    constexpr int plain = 2, frames_of_hulls = 3;
    if (sprite_get_number(part) == frames_of_hulls && left != c_black) draw(plain, c_white, c_white);
    shader_reset();
}

Rect around(Vec2 middle, double half_width, double half_height) {
    return {middle.x - half_width, middle.y - half_height, middle.x + half_width, middle.y + half_height};
}

}  // namespace

void objMModShip::draw_gui() {
    const double edge = side > 0 ? 0 : gui_width - menuWidth;
    const Vec2 corner{edge + allXAdd + menuSideSpace * side, gui_height - menuBottomSpace - menuHeight};
    const Rect panel{corner.x, corner.y, corner.x + menuWidth, corner.y + menuHeight};
    draw_plate(panel, 0.96 * allA);
    draw_sprite_tiled_part(spr::menu_pattern, 0, panel.grown(-4), current_time() * 0.005 * side, 0, 0.5, 0.5,
                           blue, 0.3 * allA);
    draw_rim(panel.grown(2), allA, player_colour(player));
    if (gt(barA, 0)) draw_tabs(corner);
    draw_show(corner);
    if (gt(drawA, 0)) draw_list(corner);
    if (gt(colorA, 0)) draw_palette(corner);

    const Rect keys{panel.left + 16, panel.top + list_end, panel.right - 16, panel.bottom};
    const KeyHint close{key_words(player, Control::unequip, "Close")},
        choose{key_words(player, Control::action, "Choose"), can_choose()};
    if (colorMenu || list() == PartList::modules)
        draw_keys(keys, {close, choose}, allA);
    else
        draw_keys(keys, {close, {key_words(player, Control::boost, "Paint")}, choose}, allA);
}

void objMModShip::draw_tabs(Vec2 corner) const {
    const double alpha = barA * allA, across = (menuWidth - 16) / part_lists;
    for (int i = 0; i < part_lists; ++i) {
        const Vec2 middle = corner + Vec2{8 + across * (i + 0.5), 46};
        const Rect tab = around(middle, across / 2 - 3, 34);
        draw_plate(tab, alpha, i == menuG ? plate_chosen : plate_niche);
        draw_sprite_ext(spr::ship_tabs, i, middle.x - 30, middle.y - 30, 0.94, 0.94, 0,
                        i == menuG ? c_white : Color{0xA0A0A0}, alpha);
        if (i == menuG) draw_rim(tab.grown(2), alpha, c_aqua);
    }
}

// ---- The ship, as it will look with what is under the cursor

void objMModShip::draw_show(Vec2 corner) const {
    const Rect stage{corner.x + 10, corner.y + tabs_end + 4, corner.x + menuWidth - 10, corner.y + show_end};
    const Vec2 middle{(stage.left + stage.right) / 2, (stage.top + stage.bottom) / 2};
    draw_plate(stage, allA, plate_niche);
    draw_sprite_tiled_part(spr::menu_pattern, 0, stage.grown(-5), -current_time() * 0.02, 0, 0.5, 0.5, blue,
                           allA);
    const bool slots = !colorMenu && list() == PartList::modules;
    draw_ship(middle + Vec2{list() == PartList::chassis || slots ? 0.0 : -36.0, 0},
              slots ? 0.35 * allA : allA);
    if (slots) draw_module_slots(middle);
    if (colorMenu) return;
    const ShipPart& part = parts()[static_cast<std::size_t>(sel[static_cast<std::size_t>(menu)])];
    write({middle.x, stage.bottom - 20}, part.locked ? "Locked: each start opens other looks" : part.about,
          {.colour = part.locked ? make_colour_rgb(255, 150, 120) : c_white,
           .side = HAlign::centre,
           .widest = stage.right - stage.left - 20,
           .alpha = drawA * allA});
}

void objMModShip::draw_ship(Vec2 at, double alpha) const {
    constexpr double size = 2;
    ShipSetup ship = profile_of(player).profShip;
    const int row = sel[static_cast<std::size_t>(menu)];
    if (colorMenu && !colorSelectSet) colour_of(ship, colorSet) = colorSel;
    if (!colorMenu && list() < PartList::modules) part_of(ship) = row;
    const auto gun = [&](SpriteId sprite, int look, int colour, PartList kind) {
        ink(sprite, alpha, size, !colorMenu && list() == kind);
        draw_sprite_ext(sprite, look, at.x, at.y, size, size, 0, get_custom_col(colour), alpha);
        shader_reset();
    };
    const SpriteId hull = ship_part(player, PartList::chassis, ship.chassi).picture;
    const Vec2 room = Vec2{sprite_get_width(hull), sprite_get_height(hull)} * size;
    draw_part(hull, at + Vec2{14, 14}, room, c_black, c_black, 0.5 * alpha);
    draw_part(hull, at, room, get_custom_col(ship.chassiCol[0]), get_custom_col(ship.chassiCol[1]), alpha);
    gun(spr::ship_turret, ship.turret, ship.turretCol, PartList::turrets);
    gun(spr::ship_repeater, ship.repeater, ship.repeaterCol, PartList::repeaters);
    if (!colorMenu && list() < PartList::chassis && !parts()[static_cast<std::size_t>(row)].locked)
        draw_shots(parts()[static_cast<std::size_t>(row)], at, size, alpha);
}

// What a gun does: it charges and sends a ball, holds up a shield, or fires bolts.
void objMModShip::draw_shots(const ShipPart& gun, Vec2 ship, double size, double alpha) const {
    const double second = current_time() / 1000;
    const auto draw = [&](SpriteId sprite, Vec2 at, double scale, double strength) {
        draw_sprite_ext(sprite, 0, ship.x + at.x * size, ship.y + at.y * size, scale, scale, 0, c_aqua,
                        clamp(strength, 0, 1) * alpha);
    };
    if (gun.shot == spr::force_shield)
        return draw(gun.shot, {84, 0}, 1.3 + 0.05 * swing(0.006), 0.8 + 0.2 * swing(0.01));
    if (gun.turret) {
        const double now = std::fmod(second, 1.6), flown = std::max(0.0, now - 1.2);
        return draw(gun.shot, {76 + 160 * flown, 0}, std::min(now, 1.2) * 1.2, 1 - 2.5 * flown);
    }
    for (const double barrel : {-17, 17})
        for (const double late : {0.0, 0.5}) {
            const double flown = std::fmod(second * 2.5 + late, 1);
            draw(gun.shot, {32 + 80 * flown, barrel}, size * 0.7, 2 - 2 * flown);
        }
}

void objMModShip::draw_module_slots(Vec2 middle) const {
    constexpr double apart = 124;
    Vec2 at = middle - Vec2{(open_slots() - 1) * apart / 2, 0};
    for (int i = 0; i < open_slots(); ++i, at.x += apart) {
        const int module = profile_of(player).profShip.modules[static_cast<std::size_t>(i)].module;
        draw_plate(around(at, 54, 54), 0.9 * allA);
        if (module < 0)
            draw_sprite_ext(spr::slot_empty, 0, at.x, at.y, 1, 1, current_time() * 0.1, grey, allA);
        else
            draw_part(ship_part(player, PartList::modules, module).picture, at, {88, 88}, c_white, c_white,
                      allA, module);
    }
}

// ---- The parts

// There are few hulls: they are shown large.
double objMModShip::height_of_row() const { return list() == PartList::chassis ? 120 : row_height; }

void objMModShip::draw_list(Vec2 corner) const {
    const int rows = static_cast<int>(parts().size());
    const double first = first_row[static_cast<std::size_t>(menu)];
    for (int row = 0; row < rows; ++row) {
        const double place = row - first;  // those beyond the ends of the shelf fade
        const double near_cursor =
            1 - 0.04 * std::min(5, std::abs(row - sel[static_cast<std::size_t>(menu)]));
        const double seen = clamp(std::min(place + 1, rows_shown - place), 0, 1) * near_cursor * drawA * allA;
        if (gt(seen, 0))
            draw_row(row, corner + Vec2{menuWidth / 2, list_end - (place + 0.5) * height_of_row()}, seen);
    }
    if (list() == PartList::chassis) draw_ratings(corner);
}

// A board with pegs, on which a part hangs.
static void draw_rack(Vec2 middle, double alpha) {
    const Rect board = around(middle, 66, 38);
    draw_plate(board, alpha, plate_niche);
    for (double x = board.left + 12; x < board.right; x += 18)
        for (double y = board.top + 12; y < board.bottom; y += 18)
            draw_sprite_ext(spr::px_centre, 0, x, y, 4, 4, 45, c_black, 0.6 * alpha);
    for (const double side : {-34, 34})
        draw_sprite_ext(spr::px_centre, 0, middle.x + side, middle.y + 14, 5, 12, 0,
                        make_colour_rgb(196, 150, 70), alpha);
}

void objMModShip::draw_row(int row, Vec2 at, double alpha) const {
    const ShipPart& part = parts()[static_cast<std::size_t>(row)];
    const ShipSetup& ship = profile_of(player).profShip;
    const bool chosen = row == sel[static_cast<std::size_t>(menu)], modules = list() == PartList::modules;
    const Rect place = around(at, menuWidth / 2 - 12, height_of_row() / 2 - 3);
    draw_plate(place, alpha, chosen ? plate_chosen : plate_niche);
    if (chosen) draw_rim(place.grown(2), alpha, part.locked ? c_red : c_aqua);

    const Vec2 picture{part.name.empty() ? at.x : place.left + 76, at.y};
    if (!part.name.empty()) draw_rack(picture, alpha);
    const bool fitted =
        modules ? std::ranges::any_of(ship.modules, [row](const auto& slot) { return slot.module == row; })
                : row == fitted_row();
    if (fitted) {
        ink(spr::slot_fitted, alpha);
        draw_sprite_ext(spr::slot_fitted, 0, picture.x, picture.y, 0.8, 0.8, 4 * swing(0.01), c_yellow,
                        alpha);
        shader_reset();
    }
    const auto paint = [&](int number) {
        const Color own = modules ? c_white : get_custom_col(fitted_colour(number));
        return part.locked ? merge_colour(own, make_colour_rgb(40, 46, 60), 0.65) : own;
    };
    const bool hulls = list() == PartList::chassis;
    draw_part(part.picture, picture, hulls ? Vec2{200, 106} : Vec2{116, 72}, paint(0),
              paint(colours_of_part() - 1), alpha, hulls ? 0 : row);
    if (part.locked) draw_part(spr::icon_locked, picture + Vec2{40, 22}, {36, 36}, c_white, grey, alpha);
    if (hulls) return;

    const bool rated = part.damage > 0 && part.look == 0;
    write({place.left + 156, at.y - (rated || part.look ? 17 : 0)}, part.name,
          {.colour = part.locked ? make_colour_rgb(150, 158, 176)
                     : fitted    ? c_yellow
                                 : c_white,
           .size = 0.8,
           .widest = place.right - place.left - 170,
           .font = fnt::font_talk,
           .alpha = alpha});
    if (part.look)
        write({place.left + 156, at.y + 19}, "Look " + std::to_string(part.look),
              {.colour = make_colour_rgb(150, 158, 176), .alpha = alpha});
    if (!rated) return;
    double x = place.left + 164;
    for (const auto& [sign, value, colour] : {std::tuple{4, part.damage, make_colour_rgb(255, 120, 60)},
                                              {1, part.speed, c_yellow},
                                              {0, part.armour, c_aqua}}) {
        if (value <= 0) continue;
        const double seen = part.locked ? 0.5 * alpha : alpha;
        draw_sprite_ext(spr::ship_stats, sign, x, at.y + 21, 0.8, 0.8, 0, colour, seen);
        for (int bar = 0; bar < 5; ++bar)
            draw_sprite_ext(spr::px_centre, 0, x + 20 + bar * 10, at.y + 21, 7, 16, 0,
                            bar < value ? colour : dark_grey, seen);
        x += 80;
    }
}

// A row of bars for each, behind its sign.
void objMModShip::draw_ratings(Vec2 corner) const {
    const std::pair<double, Color> ratings[] = {
        {armorC, c_aqua}, {speedC, c_yellow}, {batteryC, merge_colour(c_blue, c_white, 0.4)}};
    double y = corner.y + show_end + 40;
    ink(spr::ship_stats, drawA * allA);
    for (int sign = 0; sign < 3; ++sign, y += 58) {
        const auto& [value, colour] = ratings[sign];
        const auto put = [&, colour = colour](int frame, double right, double size, double angle) {
            draw_sprite_ext(spr::ship_stats, frame, corner.x + right, y, size, size, angle, colour,
                            drawA * allA);
        };
        put(sign, 56, 1.4, 0);
        for (int bar = 0; bar < round_even(value) + 3; ++bar) put(3, 110 + bar * 24, 1.4, 90);
    }
    shader_reset();
}

// ---- The paints

// Whose paint it is.
void objMModShip::draw_part_name(Vec2 corner, double alpha) const {
    draw_sprite_ext(spr::ship_tabs, menu, corner.x + 18, corner.y + 16, 0.94, 0.94, 0, c_white, alpha);
    if (list() == PartList::chassis) return;
    write(corner + Vec2{92, 46}, ship_part(player, list(), fitted_row()).name,
          {.size = 0.8, .widest = 190, .font = fnt::font_talk, .alpha = alpha});
}

void objMModShip::draw_palette(Vec2 corner) const {
    const double alpha = colorA * allA;
    const int colours = colours_of_part();
    draw_part_name(corner, alpha);
    const auto drop = [alpha](const Rect& place, int colour) {
        draw_sprite_ext(spr::paint_pot, 0, (place.left + place.right) / 2, (place.top + place.bottom) / 2,
                        (place.right - place.left) / 58, (place.bottom - place.top) / 26, 0,
                        get_custom_col(colour), alpha);
    };
    for (int i = 0; i < colours; ++i) {  // of the part, one of which changes
        const bool changes = i == colorSet;
        const Rect pot = around(corner + Vec2{menuWidth - 78 - (colours - 1 - i) * 140.0, 46},
                                changes ? 58 : 46, changes ? 30 : 22);
        drop(pot, fitted_colour(i));
        draw_rim(pot.grown(3), alpha, colorSelectSet && changes ? c_aqua : changes ? c_white : grey);
    }

    // Greys, full colours, pale and dark ones, each on a card of their own.
    constexpr double down = 30, gap = 19;
    const double across = (menuWidth - 48) / colorRow;
    const auto pot = [&](int i) {
        const int gaps = i < 6 ? 0 : (i - 6) / 30 + 1;
        return around({corner.x + 24 + (i % colorRow + 0.5) * across,
                       corner.y + show_end + 26 + i / colorRow * down + gaps * gap},
                      across / 2 - 3, down / 2 - 2);
    };
    for (const auto& [first, last] : {std::pair{0, 5}, {6, 35}, {36, 65}, {66, 95}}) {
        const Rect from = pot(first), to = pot(last);
        draw_plate(Rect{from.left, from.top, to.right, to.bottom}.grown(7), alpha, plate_niche);
    }
    for (int i = 0; i < custom_colours; ++i) drop(pot(i), i);
    if (colorSelectSet) return;
    drop(pot(colorSel).grown(7), colorSel);
    draw_rim(pot(colorSel).grown(9), alpha, c_white);
}

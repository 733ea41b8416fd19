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

// Shades that the functions below share, so that one change here reaches the signs, bars, slots
// and rims drawn in them.
constexpr Color dark_grey{0x404040}, grey{0x808080}, blue = make_colour_rgb(50, 50, 150);

// From the upper edge of the panel
constexpr double tabs_end = 84, show_end = 356, list_end = 926;
// From one rating of a gun to the next. The last of its five bars lies 60 to the right of its
// sign, which leaves 20 before the next sign.
constexpr double bars_apart = 80;
constexpr Color pale = make_colour_rgb(170, 180, 200);  // what only explains
constexpr Color family = make_colour_rgb(90, 100, 140), lit = make_colour_rgb(200, 205, 220), shut{0x282828};

// Up and down, or to and fro, from -1 to 1.
double swing(double rate) { return std::sin(current_time() * rate); }

// Goes before the drawing of the sprite itself, and the caller ends with shader_reset(), or later
// drawing would still run under this setting. A chosen part gets a yellow line of 4 instead of a
// black one of 2.
void ink(SpriteId sprite, double alpha, double size = 1, bool chosen = false) {
    const double yellow = chosen ? 1 : 0;
    draw_inked({.edge = 1, .line = chosen ? 4.0 : 2.0, .colour = {yellow, yellow, 0, alpha}},
               sprite_get_texture(sprite, 0), size);
}

// By its middle, as large as there is room, from one colour on its left to another one. What hulls have
// besides paint lies in a frame of its own.
void draw_part(SpriteId part, Vec2 middle, Vec2 room, Color left, Color right, double alpha, int look = 0) {
    // The smaller of the two ratios wins, so the picture fits both ways and keeps its shape. One
    // of 100 by 50 in a room of 88 by 88 gets min(0.88, 1.76) = 0.88, is 88 by 44 large, and its
    // corner lies 44 left of and 22 above the middle.
    const double width = sprite_get_width(part), height = sprite_get_height(part);
    const double size = std::min(room.x / width, room.y / height);
    const Vec2 corner = middle - Vec2{width, height} * (size / 2);
    // The four colours go round the corners from the upper left one, so from stands at both left
    // corners and to at both right ones.
    const auto draw = [&](int frame, Color from, Color to) {
        draw_sprite_general(part, frame, corner.x, corner.y, size, size, 0, from, to, to, from, alpha);
    };
    ink(part, alpha, size);
    draw(look, left, right);
    constexpr int plain = 2, frames_of_hulls = 3;
    // Having three frames is what marks a hull here. Black on the left means the shadow that
    // draw_ship() asks for, which has to stay a dark shape without the white frame on top.
    if (sprite_get_number(part) == frames_of_hulls && left != c_black) draw(plain, c_white, c_white);
    shader_reset();
}

Rect around(Vec2 middle, double half_width, double half_height) {
    return {middle.x - half_width, middle.y - half_height, middle.x + half_width, middle.y + half_height};
}

}  // namespace

// Plate, pattern and rim come first, since all the rest lies on them. allA fades the whole menu,
// while barA, drawA and colorA fade the tabs, the list and the paints on their own and are
// multiplied by it.
void objMModShip::draw_gui() {
    // A positive side puts the panel at the left of the screen, any other at the right. The gap is
    // multiplied by side, so 1 moves the panel right from the left edge and -1 moves it left from
    // the right edge.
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
    // The key for paint is missing while the paints are open, and for modules, which are drawn in
    // plain white and take no paint.
    if (colorMenu || list() == PartList::modules)
        draw_keys(keys, {close, choose}, allA);
    else
        draw_keys(keys, {close, {key_words(player, Control::boost, "Paint")}, choose}, allA);
}

void objMModShip::draw_tabs(Vec2 corner) const {
    // Eight pixels stay free at both ends. Were the menu 416 wide, a tab would get 100: the first
    // has its middle at 58 and reaches from 11 to 105, which leaves 6 between neighbours.
    const double alpha = barA * allA, across = (menuWidth - 16) / part_lists;
    for (int i = 0; i < part_lists; ++i) {
        const Vec2 middle = corner + Vec2{8 + across * (i + 0.5), 46};
        const Rect tab = around(middle, across / 2 - 3, 34);
        draw_plate(tab, alpha, i == menuG ? plate_chosen : plate_niche);
        // The frames of this sprite have to follow the order of PartList, as i is both tab and
        // frame. draw_part_name() relies on the same order.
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
    // Modules have no place on the ship, so it fades to about a third and their slots are drawn
    // over it.
    const bool slots = !colorMenu && list() == PartList::modules;
    // With a gun the ship moves 36 to the left, as draw_shots() needs the room on its right: a
    // charged ball gets up to 280 away from the middle of the ship.
    draw_ship(middle + Vec2{list() == PartList::chassis || slots ? 0.0 : -36.0, 0},
              slots ? 0.35 * allA : allA);
    if (slots) draw_module_slots(middle);
    if (colorMenu) return;
    const ShipPart& part = parts()[static_cast<std::size_t>(sel[static_cast<std::size_t>(menu)])];
    write({middle.x, stage.bottom - 20}, part.locked ? "Locked: others open each time you play" : part.about,
          {.colour = part.locked ? make_colour_rgb(255, 150, 120) : c_white,
           .side = HAlign::centre,
           .widest = stage.right - stage.left - 20,
           .alpha = drawA * allA});
}

void objMModShip::draw_ship(Vec2 at, double alpha) const {
    constexpr double size = 2;
    // A copy, so that trying on a paint or a part below leaves the profile as it was.
    ShipSetup ship = profile_of(player).profShip;
    const int row = sel[static_cast<std::size_t>(menu)];
    // While colorSelectSet is true the player is still picking which colour to change, so no new
    // paint is tried on yet.
    if (colorMenu && !colorSelectSet) colour_of(ship, colorSet) = colorSel;
    // Modules are left out because they fill several slots instead of one field. The comparison
    // needs them to stay the last entry of PartList.
    if (!colorMenu && list() < PartList::modules) part_of(ship) = row;
    const auto gun = [&](SpriteId sprite, int look, int colour, PartList kind) {
        ink(sprite, alpha, size, !colorMenu && list() == kind);
        draw_sprite_ext(sprite, look, at.x, at.y, size, size, 0, get_custom_col(colour), alpha);
        shader_reset();
    };
    const SpriteId hull = ship_part(player, PartList::chassis, ship.chassi).picture;
    // Room of exactly twice the picture makes draw_part() arrive at a scale of 2, the one that the
    // guns are drawn with.
    const Vec2 room = Vec2{sprite_get_width(hull), sprite_get_height(hull)} * size;
    // From the ground up: the shadow, shifted by 14 and half as strong, then the hull, then the
    // guns. Another order would hide one under the other.
    draw_part(hull, at + Vec2{14, 14}, room, c_black, c_black, 0.5 * alpha);
    draw_part(hull, at, room, get_custom_col(ship.chassiCol[0]), get_custom_col(ship.chassiCol[1]), alpha);
    gun(spr::ship_turret, ship.turret, ship.turretCol, PartList::turrets);
    gun(spr::ship_repeater, ship.repeater, ship.repeaterCol, PartList::repeaters);
    // Turrets and repeaters come before chassis in PartList, so this lets guns through and nothing
    // else. A locked gun is shown on the ship but does not fire.
    if (!colorMenu && list() < PartList::chassis && !parts()[static_cast<std::size_t>(row)].locked)
        draw_shots(parts()[static_cast<std::size_t>(row)], at, size, alpha);
}

// What a gun does: it charges and sends a ball, holds up a shield, or fires bolts.
void objMModShip::draw_shots(const ShipPart& gun, Vec2 ship, double size, double alpha) const {
    // Places are given in pixels of the ship's own picture and multiplied by size, so they stay at
    // the muzzles if the ship is drawn larger.
    const double second = current_time() / 1000;
    const auto draw = [&](SpriteId sprite, Vec2 at, double scale, double strength) {
        draw_sprite_ext(sprite, 0, ship.x + at.x * size, ship.y + at.y * size, scale, scale, 0, c_aqua,
                        clamp(strength, 0, 1) * alpha);
    };
    // The rates are per millisecond: 0.006 makes the shield swell and shrink between 1.25 and 1.35
    // about once a second, while its strength goes between 0.6 and 1.
    if (gun.shot == spr::force_shield)
        return draw(gun.shot, {84, 0}, 1.3 + 0.05 * swing(0.006), 0.8 + 0.2 * swing(0.01));
    if (gun.turret) {
        // A round takes 1.6 seconds. For 1.2 of them the ball grows at the muzzle up to 1.44, then
        // it flies for 0.4 and fades out. At 1.4 seconds flown is 0.2, so it is at 76 + 32 = 108
        // with half its strength.
        const double now = std::fmod(second, 1.6), flown = std::max(0.0, now - 1.2);
        return draw(gun.shot, {76 + 160 * flown, 0}, std::min(now, 1.2) * 1.2, 1 - 2.5 * flown);
    }
    // Two bolts for each barrel, half a round apart, so one is on its way while the other fades. A
    // round lasts 0.4 seconds. The strength starts at 2 and is cut to 1, so fading begins half
    // way: at 0.75 it is 0.5.
    for (const double barrel : {-17, 17})
        for (const double late : {0.0, 0.5}) {
            const double flown = std::fmod(second * 2.5 + late, 1);
            draw(gun.shot, {32 + 80 * flown, barrel}, size * 0.7, 2 - 2 * flown);
        }
}

void objMModShip::draw_module_slots(Vec2 middle) const {
    constexpr double apart = 124;
    // Centres the row whatever the number of slots: three start 124 left of the middle, two start
    // 62 left of it, and a single one lies on it.
    Vec2 at = middle - Vec2{(open_slots() - 1) * apart / 2, 0};
    for (int i = 0; i < open_slots(); ++i, at.x += apart) {
        const int module = profile_of(player).profShip.modules[static_cast<std::size_t>(i)].module;
        draw_plate(around(at, 54, 54), 0.9 * allA);
        // A negative row means an empty slot and must not reach ship_part(), which does not check
        // it. A fitted one gives its row twice, to find the picture and as the frame, since all
        // modules share one picture.
        if (module < 0)
            draw_sprite_ext(spr::slot_empty, 0, at.x, at.y, 1, 1, current_time() * 0.1, grey, allA);
        else
            draw_part(ship_part(player, PartList::modules, module).picture, at, {88, 88}, c_white, c_white,
                      allA, module);
    }
}

// ---- The parts

void objMModShip::draw_list(Vec2 corner) const {
    const double alpha = drawA * allA, high = height_of_row();
    // The last row is cut to the end of the list, so a short list or the end of a long one draws
    // fewer than rows_shown.
    const int first = first_shown(),
              last = std::min(first + rows_shown, static_cast<int>(parts().size())) - 1;
    if (list() == PartList::chassis)
        draw_ratings(corner);
    else
        draw_family(corner, list_end - high * std::max(0, first_look() - first));
    // Rows are stacked upwards from list_end: with rows 100 high the first has its middle at 876
    // and the next at 776. draw_list() therefore ends the family's frame above those rows at the
    // bottom that are no copies, and at list_end once they have scrolled away.
    for (int row = first; row <= last; ++row)
        draw_row(row, corner + Vec2{menuWidth / 2, list_end - (row - first + 0.5) * high}, alpha);
}

// Its looks lie in a frame of their own, below what they have in common.
void objMModShip::draw_family(Vec2 corner, double bottom) const {
    const double alpha = drawA * allA, left = corner.x + 24, right = corner.x + menuWidth - 24;
    const double y = corner.y + show_end + 30;
    // The last row is a copy, and fill_up() numbers copies from 1, so its look is also how many
    // there are. The first row is the one they were copied from.
    const ShipPart& one = parts().back();
    draw_plate({corner.x + 10, corner.y + show_end + 4, corner.x + menuWidth - 10, corner.y + bottom}, alpha,
               family);
    const bool chosen = sel[static_cast<std::size_t>(menu)] >= first_look();
    write({left, y}, one.name,
          {.colour = chosen ? c_white : pale, .size = 0.85, .font = fnt::font_talk, .alpha = alpha});
    // Leaves room for two ratings. The copied guns have no armour, and draw_bars() skips a rating
    // of 0.
    draw_bars(one, {right - 2 * bars_apart + 14, y}, alpha);
    write({left, y + 34}, parts().front().name + " in " + std::to_string(one.look) + " other looks",
          {.colour = pale, .widest = right - left, .alpha = alpha});
}

// A board with pegs, on which a part hangs.
static void draw_rack(const Rect& board, double alpha, Color tone) {
    // Pegs start 12 inside the board and stand 18 apart, as many as fit. A board 132 wide gets
    // seven in a row, at 12 to 120.
    draw_plate(board, alpha, tone);
    for (double x = board.left + 12; x < board.right - 6; x += 18)
        for (double y = board.top + 12; y < board.bottom - 6; y += 18)
            draw_sprite_ext(spr::px_centre, 0, x, y, 4, 4, 45, c_black, 0.4 * alpha);
}

// Round what the ship has.
static void draw_corners(const Rect& frame, double alpha) {
    const Vec2 middle{(frame.left + frame.right) / 2, (frame.top + frame.bottom) / 2};
    // One picture serves all four corners, mirrored by the signs in way. For the upper left one,
    // the points from (-54, -54) to (-28, -28) of the picture land between the corner of the frame
    // and 20.8 pixels inside it, so the marks keep their size on boards of any size.
    for (const Vec2 way : {Vec2{-1, -1}, {1, -1}, {1, 1}, {-1, 1}}) {
        const Vec2 end = middle + Vec2{way.x * (frame.right - middle.x), way.y * (frame.bottom - middle.y)};
        Vec2 part[4], place[4];
        for (int i = 0; i < 4; ++i) {
            const Vec2 in{i == 1 || i == 2 ? 26.0 : 0, i > 1 ? 26.0 : 0};
            part[i] = {way.x * (54 - in.x), way.y * (54 - in.y)};
            place[i] = end - Vec2{way.x * in.x, way.y * in.y} * 0.8;
        }
        draw_sprite_quad(spr::slot_fitted, 0, part, place, {c_yellow, c_yellow, c_yellow, c_yellow}, alpha);
    }
}

void objMModShip::draw_row(int row, Vec2 at, double alpha) const {
    const ShipPart& part = parts()[static_cast<std::size_t>(row)];
    const bool chosen = row == sel[static_cast<std::size_t>(menu)], fitted = is_fitted(row);
    // Hulls and copies show a picture and their state. Rows with a name of their own also get
    // words, and their board shrinks to 132 at the left to make room for them.
    const bool hull = list() == PartList::chassis, words = !hull && !part.look;
    const Rect place = around(at, menuWidth / 2 - (part.look ? 18 : 12), height_of_row() / 2 - 3);
    Rect board = place;
    if (words) {
        draw_plate(place, alpha, chosen ? plate_chosen : plate_niche);
        board = place.grown(-7);
        board.right = board.left + 132;
    }
    // Locked goes before chosen, so a locked row stays dark under the cursor and gets a red rim
    // instead of an aqua one.
    draw_rack(board, alpha, part.locked ? shut : chosen ? c_white : lit);
    if (chosen) draw_rim(place.grown(2), alpha, part.locked ? c_red : c_aqua);

    const double aside = part.look && list() == PartList::turrets ? 22 : 0;  // of the words
    const Vec2 middle{(board.left + board.right) / 2 - aside, at.y};
    const double high = board.bottom - board.top, rim = list() == PartList::repeaters ? 0 : 12;
    if (fitted) draw_corners(board.grown(-4), alpha);
    // Free rows wear the paint that the ship has now, so they show how they would look once
    // fitted.
    const auto paint = [&](int number) {
        return part.locked                   ? Color{0x605858}
               : list() == PartList::modules ? c_white
                                             : get_custom_col(fitted_colour(number));
    };
    // A hull runs from its first paint to its second. A gun with one colour gets index 0 both
    // times and comes out even. Hulls have a picture each and use frame 0, the other lists use the
    // row as frame.
    draw_part(part.picture, middle, {board.right - board.left - 16, high - rim}, paint(0),
              paint(colours_of_part() - 1), alpha, hull ? 0 : row);
    if (!words) return draw_state(part, fitted, place, alpha);

    const double left = board.right + 16;
    write({left, at.y - 17}, part.name,
          {.colour = fitted ? c_yellow : c_white,
           .size = 0.85,
           .widest = place.right - left - 10,
           .font = fnt::font_talk,
           .alpha = alpha});
    if (part.damage > 0)
        draw_bars(part, {left + 8, at.y + 21}, alpha);
    else
        write({left, at.y + 21}, "No effect in flight", {.colour = pale, .alpha = alpha});
}

// The number of a look, and whether it can be had.
void objMModShip::draw_state(const ShipPart& part, bool fitted, const Rect& place, double alpha) const {
    const double y = (place.top + place.bottom) / 2, x = place.right - 52;
    const Color colour = fitted ? c_yellow : part.locked ? pale : c_white;
    if (part.look)
        write(
            {place.left + 28, y}, part.look,
            {.colour = colour, .side = HAlign::centre, .size = 0.85, .font = fnt::font_talk, .alpha = alpha});
    if (part.locked) draw_part(spr::icon_locked, {x, y - 12}, {40, 40}, c_white, grey, alpha);
    if (part.locked || fitted)
        write({x, y + (part.locked ? 24 : 0)}, part.locked ? "Locked" : "Fitted",
              {.colour = colour, .side = HAlign::centre, .alpha = alpha});
}

// What a gun can do, each behind its sign.
void objMModShip::draw_bars(const ShipPart& gun, Vec2 at, double alpha) const {
    // Signs are frames of spr::ship_stats. A rating of 0 is skipped without moving on, so no hole
    // stays in the row. Broken values round up: with 2.5 the bars 0, 1 and 2 are lit.
    for (const auto& [sign, value, colour] : {std::tuple{4, gun.damage, make_colour_rgb(255, 120, 60)},
                                              {1, gun.speed, c_yellow},
                                              {0, gun.armour, c_aqua}}) {
        if (value <= 0) continue;
        draw_sprite_ext(spr::ship_stats, sign, at.x, at.y, 0.8, 0.8, 0, colour, alpha);
        for (int bar = 0; bar < 5; ++bar)
            draw_sprite_ext(spr::px_centre, 0, at.x + 20 + bar * 10, at.y, 7, 16, 0,
                            bar < value ? colour : dark_grey, alpha);
        at.x += bars_apart;
    }
}

void objMModShip::draw_ratings(Vec2 corner) const {
    // The order has to match frames 0 to 2 of spr::ship_stats, as sign picks both. A value of 0
    // shows three bars, 1 shows four, and -3 or less shows none.
    const std::pair<double, Color> ratings[] = {
        {armorC, c_aqua}, {speedC, c_yellow}, {batteryC, merge_colour(c_blue, c_white, 0.4)}};
    const double across = (menuWidth - 20) / 3, y = corner.y + show_end + 34;
    double x = corner.x + 10;
    // Once for all, as signs and bars come from the same sprite. The reset waits until the last of
    // them is drawn.
    ink(spr::ship_stats, drawA * allA);
    for (int sign = 0; sign < 3; ++sign, x += across) {
        const auto& [value, colour] = ratings[sign];
        const auto put = [&, colour = colour](int frame, double right, double size, double angle) {
            draw_sprite_ext(spr::ship_stats, frame, x + right, y, size, size, angle, colour, drawA * allA);
        };
        put(sign, 34, 1.2, 0);
        for (int bar = 0; bar < round_even(value) + 3; ++bar) put(3, 70 + bar * 20, 1.2, 90);
    }
    shader_reset();
}

// ---- The paints

// Whose paint it is.
void objMModShip::draw_part_name(Vec2 corner, double alpha) const {
    draw_sprite_ext(spr::ship_tabs, menu, corner.x + 18, corner.y + 16, 0.94, 0.94, 0, c_white, alpha);
    // Hulls have no name in their table, so the tab's picture has to do.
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
        // Lined up from the right: with two colours the pots lie 218 and 78 from the right edge,
        // with one just the latter is used.
        const Rect pot = around(corner + Vec2{menuWidth - 78 - (colours - 1 - i) * 140.0, 46},
                                changes ? 58 : 46, changes ? 30 : 22);
        drop(pot, fitted_colour(i));
        draw_rim(pot.grown(3), alpha, colorSelectSet && changes ? c_aqua : changes ? c_white : grey);
    }

    // Greys, full colours, pale and dark ones, each on a card of their own.
    constexpr double down = 30, gap = 19;
    const double across = (menuWidth - 48) / colorRow;
    const auto pot = [&](int i) {
        // Whole division counts the gaps above a pot: 0 for pots 0 to 5, 1 for 6 to 35, 2 for 36
        // to 65, 3 from 66 on. With six in a row, pot 36 starts row 6 and lies at 356 + 26 + 180 +
        // 38 = 600 below the panel's edge.
        const int gaps = i < 6 ? 0 : (i - 6) / 30 + 1;
        return around({corner.x + 24 + (i % colorRow + 0.5) * across,
                       corner.y + show_end + 26 + i / colorRow * down + gaps * gap},
                      across / 2 - 3, down / 2 - 2);
    };
    // A card reaches from the upper left of its first pot to the lower right of its last, so
    // groups must begin and end with a row: colorRow has to divide 6. Pots beyond 95 would lie on
    // no card.
    for (const auto& [first, last] : {std::pair{0, 5}, {6, 35}, {36, 65}, {66, 95}}) {
        const Rect from = pot(first), to = pot(last);
        draw_plate(Rect{from.left, from.top, to.right, to.bottom}.grown(7), alpha, plate_niche);
    }
    for (int i = 0; i < custom_colours; ++i) drop(pot(i), i);
    if (colorSelectSet) return;
    // Drawn again after all the others, because it is larger and would otherwise be covered by its
    // neighbours.
    drop(pot(colorSel).grown(7), colorSel);
    draw_rim(pot(colorSel).grown(9), alpha, c_white);
}

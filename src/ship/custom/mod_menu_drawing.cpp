// The looks of the ship's menu: a column of parts or a palette, painted on a panel of its own.
#include <algorithm>
#include <cmath>

#include "effects/ink.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/view.h"
#include "fonts.h"
#include "players/profiles.h"
#include "ship/custom/mod_menu.h"
#include "sprites/ship.h"
#include "sprites/ui.h"
#include "vehicles/paint.h"

namespace {

constexpr Color dark_grey{0x404040}, grey{0x808080}, orange{0x40A0FF};
constexpr Ink::Tone unlit{0, 0, 0, 0};

void ink(SpriteId sprite, double alpha, bool chosen = false, double size = 1) {
    const double yellow = chosen ? 1 : 0;
    draw_inked({.edge = 0, .line = 2, .light = unlit, .dark = unlit, .colour = {yellow, yellow, 0, alpha}},
               sprite_get_texture(sprite, 0), size);
}

struct PartLook {
    SpriteId sprite;
    double angle = 0;
    Color left, right;
    double alpha = 1;
    bool chosen = false;
};

// By the middle of its picture, as large as there is room, over its shadow.
void draw_part(const PartLook& part, Vec2 middle, double width, double height) {
    const double size =
        std::min(width / sprite_get_width(part.sprite), height / sprite_get_height(part.sprite));
    const double across = sprite_get_width(part.sprite) / 2 * size;
    const double down = sprite_get_height(part.sprite) / 2 * size;
    const Vec2 corner = middle - polar(across, part.angle) - polar(down, part.angle - 90);
    const auto draw = [&](Vec2 at, Color left, Color right, double alpha) {
        draw_sprite_general(part.sprite, 0, at.x, at.y, size, size, part.angle, left, right, right, left,
                            alpha);
    };
    shader_reset();
    draw(corner + Vec2{8, 8}, c_black, c_black, 0.8 * part.alpha);
    ink(part.sprite, part.alpha, part.chosen, size);
    draw(corner, part.left, part.right, part.alpha);
    shader_reset();
}

double wobble(double rate, double degrees) { return std::sin(current_time() * rate) * degrees; }

void draw_dot(Vec2 at, double radius, Color colour, bool outline = false) {
    draw_set_colour(colour);
    draw_circle(at.x, at.y, radius, outline);
}

}  // namespace

void objMModShip::draw_gui() {
    if (!surface_exists(surf)) surf = Surface(static_cast<int>(menuWidth), static_cast<int>(menuHeight));
    surface_set_target(surf);
    draw_clear_alpha(make_colour_rgb(26, 29, 38), 1);
    draw_sprite_tiled_ext(spr::menu_pattern, 0, current_time() * 0.005 * side, 0, 0.5, 0.5,
                          make_colour_rgb(50, 50, 150), 0.16);
    if (gt(drawA, 0)) draw_lists();
    if (gt(colorA, 0)) draw_palette();
    draw_set_alpha(1);
    surface_reset_target();

    const double edge = side > 0 ? 0 : gui_width - menuWidth;
    const Vec2 corner{edge + allXAdd + menuSideSpace * side, gui_height - menuBottomSpace - menuHeight};
    draw_plate(Rect{corner.x, corner.y, corner.x + menuWidth, corner.y + menuHeight}.grown(10), allA);
    draw_surface_ext(surf, corner.x, corner.y, 1, 1, 0, c_white, allA);
    draw_frame(corner);
    draw_way_out({corner.x + menuWidth / 2, corner.y - 24});
    draw_set_colour(c_white);
    draw_set_alpha(1);
}

// ---- The lists

void objMModShip::draw_lists() const {
    if (list() == PartList::chassis) {
        draw_ship({menuWidth * 0.5, menuHeight * 0.16}, drawA);
        draw_ratings();
    }
    if (list() == PartList::modules) draw_module_slots();
    const double x = menuWidth * 0.5 - (list() >= PartList::chassis ? 32 : 0);
    const double scrolled = drawYAddA[static_cast<std::size_t>(menu)];
    for (int row = 0; row < static_cast<int>(parts().size()); ++row) {
        const double y = lowest_row() - row * row_height + scrolled;
        if (y > -slotSize && y < menuHeight + slotSize) draw_row(row, {x, y});
    }
}

void objMModShip::draw_row(int row, Vec2 at) const {
    const ShipPart& part = parts()[static_cast<std::size_t>(row)];
    const bool chosen = row == sel[static_cast<std::size_t>(menu)];
    const double half_width = std::min(at.x, menuWidth - at.x) - 12, half_height = row_height / 2 - 4;
    shader_reset();
    draw_plate({at.x - half_width, at.y - half_height, at.x + half_width, at.y + half_height},
               (part.locked && !chosen ? 0.4 : 1) * drawA, Color{chosen ? 0xA0A0A0 : 0x606060});
    const auto mark = [&] {
        ink(spr::slot_fitted, drawA);
        draw_sprite_ext(spr::slot_fitted, 0, at.x, at.y, 1, 1, wobble(0.01, 4), c_yellow, 0.6 * drawA);
    };
    PartLook looks{.sprite = part.picture, .alpha = drawA, .chosen = chosen};
    if (list() == PartList::modules) {
        for (const auto& slot : profile_of(player).profShip.modules)
            if (slot.module == row) mark();
    } else {
        if (row == fitted_row()) mark();
        looks.left = get_custom_col(fitted_colour(0));
        looks.right = get_custom_col(fitted_colour(colours_of_part() - 1));
    }
    if (chosen) looks.angle = current_time() * 0.1;
    if (part.locked) {
        looks.sprite = spr::icon_locked;
        looks.angle = chosen ? wobble(0.01, 8) : wobble(0.005, 4);
        looks.left = chosen ? orange : grey;
        looks.right = chosen ? c_yellow : dark_grey;
    }
    const double size = part.locked ? slotSize * 0.55 : slotSize;
    draw_part(looks, at, size, size);
}

// Three columns of bars, each over its sign.
void objMModShip::draw_ratings() const {
    struct Rating {
        double value, y;
        Color colour;
    };
    const Rating ratings[] = {{armorC, 0.35, c_aqua}, {speedC, 0.6, c_yellow}, {batteryC, 0.85, c_blue}};
    ink(spr::ship_stats, drawA);
    for (int sign = 0; sign < 3; ++sign) {
        const Rating& one = ratings[sign];
        const auto put = [&](int frame, double up) {
            draw_sprite_ext(spr::ship_stats, frame, menuWidth * 0.8, menuHeight * one.y - up, 1, 1, 0,
                            one.colour, drawA);
        };
        put(sign, 0);
        for (int bar = 0; bar < round_even(one.value) + 3; ++bar) put(3, (bar + 3) * 16);
    }
    shader_reset();
}

void objMModShip::draw_module_slots() const {
    Vec2 at{menuWidth * 0.8, menuHeight * 0.5 - open_slots() * 32 + 32};
    for (int i = 0; i < open_slots(); ++i, at.y += 64) {
        const int module = profile_of(player).profShip.modules[static_cast<std::size_t>(i)].module;
        if (module < 0)
            draw_sprite_ext(spr::slot_empty, 0, at.x, at.y, 0.5, 0.5, current_time() * 0.1, dark_grey, drawA);
        else
            draw_sprite_ext(ship_part(player, PartList::modules, module).picture, 0, at.x, at.y, 1, 1, 0,
                            c_white, drawA);
    }
}

// ---- The palette

void objMModShip::draw_palette() const {
    constexpr double apart = 24;
    const double middle = menuWidth * 0.5;
    const int colours = colours_of_part();
    const auto paint = [this](int number) { return get_custom_col(fitted_colour(number)); };
    draw_part({.sprite = ship_part(player, list(), fitted_row()).picture,
               .left = paint(0),
               .right = paint(colours - 1),
               .alpha = colorA},
              {middle, slotSize * 0.5 + 16}, slotSize * 1.8, slotSize);
    draw_ship({middle, menuHeight * 0.86}, colorA);

    shader_reset();
    for (const auto& [first, rows] :
         {std::pair{0, 1}, {2, 5}, {8, 5}, {14, 5}}) {  // greys, and bands of hues
        const double top = slotSize * 2 + (first - 0.5) * apart;
        draw_plate({middle - 88, top - 8, middle + 88, top + rows * apart + 8}, colorA, Color{0x606060});
    }
    draw_set_alpha(colorA);
    for (int i = 0; colours > 1 && i < colours; ++i) {
        Vec2 at{middle + (i - (colours - 1) / 2.0) * 40, slotSize * 1.5};
        if (i == colorSet) at.y += wobble(0.01, 4);
        if (i == colorSet) draw_dot(at, colorSelectSet ? 21 : 18, colorSelectSet ? c_white : c_black);
        draw_dot(at, i == colorSet ? 16 : 8, paint(i));
    }

    // A gap after the greys, and between the bands of hues.
    Vec2 under_cursor;
    for (int i = 0; i < custom_colours; ++i) {
        const int gaps = i < 6 ? 0 : (i - 6) / 30 + 1;
        const Vec2 at{middle + (i % colorRow - (colorRow - 1) / 2.0) * apart,
                      slotSize * 2 + (i / colorRow + gaps) * apart};
        if (i == colorSel) under_cursor = at;
        draw_dot(at, 11.5, c_black);
        draw_dot(at, 10.5, get_custom_col(i));
    }
    if (!colorSelectSet) {  // over its neighbours
        draw_dot(under_cursor, 20, c_white);
        draw_dot(under_cursor, 17, c_black);
        draw_dot(under_cursor, 15, get_custom_col(colorSel));
    }
    draw_set_alpha(1);
}

// All of it, as it will look.
void objMModShip::draw_ship(Vec2 at, double alpha) const {
    constexpr double size = 1.6;
    const ShipSetup& ship = profile_of(player).profShip;
    const auto gun = [&](SpriteId sprite, int colour) {
        ink(sprite, alpha, false, size);
        draw_sprite_ext(sprite, 0, at.x, at.y, size, size, 0, get_custom_col(colour), alpha);
    };
    const SpriteId hull = ship_part(player, PartList::chassis, ship.chassi).picture;
    draw_part({.sprite = hull,
               .left = get_custom_col(ship.chassiCol[0]),
               .right = get_custom_col(ship.chassiCol[1]),
               .alpha = alpha},
              at, sprite_get_width(hull) * size, 1e9);
    gun(spr::ship_turret, ship.turretCol);
    gun(spr::ship_repeater, ship.repeaterCol);
    shader_reset();
}

// ---- Around it

void objMModShip::draw_frame(Vec2 corner) const {
    const double bottom = corner.y + menuHeight;
    const double tab = sprite_get_width(spr::ship_tabs);
    for (int i = 0; i < part_lists; ++i)
        draw_sprite_ext(spr::ship_tabs, i, corner.x + i * tab, corner.y, 1, 1, 0,
                        i == menuG ? c_yellow : c_white, barA * allA);

    draw_plate({corner.x - 10, bottom - 28, corner.x + menuWidth + 10, bottom + 28}, drawA * allA);

    draw_set_font(fnt::font_menu);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_inked({.edge = 1,
                .line = 3,
                .light = {1, 1, 0, 0.5},
                .dark = {0, 0, 0, 0.5},
                .colour = {0, 0, 0, drawA * allA}},
               font_get_texture(fnt::font_menu), 0.5);
    draw_set_colour(c_white);
    draw_set_alpha(drawA * allA);
    const int row = sel[static_cast<std::size_t>(menu)];
    draw_text_transformed(corner.x + menuWidth * 0.5, bottom, parts()[static_cast<std::size_t>(row)].name,
                          0.5, 0.5, 0);
    shader_reset();
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}

#include "economy/base/side_panel.h"

#include "effects/ink.h"
#include "effects/plate.h"
#include "engine/draw.h"
#include "engine/view.h"
#include "fonts.h"
#include "players/controls.h"
#include "world/game_speed.h"
#include "world/players.h"

void objMenuPar::step() {
    if (const objCamera* eye = camera()) x = eye->x, y = eye->y;  // so it never sleeps
    const double gsDef = game_speed().gsDef;
    if (dest) {
        if (gt(allA, 0))
            allA -= 0.1 * gsDef;
        else
            instance_destroy(*this);
        return;
    }
    allXAdd -= allXAdd * eased(0.1, gsDef);
    if (take_press(player, Control::unequip) || (!chooses() && take_press(player, Control::action))) back();
}

void objMenuPar::hold_player() {
    GameObject* body = get(players()[player].obj);
    if (!body) return;
    body->acting().frozen = true;
    body->hs = body->vs = 0;
}

void objMenuPar::close() {
    dest = true;
    if (GameObject* body = get(players()[player].obj)) body->acting().frozen = false;
}

void objMenuPar::draw_gui() {
    const double edge = side > 0 ? 0 : gui_width;
    const Vec2 middle{edge + (menuSideSpace + menuWidth / 2) * side + allXAdd,
                      gui_height - menuBottomSpace - menuHeight / 2};
    draw_plate({middle.x - menuWidth / 2, middle.y - menuHeight / 2, middle.x + menuWidth / 2,
                middle.y + menuHeight / 2},
               allA);
    draw_way_out(middle);
}

void objMenuPar::draw_way_out(Vec2 at) const {
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_set_alpha(allA);
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main));
    draw_set_colour(c_white);
    draw_text(at.x, at.y, control_name(player, Control::unequip) + " - Close");
    shader_reset();
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_set_alpha(1);
}

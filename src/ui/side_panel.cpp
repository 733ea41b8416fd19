#include "ui/side_panel.h"

#include "engine/draw.h"
#include "engine/view.h"
#include "sprites/render.h"
#include "ui/controls.h"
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
    if (control_pressed(player, Control::unequip)) back();
}

void objMenuPar::close() {
    dest = true;
    if (GameObject* body = get(players()[player].obj)) body->frozen = false;
}

void objMenuPar::draw_gui() {
    const double edge = side > 0 ? 0 : gui_width;
    draw_sprite_ext(spr::px_white, 0, edge + menuSideSpace * side + allXAdd, gui_height - menuBottomSpace,
                    menuWidth * side, -menuHeight, 0, make_colour_rgb(0x2A, 0x30, 0x3C), allA);
}

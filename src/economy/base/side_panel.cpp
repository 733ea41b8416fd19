#include "economy/base/side_panel.h"

#include "economy/menus/card.h"
#include "effects/plate.h"
#include "engine/view.h"
#include "players/hud.h"
#include "world/game_speed.h"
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

void objMenuPar::draw_gui() {
    const double edge = side > 0 ? 0 : gui_width;
    const Vec2 middle{edge + (menuSideSpace + menuWidth / 2) * side + allXAdd,
                      gui_height - menuBottomSpace - menuHeight / 2};
    const Rect place{middle.x - menuWidth / 2, middle.y - menuHeight / 2, middle.x + menuWidth / 2,
                     middle.y + menuHeight / 2};
    draw_plate(place, 0.96 * allA);
    draw_rim(place.grown(2), allA, player_colour(player));
    write(middle, key_words(player, Control::unequip, "Close"), {.side = HAlign::centre, .alpha = allA});
}

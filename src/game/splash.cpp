#include "game/splash.h"

#include <cmath>

#include "engine/draw.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/maths.h"
#include "engine/room.h"
#include "engine/window.h"
#include "fonts.h"
#include "game/game_init.h"
#include "world/rooms.h"

void objInit::create() {
    game_init();
    room_goto_next();
}

void objMadeBy::create() {
    game_init();
    window_set_fullscreen(true);
}

void objMadeBy::step() {
    input.read();
    if (keyboard_check_pressed(vk::anykey) || mouse_check_button_pressed(mb_left) || input.confirm)
        alpha = time = 0;
    if (time > 0) {
        if (lt(alpha, 1))
            alpha += 0.05;
        else
            --time;
    } else if (gt(alpha, 0)) {
        alpha -= 0.05;
    } else {
        room_goto(rooms.menu);
    }
}

void objMadeBy::draw() {
    draw_set_font(fnt::font_menu);
    draw_set_alpha(alpha);
    draw_set_colour(c_aqua);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    const double x = room_width * 0.5, y = room_height * 0.5;
    draw_text(x, y, "A GAME BY THE BACKROADS CREW");
    draw_text(x, y + 64 + 8 * std::sin(current_time() * 0.01), "WORK IN PROGRESS DEMO");
}

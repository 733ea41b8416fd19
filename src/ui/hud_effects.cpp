/*
 * Runs short-lived effects that hold, fade and then destroy themselves. Two kinds drift, while the
 * others copy the position of an instance or a player's body.
 */
#include "ui/hud_effects.h"

#include "engine/draw.h"
#include "fonts.h"
#include "world/game_speed.h"
#include "world/players.h"

void objFadeEfHud::create() {
    objFadeEf::create();
    // Kept after the base create; the drift in step works on this pair instead of x and y.
    xfix = x;
    yfix = y;
}

void objFadeEfHud::step() {
    stay_with_camera();
    if (!hold_and_fade(1)) instance_destroy(*this);
    drift(xfix, yfix, 1);
}

void objFadeEfTextHud::step() {
    const double gs = game_speed().gs;
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(x, y, gs);
}

void objFadeEfTextHud::draw_gui() {
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_set_alpha(image_alpha);
    draw_set_colour(image_blend);
    draw_text_transformed(x, y, text, image_xscale, image_yscale, image_angle);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}

void objHurtEf::step() {
    const Instance* hurt = get(follow);
    // A missing target ends the effect at once, before the fade is even advanced.
    if (!hurt || !hold_and_fade(game_speed().gs)) return instance_destroy(*this);
    x = hurt->x;
    y = hurt->y;
}

void objFadeEfPlayer::step() {
    objFadeEf::step();
    const GameObject* body = get(players()[player].obj);
    // Without a body the effect stays where it last was and goes on fading.
    if (!body) return;
    x = body->x + xadd;
    y = body->y + yadd;
}

/*
 * Moves and ends fading effects, on the screen or tied to a body. Screen effects share live(),
 * which fades them and drifts xfix and yfix; they differ in the clock they pass to it. The tied
 * ones copy the place of their body in each step while it exists.
 */
#include "players/hud_effects.h"

#include "effects/ink.h"
#include "engine/draw.h"
#include "fonts.h"
#include "world/game_speed.h"
#include "world/players.h"

void objFadeEfHud::create() {
    objFadeEf::create();
    xfix = x;
    yfix = y;
}

// As fast in slow motion as ever.
void objFadeEfHud::step() { live(game_speed().gsDef); }

void objFadeEfHud::live(double gs) {
    if (!hold_and_fade(gs)) instance_destroy(*this);
    drift(xfix, yfix, gs);
}

void objFadeEfTextHud::step() { live(game_speed().gs); }

void objFadeEfTextHud::draw_gui() {
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    draw_set_alpha(image_alpha);
    draw_set_colour(image_blend);
    draw_inked({.edge = 0, .line = 3, .colour = {0, 0, 0, image_alpha}}, font_get_texture(fnt::font_main));
    draw_text_transformed(xfix, yfix, text, image_xscale, image_yscale, image_angle);
    shader_reset();
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
}

void objHurtEf::step() {
    if (!hold_and_fade(game_speed().gs)) return instance_destroy(*this);
    if (const Instance* hurt = get(follow)) {
        x = hurt->x;
        y = hurt->y;
    } else {
        // With nobody left to follow, the mark stays at its last place and start is cleared.
        start = 0;
    }
}

void objFadeEfPlayer::step() {
    objFadeEf::step();
    const GameObject* body = get(players()[player].obj);
    if (!body) return;
    x = body->x + xadd;
    y = body->y + yadd;
}

#include "economy/menus/menu_keys.h"

#include <algorithm>

#include "economy/construction/cost.h"
#include "effects/ink.h"
#include "fonts.h"
#include "players/hud.h"
#include "sounds/ui.h"
#include "sprites/ui.h"
#include "world/sfx.h"

void play_menu_sound(SoundId sound) { sfx_play_general(sound, 1, 0.9 + random(0.3)); }

void select(int& selected, int count, int player, Control back, Control on) {
    const int way = menu_way(player, back, on);
    if (way == 0) return;
    play_menu_sound(snd::ui_move);
    const int next = std::clamp(selected + way, 0, count - 1);
    if (next == selected) return;
    selected = next;
    take_press(player, way > 0 ? on : back);
}

void draw_menu_text(Vec2 at, const Text& text, Color colour, double size, double widest) {
    draw_inked({.edge = 0, .line = 2}, font_get_texture(fnt::font_main), size);
    draw_set_colour(colour);
    draw_text_transformed(at.x, at.y, text, std::min(size, widest / string_width(text)), size, 0);
}

void draw_menu_icon(SpriteId icon, Vec2 at, Color colour, Color outline, double alpha) {
    const auto share = [](int part) { return part / 255.0; };
    draw_inked({.edge = 2,
                .line = 4,
                .colour = {share(colour_get_red(outline)), share(colour_get_green(outline)),
                           share(colour_get_blue(outline)), 1}},
               sprite_get_texture(icon, 0));
    draw_sprite_ext(icon, 0, at.x, at.y, 1, 1, 0, colour, alpha * hud().hudA);
}

void draw_menu_slots(Vec2 lowest, int columns, int rows) {
    shader_reset();
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column)
            draw_sprite_ext(spr::hud_slot, 0, lowest.x + 55 * column, lowest.y - 64 * row, 1, 1, 0,
                            Color{0x404040}, hud().hudA);
}

void draw_menu_price(SpriteId icon, Vec2 at, int amount, Color colour, Color tint) {
    shader_reset();
    draw_sprite_ext(icon, 0, at.x, at.y, 1, 1, icon_angle(icon), tint, hud().hudA);
    draw_set_halign(HAlign::right);
    draw_set_valign(VAlign::middle);
    draw_menu_text({at.x - 16, at.y}, amount, colour);
}

namespace {
void draw_plate(SpriteId plate, Vec2 middle, int player) {
    shader_reset();
    draw_sprite_ext(plate, 0, middle.x, middle.y, 1, 1, 0, Color{0x404040}, 0.85 * hud().hudA);
    const Vec2 corner{middle.x - sprite_get_width(plate) / 2 + 20,
                      middle.y - sprite_get_height(plate) / 2 + 18};
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_menu_text(corner, control_name(player, Control::unequip) + " - Close",
                   make_colour_rgb(160, 170, 190), 1, 90);
}
}  // namespace

void draw_menu_drawer(Vec2 lowest_row, int player) {
    draw_plate(spr::hud_drawer, lowest_row - Vec2{29, 96}, player);
}

void draw_menu_panel(Vec2 middle, int player) { draw_plate(spr::hud_shelf, middle, player); }

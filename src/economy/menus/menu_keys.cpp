#include "economy/menus/menu_keys.h"

#include <algorithm>

#include "effects/ink.h"
#include "effects/plate.h"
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

namespace {
void draw_icon(const MenuCell& cell, Vec2 at) {
    const auto share = [](int part) { return part / 255.0; };
    draw_inked({.edge = 2,
                .line = 4,
                .colour = {share(colour_get_red(cell.outline)), share(colour_get_green(cell.outline)),
                           share(colour_get_blue(cell.outline)), 1}},
               sprite_get_texture(cell.icon, 0));
    draw_sprite_ext(cell.icon, 0, at.x, at.y, 1, 1, 0, cell.colour, (cell.locked ? 0.7 : 1) * hud().hudA);
}
}  // namespace

// Of what is locked only the next one of each row shows its padlock: behind it lie faint, empty niches.
void draw_menu_grid(Vec2 lowest, int columns, std::span<const MenuCell> cells) {
    const auto each = [&](auto draw) {
        for (std::size_t i = 0; i < cells.size(); ++i) {
            const int column = static_cast<int>(i) % columns, row = static_cast<int>(i) / columns;
            const bool far = cells[i].locked && !cells[i].chosen && column > 0 && cells[i - 1].locked;
            draw(cells[i], Vec2{lowest.x + 55 * column, lowest.y - 64 * row}, far);
        }
    };
    shader_reset();
    each([](const MenuCell& cell, Vec2 at, bool far) {
        draw_sprite_ext(spr::hud_slot, 0, at.x, at.y, 1, 1, 0, Color{cell.chosen ? 0x808080 : 0x404040},
                        (far ? 0.3 : 1) * hud().hudA);
    });
    each([](const MenuCell& cell, Vec2 at, bool far) {
        if (!far) draw_icon(cell, at);
    });
    shader_reset();
}

void draw_menu_price(SpriteId icon, Vec2 at, int amount, Color colour, Color tint, double angle) {
    shader_reset();
    draw_sprite_ext(icon, 0, at.x, at.y, 1, 1, angle, tint, hud().hudA);
    draw_set_halign(HAlign::right);
    draw_set_valign(VAlign::middle);
    draw_menu_text({at.x - 16, at.y}, amount, colour);
}

namespace {
void lay_plate(Vec2 middle, Vec2 half, int player) {
    shader_reset();
    const Rect place{middle.x - half.x, middle.y - half.y, middle.x + half.x, middle.y + half.y};
    draw_plate(place, 0.88 * hud().hudA);
    draw_set_halign(HAlign::left);
    draw_set_valign(VAlign::top);
    draw_menu_text({place.left + 12, place.top + 10}, control_name(player, Control::unequip) + " - Close",
                   make_colour_rgb(160, 170, 190), 1, 90);
}
}  // namespace

void draw_menu_drawer(Vec2 lowest_row, int player) {
    lay_plate(lowest_row - Vec2{29, 96}, {207, 140}, player);
}

void draw_menu_panel(Vec2 middle, int player) { lay_plate(middle, {150, 70}, player); }

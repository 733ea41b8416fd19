// The players' panels on the screen, with what changes in every frame and what lies around them.
#include <algorithm>
#include <cmath>

#include "combat/item_weapon.h"
#include "economy/hud_menus.h"
#include "effects/ink.h"
#include "effects/lettering.h"
#include "effects/look.h"
#include "effects/plate.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "engine/view.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "players/hud_effects.h"
#include "players/profiles.h"
#include "quests/quests.h"
#include "quests/races.h"
#include "sprites/effects.h"
#include "sprites/ui.h"
#include "ui/minimap.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/objectives.h"

namespace {

// Of exactly this type: the others have passes of their own.
template <class Effect>
void draw_effects() {
    for (const Effect& one : instances<Effect>())
        if (one.object_index() == type_of<Effect>())
            draw_sprite_ext(one.sprite_index, one.image_index, one.xfix, one.yfix, one.image_xscale,
                            one.image_yscale, one.image_angle, one.image_blend, one.image_alpha);
}

// How far a menu has slid over the panel, 0 to 1.
double covered(const PlayerHud& player) {
    return menu_covers_panel(player.slot) ? 1 - player.hudMenuY / PlayerHud::hudMenuHidden : 0;
}

// Red light behind a panel that was hit. It follows the outline, also while the panel folds, and is weaker
// the further it reaches. While a menu slides, neither that nor the panel hides its middle: it fades.
void draw_hurt_glow(const objFadeEfHudBar& one) {
    constexpr int rings = 12;
    constexpr double reach = 40;
    const double width = sprite_get_width(one.sprite_index), height = sprite_get_height(one.sprite_index);
    const PlayerHud& panel = hud()[one.panel];
    const double folded = Hud::folded(panel), shown = 1 - folded / height;
    const double under_menu = covered(panel), hidden = std::abs(2 * under_menu - 1);
    const Vec2 middle = panel.middle() - Vec2{0, (under_menu > 0 ? panel.risen : 0) + folded / 2};
    for (int ring = 0; ring < rings; ++ring) {
        const double share = double(ring) / rings, out = 2 * reach * share;
        draw_sprite_ext(one.sprite_index, 0, middle.x, middle.y, one.image_xscale * (1 + out / width),
                        one.image_yscale * (shown + out / height), 0, c_red,
                        0.3 * (1 - share) * hidden * one.image_alpha);
    }
}

Vec2 anchor(const PlayerHud& player) {
    const auto shake = [&] { return random_range(-player.hudShake, player.hudShake); };
    return player.middle() + Vec2{shake(), shake()};
}

void draw_menu(HudMenu menu, Vec2 panel, int slot) {
    switch (menu) {
        case HudMenu::build:
            return con_draw_build(panel, slot);
        case HudMenu::weaponStore:
            return con_draw_wep(panel, slot);
        case HudMenu::skills:
            return con_draw_skills(panel, slot);
        case HudMenu::home:
            return con_draw_home(panel, slot);
        case HudMenu::none:
            break;
    }
}

// It grows from its foot. The head of the panel that it covers comes up from behind it.
void draw_large_menu(HudMenu menu, Vec2 panel, int slot) {
    PlayerHud& own = hud()[slot];
    own.risen = 0;
    if (menu == HudMenu::none) return;
    const bool covers = menu_covers_panel(slot);  // else its player walks about and wants to see the world
    const double foot = (covers ? 0.5 : -0.5) * Hud::hudSurfH, size = covers ? Hud::menu_size() : 1;
    matrix_set(matrix_build(panel.x, panel.y + foot, 0, size, size));
    draw_menu(menu, {0, -foot}, slot);
    matrix_reset();
    const double head = own.layout() == HudType::human ? Hud::head : 0;  // others have no such rows
    if (covers) own.risen = head - foot - (foot + size * (own.menuTop - foot));
}

void draw_ammunition(const PlayerHud& player, Vec2 at, double alpha) {
    if (player.hudWep1 == 0) return;
    constexpr double size = 1.5;
    const double x = at.x + 56, y = at.y - 40;
    draw_inked({.edge = 0, .line = 2, .colour = {0, 0, 0, alpha}}, font_get_texture(fnt::font_main), size);
    draw_set_alpha(alpha);
    draw_set_colour(player.hudAmmo1 > 0 ? c_lime : c_red);
    draw_set_halign(HAlign::right);
    draw_text_transformed(x - 6, y, player.hudAmmo1, size, size, 0);
    draw_set_colour(c_white);
    draw_set_halign(HAlign::left);
    draw_text_transformed(x + 4, y, "| " + std::to_string(player.hudBackup1), size, size, 0);
    draw_set_halign(HAlign::centre);
    draw_set_alpha(1);
}

// Behind the panel, which has a slot for it.
void draw_experience(int slot, Vec2 at, double alpha) {
    constexpr double width = 260, height = 14;
    const double left = at.x - 100, top = at.y + 93;
    shader_reset();
    draw_sprite_ext(spr::px_white, 0, left, top, width, height, 0, make_colour_rgb(14, 16, 22), alpha);
    draw_sprite_ext(spr::hud_xp_strip, look().time * 0.4, left, top, width / 211 * level_progress(slot),
                    height / 48, 0, c_yellow, alpha);
}

// The level that it leads on from.
void draw_level(int slot, Vec2 at, double alpha) {
    write(at + Vec2{-162, 100}, "LV " + std::to_string(profile_of(slot).profLv),
          {.size = 0.9, .widest = 58, .alpha = alpha});
}

// Whose panel it is: a tab on its upper rim, with dots as on the rings round the players.
void draw_tab(int slot, Vec2 rim, double alpha) {
    if (players().count < 2) return;
    const Rect place{rim.x - 36, rim.y - Hud::tab(), rim.x + 36, rim.y + 8};
    shader_reset();
    draw_key(place, alpha, player_colour(slot));
    for (int dot = 0; dot <= slot; ++dot) draw_dot({rim.x + (dot - slot / 2.0) * 16, place.top}, 1, alpha);
    write({rim.x, place.top + 20}, player_name(slot), {.side = HAlign::centre, .size = 1.3, .alpha = alpha});
}

void draw_number(int slot, Vec2 at, double alpha) {
    // Of each layout. That of the ship lies between its towers.
    constexpr double rims[] = {-120, -118, -68, -68};
    draw_tab(slot, at + Vec2{0, rims[static_cast<int>(hud()[slot].layout())]}, alpha);
}

// Friends in a race: each his own place, where the panel is free.
void draw_place(int slot, Vec2 at, double alpha) {
    GameObject* body = get(players()[slot].obj);
    const int place = body && body->crew() && players().count > 1 ? place_in_race(*body) : 0;
    if (place == 0) return;
    write_on_plate(at + (Hud::crowded() ? Vec2{100, -138} : Vec2{132, 56}),
                   std::to_string(place) + " / " + std::to_string(quests().race.racer.size()),
                   {.side = HAlign::centre, .alpha = alpha});
}

// Who rides along reads who steers, and who steers, whether his key holds the speed down: on a gamepad a
// click of the stick is easily made.
void draw_speed(const PlayerHud& player, Vec2 at, double alpha) {
    const GameObject* body = get(players()[player.slot].obj);
    const int driver = body && body->player >= 0 ? body->player : player.slot;
    const std::string name = driver == player.slot ? "" : player_name(driver);
    const objVehiclePar* vehicle = as<objVehiclePar>(body);
    const bool limited = vehicle && eq(vehicle->maxSpdA, DriverMind::aiDriveMaxSpd - 1);
    const char* own = limited ? "LIMIT" : "SPEED";
    const Color colour = !name.empty() ? player_colour(driver) : limited ? c_yellow : c_white;
    if (Hud::crowded()) {
        const double half = 140 * Hud::gauge_width;
        const Vec2 bar = at + Hud::gauge;
        draw_inked({.edge = 2, .line = 3}, sprite_get_texture(spr::hud_bar, 0));
        if (name.empty())
            draw_sprite_ext(spr::hud_bar, 0, bar.x - half * (1 - player.hudSpdP), bar.y,
                            Hud::gauge_width * player.hudSpdP, 1, 0, make_colour_rgb(120, 170, 230), alpha);
        return write(bar + Vec2{half - 10, 0}, name.empty() ? own : name + " STEERS",
                     {.colour = colour, .side = HAlign::right, .widest = 2 * half - 20, .alpha = alpha});
    }
    const double frames = sprite_get_number(spr::hud_dial);
    draw_inked({.edge = 2, .line = 3}, sprite_get_texture(spr::hud_dial, 0));
    draw_sprite_ext(spr::hud_dial, (frames - 1) * (1 - player.hudSpdP), at.x, at.y + 16, 0.6, 0.6, 0, c_white,
                    alpha);
    const double row = name.empty() ? 16 : 28;
    if (!name.empty())
        write(at + Vec2{0, 2}, name, {.colour = colour, .side = HAlign::centre, .alpha = alpha});
    write(at + Vec2{0, row}, name.empty() ? own : "STEERS",
          {.colour = colour, .side = HAlign::centre, .widest = 62, .alpha = alpha});
}

void draw_star(double x, double y, double size, Color colour, double alpha) {
    draw_sprite_ext(spr::hud_star, 0, x, y, size, size, 0, colour, alpha);
}

// Pale stars for the notoriety, and over them a bobbing one for each wanted level: they shrink while the
// police forgets, to the end only out of its sight. Then only the pale ones are left, as long as officers
// know his face.
void draw_stars(int slot) {
    constexpr double distance = 64;
    const Vec2 place = hud()[slot].stars;
    const double alpha = hud().hudA * letters_on(hud()[slot].starsSolid);
    const int notoriety = players()[slot].has_fallen() ? 0 : wanted().notorAm[static_cast<std::size_t>(slot)];
    const double first = place.x - (notoriety - 1) * distance / 2;
    draw_inked({.edge = 2, .line = 5}, sprite_get_texture(spr::hud_star, 0));
    for (int i = 0; i < notoriety; ++i) draw_star(first + distance * i, place.y, 0.6, c_red, alpha * 0.7);

    const bool friends = players().count > 1;
    const std::string name = friends ? player_name(slot) : "";
    const auto tell = [&](const std::string& words) {
        draw_set_font(fnt::font_main);
        // Beside the minimap, and others'.
        constexpr double signs = Hud::map_on_screen.left - 16, column = 316;
        const double half = std::min(string_width(words), column) / 2;
        write_on_plate({std::min(place.x, signs - half), place.y + 50}, words,
                       {.colour = words_for(slot), .side = HAlign::centre, .widest = column, .alpha = alpha});
    };
    const WantedEntry* entry = wanted().of_player(slot);
    if (!entry) {
        if (notoriety > 0) tell((friends ? name : "Lost them") + ": avoid officers");
        return;
    }
    const double seen = std::min(1.0, entry->seen.steps() / 30);  // they stay large enough while he is
    const double size = 0.1 + 0.6 * std::max(entry->timer.steps() / entry->full_timer(), 0.5 * seen);
    const Ink::Tone own = friends ? tone(player_colour(slot)) : Ink::Tone{};
    draw_inked({.edge = 2, .line = 5, .colour = own}, sprite_get_texture(spr::hud_star, 0));
    for (int i = 0; i < entry->level; ++i) {
        const double star = first + distance * i;
        draw_star(star, place.y + std::sin(look().time * 0.3 + star) * 4, size, c_yellow, alpha);
    }
    if (friends && entry->level > 0) tell(name);
}

bool lost_guns(int slot) {
    for (const objItemWep& weapon : instances_all<objItemWep>())
        if (weapon.lostBy == slot) return true;
    return false;
}

// In place of his panel, and on its foot: friends play on, and all read what he waits for and what it costs.
void draw_life_over(int slot, double alpha, double letters) {
    std::string others;
    int count = 0;
    for (int other = 0; other < players().count; ++other)
        if (!players()[other].has_fallen()) others += (count++ ? ", " : "") + player_name(other);
    const double wide = 172, high = count > 0 ? 198 : 104, foot = 118;
    const Vec2 at{gui_width * hud()[slot].hudX(), gui_height * Hud::hudYDef + foot - high / 2};
    const Rect plate{at.x - wide, at.y - high / 2, at.x + wide, at.y + high / 2};
    shader_reset();
    draw_plate(plate, alpha);
    draw_rim(plate, alpha, c_red);
    draw_tab(slot, {at.x, plate.top}, letters);
    write(at - Vec2{0, count > 0 ? 65.0 : 0.0}, "LIFE OVER",
          {.side = HAlign::centre, .font = fnt::font_talk, .alpha = letters});
    if (count == 0) return;  // for all
    const auto line = [&](double y, std::string_view text, Color colour = c_white) {
        write(at + Vec2{0, y}, text,
              {.colour = colour, .side = HAlign::centre, .widest = 2 * wide - 24, .alpha = letters});
    };
    const int wait = static_cast<int>(std::ceil(game_flow().fallenWait.steps() / 60));
    line(-20, wanted().in_danger() ? "Back once " + others + (count > 1 ? " are safe" : " is safe")
                                   : "Back in " + std::to_string(wait) + " s");
    line(12, "All keep cash and levels");
    if (lost_guns(slot)) line(44, "Your guns lie where you fell");
}

// Why nothing hurts who has put his controls down, or where he is if the picture went on without him.
void draw_absence(int slot, Vec2 at, double alpha) {
    const GameObject* body = get(players()[slot].obj);
    const bool unseen = body && players()[slot].sits_out && !world_view().rect().contains(body->position());
    const bool behind = players()[slot].left_behind || unseen;
    const bool on_foot = body && body->typeObj == TypeObj::human;
    if (!behind && !(on_foot && is_resting(slot))) return;
    write_on_plate(at, behind ? "Move to catch up" : "Resting",
                   {.colour = player_colour(slot), .side = HAlign::centre, .alpha = alpha});
}

void draw_rows(const PlayerHud& player, int from, int to, Vec2 at, double alpha) {
    const double left = at.x - Hud::hudSurfW / 2.0, top = at.y - Hud::hudSurfH / 2.0 - Hud::roomAbove;
    const int fine = player.hudSurf.width() / Hud::hudSurfW;
    draw_surface_rows(player.hudSurf, fine * from, fine * to, left, top, 1.0 / fine, 1.0 / fine, 0, c_white,
                      alpha);
}

// A folded one lacks the rows before its foot. Health stays readable, whoever is below, and most of all when
// little is left.
void draw_panel(const PlayerHud& player, Vec2 at, double folded, double shown) {
    const int foot = Hud::roomAbove + Hud::foldTo, hidden = static_cast<int>(std::round(folded));
    const int health = player.layout() == HudType::human ? Hud::roomAbove + Hud::head : 0;
    const double solid = player.hudSolid, alpha = shown * solid;
    const bool badly_hurt = lt(player.hudHpP, PlayerHud::low_health);
    draw_rows(player, 0, health, at, badly_hurt ? shown : shown * (solid + letters_on(solid)) / 2);
    draw_rows(player, health, foot - hidden, at, alpha);
    draw_rows(player, foot, Hud::roomAbove + Hud::hudSurfH, at - Vec2{0, double(hidden)}, alpha);
}

void draw_player(int slot) {
    const PlayerHud& player = hud()[slot];
    const double under_menu = covered(player);
    const double shown = hud().hudA * (1 - under_menu), alpha = shown * player.hudSolid,
                 letters = shown * letters_on(player.hudSolid);
    draw_stars(slot);
    if (players()[slot].has_fallen()) return draw_life_over(slot, alpha, letters);
    const Vec2 place = anchor(player);
    const double folded = Hud::folded(player);
    const Vec2 lower = place - Vec2{0, folded};
    draw_experience(slot, lower, alpha);
    draw_panel(player, place, folded, shown);
    draw_level(slot, lower, letters);
    draw_number(slot, place, letters);
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    if (player.hudType == HudType::human) draw_ammunition(player, place, letters);
    if (player.hudType == HudType::car) {
        draw_speed(player, place, letters);
        draw_place(slot, place, letters);
    }
    draw_absence(slot, place - Vec2{0, Hud::hudSurfH / 2.0 + Hud::tab() + 24}, hud().hudA);
    draw_large_menu(player.hudMenu, place, slot);
    if (under_menu <= 0) return;
    const Vec2 risen = place - Vec2{0, player.risen};
    if (player.layout() == HudType::human)
        draw_rows(player, 0, Hud::roomAbove + Hud::head, risen, hud().hudA * under_menu);
    draw_tab(slot, risen - Vec2{0, Hud::hudSurfH / 2.0 - 8}, hud().hudA * under_menu);
}

// How far a sign comes forward, with its name: all in a new world, later that of the latest find.
double comes_forward(const Objective& row) {
    const std::string_view found = objectives().found;
    return found.empty() || row.label == found ? hud().names_of_finds() : 0;
}

// What there is to find, on a ring round the minimap: all discs, then all icons, then all numbers, since
// each change of the ink is a call to the graphics card. Those that rest are smaller, and the world
// shows through.
void draw_objectives() {
    const double shown = hud().hudA;
    const std::vector<ObjectiveSign> signs = objective_signs();
    const auto letters = [shown](const Objective& row) {
        return shown * lerp(0.3, 1, row.solid) * lerp(0.8, 1, comes_forward(row));
    };
    const auto size = [](const Objective& row) { return lerp(0.78, 1, comes_forward(row)); };
    shader_reset();
    for (const auto& [row, at] : signs) {
        const Color colour = row->is_full() ? make_colour_rgb(20, 110, 30) : Color{0x404040};
        draw_sprite_ext(spr::hud_map_disc, 0, at.x, at.y, size(*row), size(*row), 0, colour,
                        shown * row->solid * lerp(0.45, 1, comes_forward(*row)));
    }
    for (const auto& [row, at] : signs) {
        const double alpha = letters(*row), icon = 0.9 * size(*row);
        draw_inked({.edge = 2, .line = 3 * alpha, .colour = line_round(row->colour)},
                   sprite_get_texture(row->icon, 0));
        draw_sprite_ext(row->icon, 0, at.x, at.y - 11, icon, icon, 0, row->colour, alpha);
    }
    draw_inked({.edge = 0, .line = 3}, font_get_texture(fnt::font_main));
    draw_set_colour(c_white);
    draw_set_font(fnt::font_main);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::middle);
    for (const auto& [row, at] : signs) {
        constexpr double widest = 68;  // of the disc
        const std::string count = std::to_string(row->done) + " | " + std::to_string(row->total);
        draw_set_alpha(letters(*row));
        draw_text_transformed(at.x, at.y + lerp(20, 24, comes_forward(*row)), count,
                              std::min(0.8, widest / string_width(count)), 1, 0);
    }
    for (const auto& [row, at] : signs) {
        const double fresh = comes_forward(*row);
        if (fresh <= 0) continue;
        draw_set_font(fnt::font_main);
        const std::string name = std::string(row->label) + (row->is_full() ? ": all done" : "");
        const Vec2 out = polar(1, point_direction(minimap_middle, at));
        write_on_plate(
            at + Vec2{out.x * 56 + clamp(out.x * 1.25, -1, 1) * string_width(name) / 2, out.y * 70}, name,
            {.side = HAlign::centre, .alpha = shown * row->solid * fresh});
    }
}

}  // namespace

void draw_hud() {
    draw_set_alpha(hud().hudA);
    draw_effects<objFadeEfHud>();
    gpu_set_fog(true, c_red);
    for (const objFadeEfHudBar& one : instances<objFadeEfHudBar>()) draw_hurt_glow(one);
    gpu_set_fog(false);

    if (game_flow().gameMode == GameMode::world) {
        for (int slot = 0; slot < players().count; ++slot) draw_player(slot);
        draw_objectives();
        draw_set_halign(HAlign::left);
        draw_set_valign(VAlign::top);
        shader_reset();
    }

    gpu_set_fog(true, c_red);
    draw_effects<objFadeEfHudBarA>();
    gpu_set_fog(false);
    draw_effects<objFadeEfHudA>();
    draw_set_alpha(1);
}

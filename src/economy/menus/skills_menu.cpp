// The skills menu: what players learn for the ability points that their levels bring.
#include <array>

#include "economy/hud_menus.h"
#include "economy/menus/menu_keys.h"
#include "people/human.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/ui.h"
#include "sprites/ui.h"

namespace {

SkillState& state_of(Profile& one, int row, int column) {
    return one.skills[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)];
}

void learn(GameObject& customer, const PlayerHud& panel) {
    Profile& own = profile_of(customer.player);
    SkillState& state = state_of(own, panel.hudMenuSkSelH, panel.hudMenuSkSelW);
    const int cost = skill_text(panel.hudMenuSkSelH, panel.hudMenuSkSelW).cost;
    if (state != SkillState::available || own.profAb < cost) return play_menu_sound(snd::refuse);
    state = SkillState::learned;
    own.profAb -= cost;
    if (objHuman* person = as<objHuman>(&customer)) person->take_max_hp();
    hud().refresh();
    play_menu_sound(snd::ui_skill_learned);
}

}  // namespace

void con_step_skills(GameObject& customer) {
    const int player = customer.player;
    PlayerHud& panel = hud()[player];
    if (take_press(player, Control::action)) learn(customer, panel);
    select(panel.hudMenuSkSelW, skill_columns, player, Control::left, Control::right);
    select(panel.hudMenuSkSelH, skill_rows, player, Control::down, Control::up);
    stand_still(customer);
}

void con_draw_skills(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    Profile& own = profile_of(player);
    const SkillText& chosen = skill_text(panel.hudMenuSkSelH, panel.hudMenuSkSelW);
    const double lowest = at.y - 160 + panel.hudMenuY, top = lowest - 64 * skill_rows;
    const bool rich = own.profAb >= chosen.cost;

    draw_menu_drawer({at.x, lowest}, player);
    draw_set_halign(HAlign::centre);
    draw_set_valign(VAlign::top);
    draw_menu_text({at.x, top - 8}, chosen.name, c_yellow, 1, 250);
    draw_menu_text({at.x, top - 8 - string_height("A")}, chosen.effect, c_white, 1, 250);
    draw_set_halign(HAlign::right);
    draw_set_valign(VAlign::middle);
    const double left = at.x - 138;
    draw_menu_text({left + 13, top + 60}, "LEVEL: " + std::to_string(own.profLv), c_yellow, 1, 98);
    draw_menu_price(spr::icon_point, {left, top + 95}, own.profAb, c_yellow, c_yellow);
    draw_menu_price(spr::icon_point, {left, top + 125}, chosen.cost, rich ? c_aqua : c_red, c_yellow);

    constexpr Color orange = make_colour_rgb(255, 160, 64);
    std::array<MenuCell, skill_rows * skill_columns> cells;
    for (int i = 0; MenuCell & cell : cells) {
        const int row = i / skill_columns, column = i++ % skill_columns;
        const SkillState state = state_of(own, row, column);
        const bool learned = state == SkillState::learned, locked = state == SkillState::locked;
        cell = {.icon = locked ? spr::icon_locked : skill_text(row, column).icon,
                .colour = locked    ? Color{0x404040}
                          : learned ? c_yellow
                                    : orange,
                .locked = locked,
                .chosen = row == panel.hudMenuSkSelH && column == panel.hudMenuSkSelW};
        if (cell.chosen) cell.outline = learned ? c_yellow : rich ? c_aqua : c_red;
    }
    draw_menu_grid({at.x - 96, lowest}, skill_columns, cells);
}

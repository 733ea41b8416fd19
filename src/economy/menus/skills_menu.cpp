// The skills menu: what players learn for the ability points that their levels bring.
#include <vector>

#include "economy/hud_menus.h"
#include "economy/menus/card.h"
#include "economy/menus/menu_keys.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/ui.h"
#include "sprites/ui.h"

namespace {

SkillState& state_of(Profile& one, int row, int column) {
    return one.skills[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)];
}

// The rows above are locked, and passed over.
int taught_rows(Profile& own) {
    int taught = 0;
    while (taught < skill_rows && state_of(own, taught, 0) != SkillState::locked) ++taught;
    return taught;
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
    end_text(panel.lesson);
    if (take_press(player, Control::action)) learn(customer, panel);
    select(panel.hudMenuSkSelW, skill_columns, player, Control::left, Control::right);
    select(panel.hudMenuSkSelH, taught_rows(profile_of(player)), player, Control::down, Control::up);
    stand_still(customer);
}

void con_draw_skills(Vec2 at, int player) {
    const PlayerHud& panel = hud()[player];
    Profile& own = profile_of(player);
    const auto ware = [&own](int row, int column) {
        const SkillText& skill = skill_text(row, column);
        const SkillState state = state_of(own, row, column);
        const bool learned = state == SkillState::learned, rich = own.profAb >= skill.cost;
        return Ware{.picture = skill.icon,
                    .tint = learned ? c_yellow : make_colour_rgb(255, 184, 96),
                    .locked = state == SkillState::locked,
                    .too_dear = !learned && !rich,
                    .rim = learned ? c_yellow
                           : rich  ? c_aqua
                                   : c_red};
    };
    std::vector<Ware> wares;
    for (int i = 0; i < skill_rows * skill_columns; ++i)
        wares.push_back(ware(i / skill_columns, i % skill_columns));
    const int row = panel.hudMenuSkSelH, column = panel.hudMenuSkSelW;
    const SkillText& chosen = skill_text(row, column);
    const SkillState state = state_of(own, row, column);
    const Price points{spr::icon_point, c_yellow, 90, state == SkillState::available ? chosen.cost : 0,
                       own.profAb};

    MenuCard card(at, player, {MenuCard::head, MenuCard::grid(skill_rows), MenuCard::price});
    card.draw_head(ware(row, column), chosen.name,
                   std::string(chosen.effect) + ": " + std::string(chosen.gain), c_yellow);
    card.draw_grid(skill_columns, wares, row * skill_columns + column);
    card.draw_price({&points, 1}, "LEVEL: " + std::to_string(own.profLv));
    const std::string next = "Next point at level " + std::to_string(next_point(own));
    card.draw_keys("Learn", state == SkillState::learned ? "Learned" : own.profAb < chosen.cost ? next : "");
}

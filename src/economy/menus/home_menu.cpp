// The menu inside a player's house: sleep, or come back to life here from now on.
#include <algorithm>
#include <array>

#include "economy/construction/structures.h"
#include "economy/hud_menus.h"
#include "economy/menus/card.h"
#include "economy/menus/menu_keys.h"
#include "economy/menus/time_skip.h"
#include "environment/building_parts.h"
#include "players/hud.h"
#include "sounds/ui.h"
#include "sprites/ui.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/players.h"
#include "world/sfx.h"

namespace {

bool comes_back_here(const GameObject& person) {
    return session().respawn_point.x == person.x && session().respawn_point.y == person.y;
}

void set_respawn(const GameObject& person) {
    if (comes_back_here(person)) return;
    session().respawn_point = person.position();
    for (objConHouse& house : instances_all<objConHouse>()) house.spawnHere = false;
    sfx_play(person.x, person.y, snd::respawn_set, 1, 0.9 + random(0.3));
    instance_create<objSetBuildSpawn>(person.x, person.y);  // marks the house
}

void sleep(const GameObject& person) {
    if (day_clock().awake.running()) return play_menu_sound(snd::refuse);
    instance_create<objFadeTimeOfDay>(0, 0).sleeper = person.player;
}

struct Choice {
    std::string_view label;
    SpriteId icon;
    void (*act)(const GameObject& person);
};
constexpr std::array choices = {Choice{"Sleep 6 Hrs.", spr::icon_sleep, sleep},
                                Choice{"Set Respawn", spr::icon_respawn, set_respawn}};

}  // namespace

void con_step_home(GameObject& customer) {
    const int player = customer.player;
    int& chosen = hud()[player].hudHomeSel;
    select(chosen, choices.size(), player, Control::left, Control::right);
    if (take_press(player, Control::action)) choices[static_cast<std::size_t>(chosen)].act(customer);
    stand_still(customer);
}

void con_draw_home(Vec2 at, int player) {
    const int chosen = hud()[player].hudHomeSel;
    std::array<Ware, choices.size()> wares;
    std::ranges::transform(choices, wares.begin(), [](const Choice& one) { return Ware{one.icon}; });
    MenuCard card(at, player, {MenuCard::shelf, MenuCard::name});
    card.draw_shelf(wares, chosen);
    const bool rested = chosen == 0 && day_clock().awake.running();
    card.draw_name(rested ? "Not tired yet" : choices[static_cast<std::size_t>(chosen)].label);
    const GameObject* person = get(players()[player].obj);
    const bool set = chosen == 1 && person && comes_back_here(*person);
    card.draw_keys("Choose", set ? "You come back here" : "");
}

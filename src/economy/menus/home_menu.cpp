// The menu inside a player's house: sleep, or come back to life here from now on.
#include <algorithm>
#include <array>

#include "economy/construction/structures.h"
#include "economy/hud_menus.h"
#include "economy/menus/card.h"
#include "economy/menus/menu_keys.h"
#include "economy/menus/time_skip.h"
#include "environment/building_parts.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "sounds/ui.h"
#include "sprites/ui.h"
#include "world/day_clock.h"
#include "world/game_flow.h"
#include "world/players.h"
#include "world/sfx.h"

namespace {

bool comes_back_here(const GameObject& person) {
    const Vec2 point = session().respawn_point;
    return point.x == person.x && point.y == person.y;
}

void set_respawn(const GameObject& person) {
    if (comes_back_here(person)) return;
    session().respawn_point = person.position();
    for (objConHouse& house : instances_all<objConHouse>()) house.spawnHere = false;
    sfx_play(person.x, person.y, snd::respawn_set, 1, 0.9 + random(0.3));
    instance_create<objSetBuildSpawn>(person.x, person.y);  // marks the house
}

// Among friends: who is hunted or fights can't wait for six hours, and stands where he stood when they are
// over. By night all are glad when somebody sleeps on until the morning.
std::string keeps_awake() {
    if (players().count > 1 && wanted().in_danger()) {
        const auto& stars = wanted().notorAm;  // they stay for a while when nobody is in sight any more
        const auto hunted = std::ranges::find_if(stars, [](int count) { return count > 0; });
        return hunted == stars.end()
                   ? "Not in a fight"
                   : "Not while " + player_name(static_cast<int>(hunted - stars.begin())) + " has stars";
    }
    return day_clock().awake.running() && !day_clock().night ? "Not tired yet" : "";
}

void sleep(const GameObject& person) {
    if (instance_number<objFadeTimeOfDay>() > 0) return;  // a friend has chosen it in the same moment
    if (!keeps_awake().empty()) return play_menu_sound(snd::refuse);
    instance_create<objFadeTimeOfDay>(0, 0).sleeper = person.player;
}

struct Choice {
    std::string_view label, does;
    SpriteId icon;
    void (*act)(const GameObject& person);
};
constexpr std::array choices = {
    Choice{"Sleep 6 Hrs.", "Wounds heal, time passes", spr::icon_sleep, sleep},
    Choice{"Set Respawn", "Who dies comes back here", spr::icon_respawn, set_respawn}};

std::string why_not(int chosen, int player) {
    if (chosen == 0) return keeps_awake();
    const GameObject* person = get(players()[player].obj);
    return person && comes_back_here(*person) ? "Set: this is your home" : "";
}

}  // namespace

void con_step_home(GameObject& customer) {
    const int player = customer.player;
    int& chosen = hud()[player].hudHomeSel;
    select(chosen, choices.size(), player, Control::left, Control::right);
    if (has_chosen(customer)) choices[static_cast<std::size_t>(chosen)].act(customer);
    stand_still(customer);
}

void con_draw_home(Vec2 at, int player) {
    const int chosen = hud()[player].hudHomeSel;
    std::array<Ware, choices.size()> wares;
    std::ranges::transform(choices, wares.begin(), [](const Choice& one) { return Ware{one.icon}; });
    MenuCard card(at, player, {MenuCard::shelf, MenuCard::name, MenuCard::facts});
    card.draw_shelf(wares, chosen);
    const Choice& choice = choices[static_cast<std::size_t>(chosen)];
    card.draw_name(choice.label);
    const bool some_fell = !std::ranges::all_of(players(), &Player::lives);
    card.draw_facts(chosen == 0 && some_fell ? "Brings back who has died" : choice.does);
    card.draw_keys("Choose", why_not(chosen, player));
}

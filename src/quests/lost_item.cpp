// Something that fell out of a pocket, far away.
#include <cmath>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "people/human.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "sounds/economy.h"
#include "sprites/economy.h"

namespace {

std::string name_of_thing(double number) { return number == 0 ? "Necklace" : "Ring"; }

void begin_search(objHuman& giver) {
    begin(giver, choose("You will help? Thanks!", "I came from this direction"));
    Quests& now = quests();
    set_goal(giver.questGoal);
    auto& item = instance_create<objItemLost>(giver.questGoal.x, giver.questGoal.y);
    item.image_index = giver.questChoice;
    now.lost.item = item;
    now.lost.get = now.lost.seen = false;
    now.lost.carrier = -1;
    now.questTimer =
        2 * minutes_to_spare + std::floor(point_distance(giver.position(), giver.questGoal) * 0.03);
}

void take_lost_item(objHuman& giver) {
    if (!quests().lost.get) return remind(giver, choose("I apopreciate the help", "Will you be my hero?"));
    agree(giver, choose("Thank you so much!", "I am so grateful, thanks!"));
    forget_quest(giver, choose(AiState::idle, AiState::wander));
    quest_complete();
}

void answer(objHuman& giver, GameObject&) {
    if (is_running(giver)) return take_lost_item(giver);
    if (!turned_down(giver)) begin_search(giver);
}

void lost_item_step() {
    Quests& now = quests();
    if (now.lost.get) lead_to_giver();
    const double way = way_left();
    if (!now.lost.get) now.lost.dis = way;
    const Rect view = world_view().rect();
    now.lost.seen |= view.grown(-60).contains(goal());    // it is found again, too
    const double calm = now.arrow.alpha > 0.5 ? 0 : 200;  // who goes to and fro there sees it come once
    now.arrow.alphaG = now.lost.get    ? way > 200 + calm
                       : now.lost.seen ? !view.grown(calm - 60).contains(goal())
                                       : way > 1000 + calm;
    if (now.lost.get) {
        now.card.next = giver_has_moved()      ? "Bring it back: the owner has moved"
                        : players().count == 1 ? "Bring it back"
                                               : player_name(now.lost.carrier) + " has it: bring it back";
    } else if (const Instance* thing = get_alive(now.lost.item)) {
        const std::string name = name_of_thing(thing->image_index);
        if (now.lost.seen)
            now.card.next = "Take the " + name + " in the green rings";
        else if (now.arrow.alphaG == 0)
            now.card.next = "Go on until you see green rings";
        else
            now.card.next = "Follow the arrow to the " + name;
    }
    if (out_of_time()) quest_fail("Out of time");
}

std::string offer(const objHuman& giver) {
    const std::string thing = name_of_thing(giver.questChoice);
    return choose("Have you seen my " + thing, "I dropped my " + thing + " somewhere",
                  "Where did I put my " + thing + "?");
}

QuestMusic music() {
    const Quests& now = quests();
    return {snd::music_lost_item, now.lost.get ? 1 : clamp(1.5 - now.lost.dis * 0.0005, 0.6, 1.5)};
}

}  // namespace

const QuestRules lost_item_quest{
    .icon = spr::quest_icon_lost,
    .iconSize = 0.6,
    .colour = quest_purple,
    .wish = "Somebody lost something",
    .foot = clock_foot,
    .prepare = [](objHuman& giver) { return find_goal(giver, false); },
    .offer = offer,
    .answer = answer,
    .awaits = [](const objHuman&) { return quests().lost.get; },
    .step = lost_item_step,
    .draw = [](Vec2) { mark_giver(quests().lost.get, quest_purple); },
    .draw_gui = [] { draw_time_left(c_aqua); },
    .music = music,
    .clear_up = [](bool) { instance_destroy(quests().lost.item); },
};

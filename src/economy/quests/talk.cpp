/*
 * Handles the talk between players and people with quests, from the offer to the handing over.
 * quests_apply() is the way in: it first makes an offer and leaves a question, and while that
 * question exists another call means yes. quests_accept() then begins the quest or, if one is
 * running, answers by whose quest it is. The beginnings go through begin(), which writes the state
 * they have in common, and then add or prepare their own. Lost items and vehicles are also handed
 * over here, which completes the quest.
 */
#include <algorithm>
#include <cmath>

#include "economy/quests/marks.h"
#include "economy/quests/parts.h"
#include "environment/sfx.h"
#include "people/markers.h"
#include "sounds/economy.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"

// The base for the other texts of this talk. It drifts upwards, while turn_down(), remind() and
// agree() change the returned box to move sideways or down.
TextBox quest_words(const objHuman& speaker, const char* text) {
    return {.text = text,
            .x = speaker.x,
            .y = speaker.y,
            .top = quest_orange,
            .bottom = 0x404040,
            .scaleShake = 0.005,
            .follow = speaker,
            .driftSpeedY = -0.4,
            .yOffset = -32};
}

void turn_down(objHuman& giver) {
    TextBox box = quest_words(giver, "You seem busy");
    box.top = c_red;
    box.bottom = quest_orange;
    box.shake = 1;
    box.scaleShake = 0.01;
    box.driftSpeedX = -0.4;
    box.driftSpeedY = 0;
    giver.show_text_talk(box);
}

namespace {

// The same choice becomes the frame of the item in begin_search(), so the words and the thing on
// the ground agree.
const char* lost_thing_of(const objHuman& giver) { return giver.questChoice == 0 ? "Necklace" : "Ring"; }

void offer(objHuman& giver, const std::string& text) {
    giver.show_text_talk(quest_words(giver, text.c_str()));
}

void remind(objHuman& giver, const std::string& text) {
    TextBox box = quest_words(giver, text.c_str());
    box.driftSpeedX = 0.4;
    box.driftSpeedY = 0;
    giver.show_text_talk(box);
}

void agree(objHuman& giver, const std::string& text) {
    TextBox box = quest_words(giver, text.c_str());
    box.top = c_lime;
    box.bottom = quest_orange;
    box.shake = 1;
    box.scaleShake = 0;
    box.driftSpeedY = 0.4;
    giver.show_text_talk(box);
}

void make_offer(objHuman& giver) {
    const std::string thing = lost_thing_of(giver);
    switch (giver.quest) {
        case QuestKind::race:
            return offer(giver, choose("Up for a race?", "You a racer or what?", "Street race?"));
        case QuestKind::lostItem:
            return offer(giver, choose("Have you seen my " + thing, "I dropped my " + thing + " somewhere",
                                       "Where did I put my " + thing + "?"));
        case QuestKind::escort:
            return offer(giver,
                         choose("Will you protect me to my goal?", "People are after me. Please escort me",
                                "Im kinda in trouble, can you help?"));
        case QuestKind::taxi:
            return offer(giver, choose("Have you seen a cab?", "Taxi!", "I need a ride"));
        case QuestKind::vehicleDelivery:
            return offer(giver, choose("I need a special vehicle", "Cash for a car?", "Can you deliver?"));
        case QuestKind::none:
        case QuestKind::count:
            break;
    }
}

// ---- Starting

void begin(objHuman& giver, const std::string& text) {
    Quests& now = quests();
    now.questBlackCol = c_black;
    now.inQuest = true;
    now.curQuest = giver.quest;
    // A race comes through here for each racer who joins, so the giver and the start are those of
    // the latest one.
    now.questGiver = giver;
    now.questStartX = giver.x;
    now.questStartY = giver.y;
    // From now on is_opponent() can accept a race giver, and answer_racer() ignores being asked
    // again.
    giver.questStart = true;
    giver.talkTime = 30;  // enough words
    instance_destroy(giver.myQuest);
    sfx_play(giver.x, giver.y, snd::quest_accept, 1, 0.9 + random(0.2), {250, 1500});
    agree(giver, text);
}

void set_goal(Vec2 goal) {
    quests().questGoalX = goal.x;
    quests().questGoalY = goal.y;
}

void begin_search(objHuman& giver) {
    begin(giver, choose("You will help? Thanks!", "I came from this direction"));
    Quests& now = quests();
    set_goal(giver.questGoal);
    auto& item = instance_create<objItemLost>(giver.questGoal.x, giver.questGoal.y);
    item.image_index = giver.questChoice;
    now.lostItem = item;
    // Cleared for the new search; if it were still set from an earlier one, the giver would give
    // thanks without the item.
    now.lostItemGet = false;
    // The time grows with the distance: 1010 away gives 30.3, cut to 30. Below about 33 it comes
    // out as 0.
    now.questTimer = std::floor(point_distance(giver.position(), giver.questGoal) * 0.03);
}

void begin_escort(objHuman& giver, GameObject& leader) {
    begin(giver, choose("Lets go", "You got a car?", "After you"));
    Quests& now = quests();
    set_goal(giver.questGoal);
    now.escortEneSpawnTmr = 100;
    // Replaces the whole list, so nobody from an earlier escort stays on it. The giver's number 0
    // is its index here.
    now.escort = {giver};
    giver.escortNo = 0;
    giver.aiState = AiState::escort;
    giver.follow = leader;
}

void begin_delivery(objHuman& giver) {
    Quests& now = quests();
    const int tier = now.tier(QuestKind::vehicleDelivery);
    // Chosen before begin(), because the words passed to it name the vehicle. Tiers other than 0
    // and 1 share the last choice.
    now.vehBring = tier == 0   ? choose(&car_taxi, &car_vann)
                   : tier == 1 ? choose(&car_trav, &car_adel, &car_vengine)
                               : choose(&car_lux, &car_eraser);
    begin(giver, "I need a " + std::string(now.vehBring->carName) + " in perfect condition");
}

// ---- Handing over

void take_lost_item(objHuman& giver) {
    // Without the item the giver just speaks again and the quest goes on.
    if (!quests().lostItemGet) return remind(giver, choose("I apopreciate the help", "Will you be my hero?"));
    agree(giver, choose("Thank you so much!", "I am so grateful, thanks!"));
    forget_quest(giver, choose(AiState::idle, AiState::wander));
    quest_complete();
}

void take_vehicle(objHuman& giver) {
    const std::string wanted(quests().vehBring->carName);
    for (objCarParent& car : instances<objCarParent>()) {
        // Any damage rules a car out: 99 of 100 hp is refused, as is a car that is still active.
        if (car.kind != quests().vehBring || car.active || lt(car.hp, car.maxHp)) continue;
        // Exactly 256 away is already too far.
        if (ge(point_distance(car.position(), giver.position()), 256)) continue;
        agree(giver, choose("Amazing", "Great Job!"));
        forget_quest(giver, AiState::soldier);
        giver.returnVeh = car;
        giver.aiFlees = false;
        giver.target = nullptr;
        giver.team = Team::police;
        // Ends at the first car that fits, so the quest is completed once even if several stand
        // near.
        return quest_complete();
    }
    remind(giver, choose("I need a " + wanted + " untouched", "I need a fresh " + wanted));
}

void answer_while_busy(objHuman& giver) {
    const Quests& now = quests();
    // Both have to match, the person and the kind, before the giver is treated as the one being
    // helped.
    const bool own = get(now.questGiver) == &giver && now.curQuest == giver.quest;
    if (own && giver.quest == QuestKind::lostItem) return take_lost_item(giver);
    if (own && giver.quest == QuestKind::vehicleDelivery) return take_vehicle(giver);
    if (own && giver.quest == QuestKind::escort)
        return remind(giver, choose("Are we on our way?", "Are we there yet?"));
    // A taxi customer gets no answer here during a quest. Race givers do not come this way, as
    // quests_accept() sends them to answer_racer().
    if (giver.quest != QuestKind::taxi) turn_down(giver);
}

// Several may race at once, until the start.
void answer_racer(objHuman& giver) {
    const Quests& now = quests();
    if (giver.questStart) return;
    // Open during the gathering only. With one player on the list, sizes up to 3 pass, so up to
    // three opponents can take part.
    const bool open = now.raceStart == 1 && static_cast<int>(now.racer.size()) < 3 + players().count;
    // With no quest running, open does not matter: this giver starts the race.
    if (now.inQuest && !open) return turn_down(giver);
    begin(giver, choose("Lets do this!", "Lets go!", "Here we go!"));
    // begin() leaves raceStart alone, so join_race() can still tell the first racer by its 0.
    join_race(giver);
}

}  // namespace

void quests_accept(objHuman& giver, GameObject& by) {
    // Races go first, because further racers may join while inQuest is already true.
    if (giver.quest == QuestKind::race) return answer_racer(giver);
    if (quests().inQuest) return answer_while_busy(giver);
    // The kind stays the same through these calls, so at most one of the three begins. A taxi
    // giver matches none of them.
    if (giver.quest == QuestKind::lostItem) begin_search(giver);
    if (giver.quest == QuestKind::escort) begin_escort(giver, by);
    if (giver.quest == QuestKind::vehicleDelivery) begin_delivery(giver);
}

void quests_apply(objHuman& giver, objHuman& asked) {
    if (asked.by_ai()) return;
    // During a quest no offer is made; the call goes straight on to the answer.
    if (quests().inQuest || instance_exists(asked.question)) return quests_accept(giver, asked);
    make_offer(giver);
    auto& question = instance_create<objHumQuestion>(giver.x, giver.y);
    question.target = asked;
    // The test above looks at this link. Once the question is gone, the next talk makes a new
    // offer.
    asked.question = question;
}

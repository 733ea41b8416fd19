#include "effects/text_boxes.h"
#include "people/markers.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "sounds/economy.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/kinds.h"
#include "world/sfx.h"

TextBox quest_words(const objHuman& speaker, const char* text) {
    return {.text = text,
            .x = speaker.x,  // who says it may be about to get in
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

void begin(objHuman& giver, const std::string& text) {
    Quests& now = quests();
    now.card.col = c_black;
    now.inQuest = true;
    now.curQuest = giver.quest;
    now.questGiver = giver;
    now.vehReady = car_lent_by(giver);
    now.start = giver.position();
    giver.questStart = true;
    giver.talk.time = 30;  // enough words
    instance_destroy(giver.myQuest);
    sfx_play(giver.x, giver.y, snd::quest_accept, 1, 0.9 + random(0.2));
    agree(giver, text);
}

void set_goal(Vec2 goal) { quests().goal = goal; }

bool is_running(const objHuman& giver) {
    return get(quests().questGiver) == &giver && quests().curQuest == giver.quest;
}

bool turned_down(objHuman& giver) {
    if (quests().inQuest) turn_down(giver);
    return quests().inQuest;
}

void quests_accept(objHuman& giver, GameObject& by) {
    if (const auto answer = quest_rules(giver.quest).answer) answer(giver, by);
}

bool quest_awaits(const objHuman& giver) {
    const auto awaits = quest_rules(giver.quest).awaits;
    return quests().inQuest && is_running(giver) && awaits && awaits(giver);
}

namespace {

// All friends have read what one of them was offered. Null: nobody was.
objHumQuestion* offer_of(const objHuman& giver) {
    for (objHumQuestion& question : instances<objHumQuestion>())
        if (get(question.giver) == &giver) return &question;
    return nullptr;
}

}  // namespace

const char* quest_deed(const objHuman& one, const objHuman& player) {
    const QuestRules& rules = quest_rules(one.quest);
    if (!rules.answer || one.escortNo >= 0 || player.by_ai()) return "";
    if (quests().inQuest) return quest_awaits(one) ? "Give" : "";
    return offer_of(one) ? "Accept" : "Talk";
}

const char* horn_deed(const objHuman& giver, GameObject& vehicle) {
    if (quests().inQuest) return quest_awaits(giver) ? "Give" : "";
    const bool in_taxi = vehicle_kind(vehicle) == &car_taxi && !vehicle.crew()->is_full();
    return quest_rules(giver.quest).answer || (giver.quest == QuestKind::taxi && in_taxi) ? "Accept" : "";
}

void quests_apply(objHuman& giver, objHuman& asked) {
    if (asked.by_ai()) return;
    objHumQuestion* heard = offer_of(giver);
    if (heard && heard->unread.running() && get(heard->target) != &asked) return;
    if (heard) instance_destroy(*heard);
    if (quests().inQuest || heard) return quests_accept(giver, asked);
    for (objHumQuestion& other : instances<objHumQuestion>())  // he has turned to somebody else
        if (get(other.target) == &asked) instance_destroy(other);
    auto& question = instance_create<objHumQuestion>(giver.x, giver.y);
    question.target = asked;
    question.giver = giver;
    if (const auto offer = quest_rules(giver.quest).offer) {
        TextBox words = quest_words(giver, offer(giver).c_str());
        words.driftSpeedY = 0;  // they stay until somebody answers
        giver.show_text_talk(words);
        question.words = text_boxes().latest;
    }
    if (quest_rules(giver.quest).answer) giver.listen();
}

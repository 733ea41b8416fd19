#include <algorithm>

#include "economy/cash_reward.h"
#include "economy/quests/marks.h"
#include "economy/quests/parts.h"
#include "environment/sfx.h"
#include "people/persons.h"
#include "render/camera.h"
#include "render/fade_effects.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "ui/hud_note.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"

namespace {

void sound(SoundId what, double gain, double pitch, Falloff falloff = {1000, 5000}) {
    sfx_play(camera()->x, camera()->y, what, gain, pitch, falloff);
}

void announce(std::string text, Color top, double below, double shake, double time) {
    show_text({.text = std::move(text),
               .x = camera()->x,
               .y = camera()->y + below,
               .top = top,
               .bottom = quest_orange,
               .shake = shake,
               .scaleShake = 0.01 * shake,
               .time = time,
               .scale = 1});
}

void slow_motion() {
    game_speed().hold(0.02, 80);
    camera()->centerCamera = 80;
}

void pay() {
    Quests& now = quests();
    double& level = now.level[now.curQuest];
    const int before = now.tier(now.curQuest);
    cash_reward(5, level);
    level = std::min(level + Quests::qProgAm, 2.0);
    if (now.tier(now.curQuest) != before)
        announce(std::string(name_of(now.curQuest)) + " LEVEL UP", c_lime, 128, 1, 70);
}

void mark_finish() {
    const Vec2 finish = quests().raceCheck.back();
    const auto mark = [finish](double size, double growth, double start, double disSpd) {
        auto& ring = instance_create<objFadeEfHigh>(finish.x, finish.y);
        ring.sprite_index = spr::quest_finish;
        ring.image_alpha = 0.8;
        ring.image_xscale = ring.image_yscale = size;
        ring.xsadd = ring.ysadd = growth;
        ring.start = start;
        ring.disSpd = disSpd;
    };
    mark(1.2, 0.01, 10, 0.05);
    mark(0.6, 0.2, 5, 0.1);
}

// Nobody is led to hunters any more.
void drop_hunters_notes() {
    for (objHudNote& note : instances<objHudNote>())
        if (as<objEscortHunters>(get_alive(note.target))) {
            note.start = 0;
            note.startClock = 1;
        }
}

void release_escort() {
    drop_hunters_notes();
    for (const Ref<GameObject> one : quests().escort) {
        GameObject* body = get_alive(one);
        if (objHuman* person = as<objHuman>(body); person && person->escortNo >= 0)
            forget_quest(*person, AiState::wander);
        if (Crew* crew = body ? body->crew() : nullptr)
            for (Occupant& aboard : crew->human)
                if (aboard.record.escortNo >= 0) forget_quest(aboard.record, AiState::wander);
    }
    quests().escort.clear();
}

// They thank or run, whether they were already in the car or not.
void release_customers(bool happy) {
    Quests& ride = quests();
    for (objHuman& person : instances<objHuman>()) {
        if (person.quest != QuestKind::taxi || !person.questStart) continue;
        forget_quest(person, AiState::idle);
        person.follow = nullptr;
        ride.taxiCustomers = 0;
    }
    GameObject* taxi = get_alive(ride.taxiCar);
    if (!taxi) return;
    for (const Ref<objHuman> one : ai_eject_all(*taxi, true)) {
        objHuman& person = *get(one);
        forget_quest(person, AiState::wander);
        person.follow = person.returnVeh = nullptr;
        if (happy) {
            const Vec2 way = taxi->position() + polar(128, random(360));
            person.aiWanderX = way.x;
            person.aiWanderY = way.y;
            person.show_text_talk(
                quest_words(person, choose("Thanks for the ride", "Appreciated", "My gratitude")));
            continue;
        }
        person.aiFleePrev = AiState::wander;
        person.aiState = AiState::flee;
        person.aiDangerX = taxi->x;
        person.aiDangerY = taxi->y;
        person.aiDangerDis = 400;
        person.aiDangerTmr = 500;
        TextBox text =
            quest_words(person, ride.taxiType == TaxiType::calm ? choose("Too fast!", "You crazy!")
                                                                : choose("Too slow!", "Booooring"));
        text.shake = 2;
        text.scaleShake = 0.008;
        person.show_text_talk(text);
    }
}

// What each kind leaves behind, however it ended.
void clear_up(bool success) {
    Quests& now = quests();
    now.questBlackCol = success ? c_lime : c_red;
    now.inQuest = false;
    now.targetArrAG = 0;
    switch (std::exchange(now.curQuest, QuestKind::none)) {
        case QuestKind::race:
            return disband_race();
        case QuestKind::taxi:
            return release_customers(success);
        case QuestKind::escort:
            return release_escort();
        case QuestKind::lostItem:
            instance_destroy(now.lostItem);
            break;
        case QuestKind::vehicleDelivery:
        case QuestKind::none:
        case QuestKind::count:
            break;
    }
    // Whoever still needs help may be asked again.
    if (objHuman* giver = as<objHuman>(get_alive(now.questGiver))) giver->questStart = false;
}

}  // namespace

void quest_complete() {
    Quests& now = quests();
    if (!now.inQuest) return;
    const bool race = now.curQuest == QuestKind::race;
    if (race) {
        mark_finish();
        race_results();
    }
    slow_motion();
    if (now.curQuest == QuestKind::taxi) sound(snd::quest_taxi_success, 1, 0.9 + random(0.2), {250, 1500});
    sound(snd::quest_success, 0.7, 0.8 + random(0.4));
    announce(race ? "RACE WON" : "SUCCESS", c_lime, -128, 2, 70);
    pay();
    clear_up(true);
    now.targetArrA = 0;
}

void quest_fail() {
    Quests& now = quests();
    if (!now.inQuest) return;
    const bool race = now.curQuest == QuestKind::race;
    if (race) {
        race_results();
        slow_motion();
    }
    sound(snd::quest_fail, 1, 0.8 + random(0.4));
    announce(race                              ? "RACE OVER"
             : now.curQuest == QuestKind::taxi ? "RIDE CANCELED"
                                               : "FAILED",
             c_red, -256, 2, 50);
    clear_up(false);
}

void quest_loses(objHuman& dead) {
    Quests& now = quests();
    if (objQuestIcon* icon = as<objQuestIcon>(get_alive(dead.myQuest))) {
        icon->fail = true;
        instance_destroy(*icon);
    }
    if (!now.inQuest) return;
    const GameObject* taxi = get(now.taxiCar);
    if (now.curQuest == QuestKind::taxi && taxi && get(dead.io) == taxi && now.taxiType == TaxiType::calm)
        now.taxiPatience += 50;
    const bool needed = now.curQuest != QuestKind::race && now.curQuest != QuestKind::escort;
    if (dead.escortNo >= 0) std::ranges::replace(now.escort, Ref<GameObject>(dead), Ref<GameObject>());
    if (needed && get(now.questGiver) == &dead) quest_fail();
}

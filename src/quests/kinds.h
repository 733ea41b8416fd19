// What makes up a kind of quest. Each has a source of its own with all that it does; kinds.cpp lists them.
#pragma once

#include <string>

#include "quests/quests.h"

class objHuman;

struct QuestMusic {
    SoundId piece;
    double pitch = 1;  // tells how tense it is
};

// What is left out is not needed.
struct QuestRules {
    SpriteId icon;  // hangs over who offers it
    double iconSize = 0;
    Color colour;           // of the icon's rim, and on the map
    const char* wish = "";  // what the card says of who waits with it
    bool iconTinted = false;
    bool onStreet = true;    // some of those who come along offer it
    bool needsGiver = true;  // fails when who gave it dies
    bool hurries = true;     // players have no time to look at anything else
    double foot = 0;         // so far down the screen it shows more than its card
    const char *won = "SUCCESS", *lost = "FAILED";

    // Can somebody of the street offer it here? Readies whoever does.
    bool (*suits)(objHuman& person) = nullptr;
    // Lays out what it needs. False: that can't be had here. Without it, its giver comes ready.
    bool (*prepare)(objHuman& giver) = nullptr;
    std::string (*offer)(const objHuman& giver) = nullptr;      // the giver's words
    void (*answer)(objHuman& giver, GameObject& by) = nullptr;  // players agree, or come back
    bool (*awaits)(const objHuman& giver) = nullptr;            // players have what the giver waits for
    void (*step)() = nullptr;
    void (*draw)(Vec2 goal) = nullptr;  // over the world
    void (*draw_gui)() = nullptr;
    QuestMusic (*music)() = nullptr;
    void (*finish)(bool success) = nullptr;    // its own show, before the news
    void (*clear_up)(bool success) = nullptr;  // what it leaves behind, however it ended
};
extern const QuestRules race_quest, taxi_quest, lost_item_quest, escort_quest, delivery_quest;

const QuestRules& quest_rules(QuestKind kind);

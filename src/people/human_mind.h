// What people who act by themselves keep in mind.
#pragma once

#include "people/human_record.h"
#include "sounds.h"
#include "world/biome.h"
#include "world/entity.h"

class objHuman;

struct HumanMind {
    AiState aiSoldierPrev = AiState::wander, aiTalkPrev = AiState::wander;  // what it did before
    bool aiFlees = true;
    bool destOutsideView = true;  // gone once nobody sees it
    double aiWalkCol = 0;         // above 0: ran into something just now
    double aiShootTmr = 50;       // steps until it fires, or stops
    double aiCiviSpd = 1.5, aiCiviRunSpd = 3;

    const Biome* biomeStart = nullptr;  // where it is at home
    double idleX = 0, idleY = 0, idleAim = 0;
    double aiWanderX = 0, aiWanderY = 0, aiWanderChill = 0, aiWanderGiveUp = 500;
    enum class Wander : unsigned char { about, toEntrance } wanderType = Wander::about;
    Ref<Instance> wanderEntrance;

    double fleeLook = 0, fleeLookChill = irandom(200);

    Ref<objHuman> talking;   // with whom
    Ref<Instance> question;  // a quest that was offered to it
    double talkTime = irandom(300) + 50;
    Ref<GameObject> honker;
    double honkedAt = 0;
};

// One step towards a place: around what is in the way, or straight through everything.
void ai_human_move(objHuman& person, double x, double y, double spd, bool run);
void ai_human_move_nocol(objHuman& person, double x, double y, double spd, bool run);

void ai_human_step(objHuman& person);  // does what its aiState says

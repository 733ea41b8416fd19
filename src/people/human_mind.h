// What people who act by themselves keep in mind.
#pragma once

#include "people/human_record.h"
#include "sounds.h"
#include "world/biome.h"
#include "world/entity.h"

class objHuman;

struct HumanMind {
    // What it did before
    AiState aiSoldierPrev = AiState::wander, aiTalkPrev = AiState::wander, aiFleePrev = AiState::wander;
    bool aiFlees = true;
    double aiDangerX = 0, aiDangerY = 0, aiDangerDis = 0;  // it flees from here until it is so far away
    double aiDangerTmr = 0;                                // or for so many steps
    double aiSoldierTmr = 0;                               // looks so long for somebody to fight
    double seeDis = 400;
    SoundId screamSnd = choose(snd::scream_1, snd::scream_2, snd::scream_3, snd::scream_4);
    double screamPitch = 0.8 + random(0.7);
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

    Ref<GameObject> returnVeh;  // its own one, to which it goes back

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

// What people who act by themselves keep in mind. All times are steps.
#pragma once

#include <vector>

#include "engine/audio.h"
#include "people/human_record.h"
#include "world/biome.h"
#include "world/entity.h"

class objEntrance;
class objHuman;

// Drawn anew for each person.
SoundId any_scream();
SoundId any_call();  // on seeing an enemy
SoundId any_shout();

struct HumanMind {
    bool destOutsideView = true;  // gone once nobody sees it
    static constexpr double aiCiviSpd = 1.5, aiCiviRunSpd = 3, aiRunSpd = 4;
    static constexpr double seeDis = 400, seeAngle = 60;  // to either side of the head
    double aiWanderChillH = 0;                            // until it turns its head again
    double aiWalkCol = 0;  // above 0: it ran into something just now, and walks around everything
    struct Detour {
        Vec2 goal;
        double nearest = 0;       // as close as it has come to it
        double stuck = 0;         // steps since then
        std::vector<Vec2> stops;  // round what is in its way; the next one is the last
        bool leads_to(Vec2 place) const { return point_distance(goal, place) < 64; }
        bool hopeless(Vec2 place) const { return ge(stuck, 900) && leads_to(place); }
    } detour;

    // ---- Strolling from place to place, and to the doors of houses
    const Biome* biomeStart = nullptr;  // where it is at home
    double aiWanderX = 0, aiWanderY = 0;
    double aiWanderChill = 0;   // rests for so long
    double aiWanderGiveUp = 0;  // until it looks for another goal
    enum class Wander : unsigned char { about, toEntrance } wanderType = Wander::about;
    Ref<objEntrance> wanderEntrance;

    // ---- Standing at a post
    double idleX = 0, idleY = 0, idleAim = 0;

    // ---- Talking
    AiState aiTalkPrev = AiState::wander;  // what it did before
    Ref<objHuman> talking;                 // with whom
    static constexpr double talkTmrDef = 50, talkTmrRnd = 300;
    double talkTimeDef = irandom(300) + 50, talkTime = talkTimeDef;
    double talkTmr = talkTmrDef + random(talkTmrRnd);  // until it looks for company
    std::array<SoundId, 3> talk{};                     // its lines
    double talkPitch = 0.8 + random(0.6);
    Voice talkSnd;
    Vec2 headTalk;  // the head bobs with the words
    double headTalkTmr = 0;

    // ---- Keeping company
    double aiFollowDir = choose(135, 135, 180, 90, -90);  // its place, from where the leader faces
    double aiFollowForget = 20;                           // waits so long for a leader who is gone
    Ref<objHuman> protect;                                // whom a bodyguard keeps near
    double protectDisStay = random(200) + 100;

    // ---- Fleeing
    AiState aiFleePrev = AiState::wander;
    bool aiFlees = true;
    double aiDangerX = 0, aiDangerY = 0, aiDangerDis = 0;  // it flees from here until it is so far away
    double aiDangerTmr = 0;                                // or for so many steps
    double fleeDirAdd = 0, fleeDirTmr = 1;                 // it runs in zigzags
    double fleeLook = 0, fleeLookChill = irandom(200);     // looks back, and will again
    SoundId screamSnd = any_scream();
    double screamPitch = 0.8 + random(0.7);

    // ---- Fighting
    AiState aiSoldierPrev = AiState::wander;
    double aiSoldierTmr = -1;                 // looks so long for somebody to fight; -1: does nothing else
    int aiCheckNo = 1;                        // it thinks about one possible enemy in each step
    double reTargetTmr = 0;                   // above 0: until it chooses anew
    double targetLastX = 0, targetLastY = 0;  // where it saw the target last
    bool aiSeeTarget = false;
    double aiSeeTargetTmr = 0;  // until it looks again
    static constexpr double aiCantSeeTmrDef = 400;
    double aiCantSeeTmr = aiCantSeeTmrDef;  // until it gives up
    bool aiShoot = false;
    double aiShootTmr = 50;                // until it fires, or stops
    double aiDisRnd = 0, aiDisRndTmr = 0;  // it keeps its distance, more or less
    bool aiRun = false;
    double aiRunTmr = 0;
    double strafe = 0, aiStrafeCool = 0;  // backs off straight, or to one side
    double aiSwapTmr = 100 + random(200);
    SoundId targetSnd = any_call(), targetSnd2 = any_shout();
    double targetPitch = 0.8 + random(0.7), huhPitch = 0.8 + random(0.6);

    // ---- Searching for a target that got away
    double aiSearch = 0;                    // above 0: for so long
    double aiSearchXs = 0, aiSearchYs = 0;  // around here
    double aiSearchX = 0, aiSearchY = 0;    // on the way to here
    bool aiSearchStart = false;             // it has been to the middle
    double aiSearchChill = 0;               // stands and looks about

    // ---- Quests
    Ref<Instance> question;  // one that was offered to it
    Ref<Instance> myQuest;   // the marker over who offers one
    double questChill = 0;   // until it complains again
    Vec2 questGoal;          // where it lost something, or wants to go
    int questChoice = 0;     // which thing it lost, or which race it drives

    // ---- Vehicles
    Ref<GameObject> returnVeh;  // its own one
    Ref<objHuman> ambuTarget;   // whom a paramedic fetches
    Ref<GameObject> honker;     // who sounded the horn at it just now
};

// One step towards a place: around what is in the way, or straight through everything.
void ai_human_move(objHuman& person, double x, double y, double spd, bool run);
void ai_human_move_nocol(objHuman& person, double x, double y, double spd, bool run);

void fight(objHuman& person, GameObject& target);  // from where it stands now
void search_around(objHuman& person, Vec2 place);  // for whoever was seen there

void ai_human_step(objHuman& person);  // does what its aiState says

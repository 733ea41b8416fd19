// What people who act by themselves keep in mind. All times are steps.
#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/audio.h"
#include "people/human_record.h"
#include "world/biome.h"
#include "world/countdown.h"
#include "world/entity.h"
#include "world/players.h"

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
    Countdown aiWalkCol;  // it ran into something just now, and walks around everything
    struct Detour {
        Vec2 goal;
        double nearest = 0;       // as close as it has come to it
        double stuck = 0;         // steps since then
        std::vector<Vec2> stops;  // round what is in its way; the next one is the last

        static constexpr double patience = 60;  // until it plans a way round
        static Detour planned_at_once(Vec2 from, Vec2 to) {
            return {.goal = to, .nearest = point_distance(from, to), .stuck = patience};
        }
        bool leads_to(Vec2 place) const { return point_distance(goal, place) < 64; }
        bool hopeless(Vec2 place) const { return ge(stuck, 900) && leads_to(place); }
    } detour;

    const Biome* biomeStart = nullptr;  // where it is at home
    enum class Wander : unsigned char { about, toEntrance };
    struct Stroll {  // from place to place, and to the doors of houses
        Vec2 to;
        Countdown chill;      // rests for so long
        Countdown headChill;  // until it turns its head again
        Countdown giveUp;     // until it looks for another goal
        Wander type = Wander::about;
        Ref<objEntrance> entrance;
    } wander;

    struct Post {  // where it stands when it has nothing to do
        Vec2 at;
        double aim = 0;
    } idle;

    struct Talk {
        AiState prev = AiState::wander;  // what it did before
        Ref<objHuman> with;
        static constexpr double tmrDef = 50, tmrRnd = 300;
        double timeDef = irandom(300) + 50;
        Countdown time = timeDef;
        Countdown tmr = tmrDef + random(tmrRnd);  // until it looks for company
        std::array<SoundId, 3> lines{};
        int line = 0;
        SoundId next_line() { return lines[line = (line + 1 + irandom(1)) % 3]; }  // never the same twice
        double pitch = 0.8 + random(0.6);
        Voice snd;
        Vec2 head;  // it bobs with the words
        Countdown headTmr;
    } talk;

    // ---- Keeping company
    double aiFollowDir = choose(135, 135, 180, 90, -90);  // its place, from where the leader faces
    Countdown aiFollowForget = 20;                        // waits so long for a leader who is gone
    Ref<objHuman> protect;                                // whom a bodyguard keeps near
    double protectDisStay = random(200) + 100;

    bool aiFlees = true;
    struct Flee {
        AiState prev = AiState::wander;
        Vec2 danger;                         // from here
        double dis = 0;                      // until it is so far away
        Countdown tmr;                       // or for so long
        double dirAdd = 0;                   // in zigzags
        Countdown dirTmr = 1;                // until the next turn
        Countdown look;                      // looks back for so long
        Countdown lookChill = irandom(200);  // and again after this
        SoundId scream = any_scream();
        double pitch = 0.8 + random(0.7);
        static constexpr double patience = 45;
        double farthest = 0;         // from the danger
        Countdown held = patience;   // until it sees that it gets no farther
        std::optional<Vec2> refuge;  // where a way round all that hems it in leads
    } flee;

    struct Soldier {  // whoever fights
        AiState prev = AiState::wander;
        std::optional<Countdown> tmr;  // looks so long for somebody to fight; none: does nothing else
        int checkNo = 1;               // it thinks about one possible enemy in each step
        Countdown reTargetTmr;         // until it chooses anew; 0: it does not
        Vec2 last;                     // where it saw the target last
        bool sees = false;             // the target
        Countdown seeTmr;              // until it looks again
        static constexpr double cantSeeTmrDef = 400;
        Countdown cantSeeTmr = cantSeeTmrDef;  // until it gives up
        bool shoots = false;
        bool waits = false;       // until it is its turn to shoot
        Countdown shootTmr = 50;  // until it fires, or stops
        static constexpr double aimingDef = 30;
        Countdown aiming;  // at a player, who sees it, until it fires
        static constexpr double rangingDef = 20;
        Countdown ranging = rangingDef;  // until its shots are on the target
        double beside = 90;              // to the one side of it, or to the other
        double disRnd = 0;               // it keeps its distance, more or less
        Countdown disRndTmr;
        bool runs = false;
        Countdown runTmr;
        double strafe = 0;  // backs off straight, or to one side
        Countdown strafeCool;
        std::optional<Vec2> post;  // of an officer: where it fights from
        Countdown postTmr;         // until it chooses another one
        Countdown swapTmr = 100 + random(200);
        std::array<bool, maxPlayers> hasFought{};  // which players: a guard warns only the others
        void remember(const GameObject& enemy) {
            if (enemy.player >= 0) hasFought[static_cast<std::size_t>(enemy.player)] = true;
        }
        SoundId call = any_call(), shout = any_shout();
        double pitch = 0.8 + random(0.7), huhPitch = 0.8 + random(0.6);
    } soldier;

    struct Search {          // for a target that got away
        Countdown left;      // for so long
        Vec2 middle, to;     // around here, and on the way to there
        bool start = false;  // it has been to the middle
        Countdown chill;     // stands and looks about
    } search;

    // ---- Quests
    Ref<Instance> myQuest;  // the marker over who offers one
    Countdown questChill;   // until it complains again
    Vec2 questGoal;         // where it lost something, or wants to go
    int questChoice = 0;    // which thing it lost, or which race it drives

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

// The quest that runs, and how good the players are at each kind.
#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "people/human_record.h"
#include "world/players.h"

struct Quests {
    QuestKind curQuest = QuestKind::none;
    bool inQuest = false;
    Ref<GameObject> questGiver;
    int questStarterPlayer = -1;
    double questGoalX = 0, questGoalY = 0, questStartX = 0, questStartY = 0;
    double questTimer = 0;
    double questBlack = 0;  // how dark the screen is round an offer
    Color questBlackCol = c_black;
    double questIconA = 1;  // opacity of the givers' icons

    double targetArr = 0, targetArrDir = 0;  // arrow to the goal
    double targetArrA = 0, targetArrAG = 0;  // its opacity; whoever wants it asks for it in every step

    static constexpr double qProgAm = 0.5;  // level that each success brings
    double qTaxi = 0, qEscort = 0, qLostItem = 0, qVehDelivery = 0, qRace = 0;

    double lostItemDis = 0;
    int lostItemInd = 0;
    bool lostItemGet = false;

    int escorts = 0;
    double escortEneSpawnTmr = 100;

    std::string_view vehBring = choose(std::string_view("Lux"), std::string_view("Eraser"),
                                       std::string_view("V-Engine"));  // the vehicle to deliver

    Ref<GameObject> taxiCar;
    std::string_view taxiType = "Calm";
    double taxiPatience = 0;
    int taxiCs = 0, taxiCustomers = 0;
    int taxiComplain = 0;  // steps for which a complaint of the customer still counts
    int inTaxi = 0;        // so many players drive one

    std::vector<std::vector<Vec2>> qRaceCheck;  // every race of this world, by its checkpoints
    std::vector<Vec2> raceCheck;                // those of the running one
    std::vector<Ref<GameObject>> racer;
    int raceStart = 0;  // 3 while they race
    int raceCurCheck = 0;
    int raceCountDown = 3;
    static constexpr double raceCountTmrDef = 60, raceCheckDis = 140;
    double raceCountTmr = raceCountTmrDef;
    std::array<bool, maxPlayers> raceFail{};

    void fade_overlays();        // icons and darkness round an offer
    void ease_arrow(double gs);  // to the goal that quests_step asked for

    bool racing() const { return raceStart == 3; }
};

Quests& quests();

void quests_step();
void quests_draw_gui();
void quest_fail();

// ---- People and their quests
class objHuman;
struct HumanKind;
void offer_quest(objHuman& person);  // makes one of some who come along a giver of quests
void place_taxi_customer(int i, int j, const HumanKind* kind);  // at the side of this road cell
void quests_prep(objHuman& giver);                              // what it needs for its quest
void quests_apply(objHuman& giver, objHuman& asked);            // offers it, or starts it when asked again
void quests_accept(objHuman& giver, GameObject& by);            // starts it at once
void quest_loses(objHuman& dead);
void taxi_customer_leaves(objHuman& customer);  // out of the world, maybe into a taxi

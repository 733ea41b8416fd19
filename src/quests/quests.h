// What people on the street ask players for. One quest runs at a time; who offers others has to wait.
//
//     quests/kinds.h       what makes up a kind; race, taxi, lost_item, escort and delivery.cpp are the kinds
//     quests/givers.cpp    who offers one
//     quests/places.cpp    where they wait, where it leads, and where cars stand ready
//     quests/talk.cpp      offers and answers
//     quests/tracking.cpp  each step of the running one, and where its arrow leads
//     quests/footpath.cpp  ways off the roads
//     quests/ending.cpp    success and failure
//     quests/marks.cpp     what shows players the way
//     quests/card.cpp      what the running one is, at the top of the screen
#pragma once

#include <array>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/enum_table.h"
#include "engine/view.h"
#include "people/human_record.h"
#include "world/countdown.h"
#include "world/grid.h"
#include "world/players.h"

class objHuman;
struct VehicleKind;

enum class TaxiType : unsigned char { calm, fast };  // how a customer likes to be driven

struct Race {
    std::vector<std::vector<Vec2>> routes;  // every race of this world, by its checkpoints
    std::vector<Vec2> check;                // those of the running one
    std::vector<Ref<GameObject>> racer;     // players first, as they lie
    struct Post {
        Ref<GameObject> car;
        Vec2 at;
        double angle = 0;
    };
    std::vector<Post> posts;  // where racers wait for the signal, and who was in their way
    enum class Stage : unsigned char { none, gathering, countDown, running } stage = Stage::none;
    int curCheck = 0;  // the players' next checkpoint
    int countDown = 3;
    static constexpr double countTmrDef = 60, checkDis = 140;
    Countdown countTmr = countTmrDef;
    Countdown ringTmr = 900;  // until it begins for who stands in the ring, whoever is missing
    double nearest = 1e9;     // players have come to their next checkpoint,
    Countdown astrayTmr = 0;  // and have so long to come nearer

    double reach(std::size_t ring) const;             // players take it from so far away
    bool is_off_course() const;                       // they have missed a ring, or a turning
    std::vector<Ref<Instance>> always_awake() const;  // racers, wherever they are
    bool closes(CellIndex road) const;                // to others, near the start until the race has begun
};

struct Quests {
    QuestKind curQuest = QuestKind::none;
    bool inQuest = false;
    Ref<GameObject> questGiver;
    Vec2 goal, start;       // while a taxi customer is on the way to the car, goal.x is below 0
    double questTimer = 0;  // minutes of the clock that are left

    struct Card {          // at the top of the screen
        double black = 0;  // how far it is out
        Color col = c_black;
        QuestKind kind = QuestKind::none;  // still there when the quest has ended
        std::string next;                  // what to do now
        double lasts = 0;                  // steps since the quest began
        int earned = 0;                    // by the last one, in cash
        Weapon gun{};                      // that it brings nearer, or within reach
        double solid = 1;                  // below 1 while a player stands under it
        Countdown stays;                   // after the end: what it brought, then who else has work
        Countdown greets = 0;              // until who has just arrived, or failed, reads who has work
        static constexpr double news = 280, work = 300;
        static constexpr Rect place{gui_width * 0.5 - 254, 6, gui_width * 0.5 + 254, 98};
    } card;
    double questIconA = 1;  // opacity of the givers' icons

    struct Arrow {  // to the goal
        double dir = 0;
        double alpha = 0, alphaG = 0;  // whoever wants it asks for it in every step
        Ref<GameObject> leader;        // whom it leads: one of the friends
        Vec2 began, comes;  // where it was, and how far it still is from him: it glides from one to the next
        std::vector<Vec2> way;       // over the roads, for who needs them; empty: straight on
        std::size_t joins = 0;       // its first place that still counts: who is off the road goes there
        CellIndex from, to;          // the road cells at its ends
        bool off_road = false;       // the way is this one:
        std::vector<Vec2> footpath;  // past what stands between a walker or a boat and the goal
        Ref<GameObject> walker;      // for whom that was planned,
        Vec2 walked_from, walks_to;  // and when
    } arrow;

    // ---- How good the players are at each kind: from 0 to 2. Whole levels make quests harder and dearer
    static constexpr double qProgAm = 0.5;  // that each success brings
    EnumTable<QuestKind, double> level;
    int tier(QuestKind kind) const { return static_cast<int>(level[kind]); }

    // ---- What players were offered last: they meet one kind after the other
    std::array<QuestKind, 3> met{};
    void meet(QuestKind kind);
    bool is_news(QuestKind kind) const;

    struct Lost {
        Ref<Instance> item;
        double dis = 0;  // how far away it is
        bool seen = false, get = false;
        int carrier = -1;  // the player who has taken it
    } lost;

    // ---- Escorts: whom the players bring, on foot or as the vehicle that each is in
    std::vector<Ref<GameObject>> escort;
    Vec2 escortGoal;  // `goal` leads back to who was left behind
    Countdown escortEneSpawnTmr = 100;

    Ref<GameObject> vehReady;  // the car that stands parked for who helps

    // ---- Deliveries
    const VehicleKind* vehBring = nullptr;
    Countdown vehReadyTmr;       // until a place for another one is looked for again
    Ref<GameObject> vehAim;      // players are led to it: one that waits, or a garage
    bool vehAimChanged = false;  // it was another one before
    bool vehDamaged = false;     // the last one that they had
    std::vector<Ref<GameObject>> garages;
    std::array<Ref<GameObject>, maxPlayers> vehWhole;  // that each of them drives, or has left

    struct Taxi {
        Ref<objHuman> customer;  // the last one who came to the roadside
        Ref<GameObject> car;
        TaxiType type = TaxiType::calm;
        double patience = 0;  // it ends at 100, and begins below 0
        int complain = 0;     // steps for which a complaint of the customer still counts
        Countdown screamTmr;  // until a calm customer screams again
    } taxi;

    Race race;

    std::vector<Ref<Instance>> always_awake() const;  // whom players come back to, wherever they are

    void fade_overlays();  // icons and card
    void choose_leader();
    void ease_arrow(double gs);  // to the opacity that quests_step asked for, and towards the goal

private:
    void plan_way(const GameObject* leader);
    bool plan_off_road(const GameObject& leader);
};

Quests& quests();

void quests_step();
void quests_draw();                 // over the world, under icons and words
Vec2 quest_arrow_at();              // in the world
bool quest_shows_goal();            // on maps, too: not what players must search for
std::span<const Vec2> quest_way();  // that players are to drive: over the roads, or the rest of a race
void quests_draw_gui();             // the card, and below it the time that is left
std::string tell_what_cash_buys();  // on the card of a reward, by what has arrived of it
double quests_foot();               // so far down the screen that reaches
void quest_fail(std::string_view why);
void quest_complete();  // pays, too

// The player with the customer, the lost thing or the vehicle that is to be delivered; null: nobody.
const GameObject* who_has_the_load();

struct WantedVehicle {
    const VehicleKind* kind = nullptr;  // null: none
    QuestKind quest = QuestKind::none;  // that takes it

    bool is(const GameObject& car) const;  // and whole, if it is to be delivered
};
WantedVehicle wanted_vehicle();              // by the quest that runs, or by who waits near by for a taxi
bool is_to_be_taken(const GameObject& car);  // it stands in a blue ring
bool have_wanted_vehicle();                  // players drive one, or have brought it: no other one is marked
objHuman* who_takes(const GameObject& car);  // the customer to whom it has been brought; null: nobody

// ---- People and their quests
struct HumanKind;
bool is_near_visitors(Vec2 at);      // who waits there would be killed
void offer_quest(objHuman& person);  // makes one of some who come along a giver of quests
// In sight of who gets out there: a new world has something to do, and more than one thing.
void place_first_givers(Vec2 arrival);
void place_taxi_customer(int i, int j, const HumanKind* kind);  // at the side of this road cell
void quests_prep(objHuman& giver);                              // what it needs for its quest
bool quest_awaits(const objHuman& giver);                       // players have what the giver waits for
const char* quest_deed(const objHuman& one,
                       const objHuman& player);                     // what speaking to it does; "" is nothing
const char* horn_deed(const objHuman& giver, GameObject& vehicle);  // likewise, of a horn
void quests_apply(objHuman& giver, objHuman& asked);  // offers it, or starts it when asked again
void quests_accept(objHuman& giver, GameObject& by);  // starts it at once
void quest_loses(objHuman& dead);
void quests_change_body(GameObject& old, GameObject& now);  // a person got in or out
objHuman* taxi_customer();                                  // who waits at the roadside; null: nobody
void taxi_customer_leaves(objHuman& customer);              // out of the world, maybe into a taxi

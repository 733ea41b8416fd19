// Whom the police is after, and how much.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "world/countdown.h"
#include "world/players.h"

struct WantedEntry {
    Ref<GameObject> offender;
    int player = -1;      // whose it is, whoever else sits in the same vehicle
    int level = 0;        // 0 to 5 stars
    Countdown timer;      // steps until the police forgets
    Countdown seen;       // it doesn't as long as it sees the offender, or has just seen him
    double amount = 0;    // what has come together; the level follows from it
    double x = 0, y = 0;  // where the offender was last seen

    static constexpr double wantedTmrDef = 1000;
    double full_timer() const { return wantedTmrDef + 200 * level; }
};

struct Wanted {
    std::vector<WantedEntry> wanted;
    // What has to come together for each star: for the first, anything at all.
    static constexpr std::array<double, 5> next_star{0.01, 3, 15, 35, 60};
    std::array<int, maxPlayers> notorAm{};  // notoriety, in stars, outlives the hunt and fades slowly
    std::array<Countdown, maxPlayers> notorTmr{};
    static constexpr double notorTmrDef = 300;
    bool policeProtection = true;  // there is a police at all
    Countdown popoSpawnCool;       // until it sends the first car after somebody
    Countdown syndiAlert;          // steps left of the syndicate's alarm
    // Until it warns each player again: of its ground, and of coming close with a drawn weapon. And until he
    // is told again who shoots at him.
    using Warnings = std::array<Countdown, maxPlayers>;
    static constexpr double warningLasts = 600;  // who comes back soon knows it
    Warnings syndiWarned{}, syndiThreatened{}, syndiShoots{};
    // So long after his last shot at a creature or soldier has killed it, his next ones are still on their
    // way.
    static constexpr double fires_on = 40;
    std::array<Countdown, maxPlayers> firesOn{};

    // Until for a while no player has fired or lost health.
    Countdown fight;
    double health = 0;  // of all players, each up to 1

    const WantedEntry* of_player(int slot) const;  // null: the police isn't after him
    bool hunts_players() const;
    // They fight, have stars, or stand where the syndicate shoots: what can wait to be read does.
    bool in_danger() const;
    int wantedsA() const;                     // all levels together: above 0 there is a hunt
    int highest() const;                      // level
    void forget_slowly(int slot, double gs);  // the notoriety of a player whom nobody hunts
};

Wanted& wanted();

void wanted_step();
// An offence: `amount` for somebody who is wanted already, `start` for a new entry, -1 for none.
void wanted_add(GameObject* offender, double amount, double start);
// An officer or a police vehicle has him in sight. Players only count as seen by who is in the picture.
void police_sees(const GameObject& watcher, const GameObject& offender);
// Houses, walls and what is as high hide him; vehicles, people and what breaks don't.
bool has_view_of(const GameObject& watcher, const GameObject& offender);
// By radio all of them know where he is as long as one of them sees him, and nobody else does.
std::optional<Vec2> seen_at(const GameObject& offender);
bool police_is_near(Vec2 place);                   // so near that it sees who goes in
bool police_waits_for(const GameObject& guest);    // before a house: it has seen him go in
bool is_out_of_sight(const GameObject& offender);  // hunted, and nobody sees him
// The place of its entry, -1 if there is none. Of a vehicle that of who is wanted most of those aboard.
int get_wanted(const GameObject* offender);
int wanted_level(const GameObject& offender);
void wanted_moves(int player, GameObject& body);  // he has another one now

// Who leaves the road on the syndicate's ground is its enemy. Players are warned first, and can still turn
// back. They raise its alarm.
void enter_syndicate_ground(GameObject& who);
bool is_forbidden(Vec2 at);  // such ground
void attack_base();          // who does knows where he is: nobody is told any more
void end_threats();          // words about what may be shot at, once it is
// The same for who stands before its guards with a drawn weapon.
void threaten_guard(GameObject& who);
void syndicate_tells(const GameObject& player, std::string words);
// Friends who are side by side read one warning for all.
bool reads_it_beside(const GameObject& who, const Wanted::Warnings& given);

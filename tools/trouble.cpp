// trouble [--from SEED] [--games N] [--jobs N] [--stars N] [ROW ...]: what comes of trouble in new worlds?
// Players shoot a passer-by, are hunted, or walk onto the syndicate's ground: who lives, who kills them, and
// where do officers stand?
#include <cstdio>
#include <map>
#include <set>
#include <string>

#include "economy/event_trigger.h"
#include "effects/world_view.h"
#include "fighter.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/profiles.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/players.h"

namespace {

// Set once in main, before the first table is played. The tables of hunts and sieges skip every
// other number of stars; the remaining tables do not look at it.
int only_stars = 0;  // 0: hunts and sieges with 1 to 5

struct Crime {
    const char *name, *words;
    // With 0, has_enough holds as soon as he is hunted and on foot, since 0 felled is already 0 or
    // more.
    int leaves_after;  // so many officers, or when he is hurt or out of rounds: then he takes the next car
};
// A mark, not a count: has_enough compares with it first, so that neither wounds nor empty
// magazines make such a player leave.
constexpr int never = 1000;
constexpr Crime crimes[] = {
    {"fights", "shoots a passer-by, and whoever comes", never},
    {"leaves", "the same, but drives away after two officers", 2},
    {"flees", "shoots a passer-by and drives away", 0},
};

struct Outcome {
    bool dead = false, forgotten = false;
    // The steps are counted by watch_crime, also while drive_away or another long call passes
    // them; stars is the highest level seen, not the last.
    int steps = 0, stars = 0, felled = 0;
    char killer[40] = "";
};
// The watcher takes no arguments, so this is how it finds the running game's result. It must point
// to a living Outcome before watch_steps is given watch_crime or watch_chase, and drive_away reads
// its steps too.
Outcome* now = nullptr;

// Runs on each watched step and writes the killer's name anew while the player's body exists. Once
// the body is gone it returns early, so the name from the last step before stays and tells who
// killed him. A body that is no objHuman means that he was at the wheel.
void watch_crime() {
    ++now->steps;
    const GameObject* body = get(players()[0].obj);
    if (!body) return;
    now->stars = std::max(now->stars, wanted_level(*body));
    const GameObject* by = get(body->shooter);
    std::snprintf(now->killer, sizeof now->killer, "%s%s",
                  by ? std::string(by->object_name()).c_str() : "a blast",
                  as<objHuman>(body) ? "" : ", at the wheel");
}

// Looks only at living people of the AI who are on foot and in the picture, and returns null if
// none fits. The first that fits is taken without measuring; after that the nearer one wins.
const objHuman* nearest_person(const auto& fits) {
    const objHuman* nearest = nullptr;
    const auto way = [](const objHuman& one) { return point_distance(one.position(), me()->position()); };
    for (const objHuman& one : instances<objHuman>())
        if (one.by_ai() && gt(one.hp, 0) && !one.seated() && fits(one) &&
            world_view().rect().contains(one.position()) && (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

bool is_hunted() { return me() && wanted_level(*me()) > 0; }
constexpr int longest_crime = 240 * second;

// Keeps control for many steps: up to 30 s to find a car, then roaming until he is forgotten, out
// of the car, out of time, or the car is down to a quarter of its health. The callers' loops then
// look again, and if he is still hunted he can take the next car.
void drive_away() {
    const auto drives = [](const objVehiclePar& car) { return any_car(car) && car.hp > car.maxHp * 0.25; };
    if (!take_car(30 * second, drives)) return;
    Driver wheel;
    wheel.fastest = 11;
    wheel.spares_police = false;
    while (at_wheel() && is_hunted() && now->steps < longest_crime && drives(*at_wheel())) {
        wheel.roam();
        pass();
    }
    get_out();
}

// For "leaves" it holds at two felled officers, below half his health, or with no rounds loaded or
// in reserve. At the wheel there is no body on foot, so the answer is no.
bool has_enough(const Crime& crime) {
    const objHuman* body = on_foot();
    if (!body || crime.leaves_after == never) return false;
    return now->felled >= crime.leaves_after || body->hp < body->maxHp / 2 || body->ammo + body->backup == 0;
}

// One game: he picks a fight, and the game ends when he dies, when the police has forgotten him,
// or after the longest time. Without a body on foot after the arrival, the empty result comes
// back.
Outcome play(const Crime& crime, Hand hand) {
    Outcome result;
    now = &result;
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    Fighter player(hand);
    on_foot()->wepEquip = true;
    on_foot()->equip();
    // Assigned in place, so that now still points to it when the watcher starts to count.
    result = {};
    watch_steps(watch_crime);
    bool begun = false;
    while (me() && result.steps < longest_crime && !result.forgotten) {
        const bool hunted = is_hunted();
        // Nobody hunts him before his first shot, so being unhunted counts as forgotten only after
        // he has been hunted at least once.
        begun |= hunted;
        result.forgotten = begun && !hunted;
        // Must be read before has_enough, which compares it through now.
        result.felled = static_cast<int>(profile_of(0).profStat[Stat::governmentsWasted]);
        if (hunted && has_enough(crime)) {
            // The fighter lets go first, because drive_away steers for many steps in which neither
            // fight nor dodge is called. Since it has passed those steps itself, the loop goes
            // straight on to ask again whether he is hunted.
            player.let_go();
            drive_away();
            continue;
        }
        // Until he is hunted, the target is the nearest person who is not police, which starts the
        // trouble. From then on it is an officer or whoever has the player as target. It may be
        // null.
        const GameObject* enemy = nearest_person([&](const objHuman& one) {
            return hunted ? one.police || get(one.target) == me() : !one.police;
        });
        player.fight(enemy);
        player.dodge(enemy);
        pass();
    }
    result.dead = !me();
    return result;
}

void tell(const std::map<std::string, int>& killers) {
    for (const auto& [killer, count] : killers) std::printf("    %d by %s\n", count, killer.c_str());
}

// Deaths are shown for each hand by itself, while time, stars, officers and killers are taken over
// all hands together. With two hands and 50 games each, those sums are divided by 100.
void tell(const Crime& crime, const ManyGames& all) {
    std::printf("%-46s", crime.words);
    Outcome sum;
    std::map<std::string, int> killers;
    for (const Hand hand : hands) {
        int dead = 0;
        for (const Outcome& one : all.play(Outcome{}, [&] { return play(crime, hand); })) {
            dead += one.dead;
            if (one.dead) ++killers[one.killer];
            sum.steps += one.steps, sum.stars += one.stars, sum.felled += one.felled;
        }
        std::printf("%s %3.0f %%   ", name_of(hand), 100.0 * dead / all.games);
    }
    const double games = static_cast<double>(std::size(hands)) * all.games;
    std::printf("%.0f s, %.1f stars, %.1f officers\n", sum.steps / games / second, sum.stars / games,
                sum.felled / games);
    tell(killers);
}

// ---- Hunts, with 1 to 5 stars

enum class Flight : unsigned char { none, idle, on_foot, out_of_sight, shops, steals, sits, by_car, in_lane };
struct Hunt {
    const char *name, *words;
    Flight flight;
};
// The order of Flight matters: play seats everyone from sits on in a car, and lets those from
// out_of_sight to steals wait for the first hit. A new kind has to go into the right stretch.
constexpr Hunt hunts[] = {{"hunted", "fights whoever comes", Flight::none},
                          {"idles", "does nothing", Flight::idle},
                          {"runs_off", "runs from yard to yard", Flight::on_foot},
                          {"hides", "hit, runs out of sight", Flight::out_of_sight},
                          {"shops", "hit, stays in a shop for 40 s", Flight::shops},
                          {"steals", "hit, looks for a car", Flight::steals},
                          {"sits", "sits in a car", Flight::sits},
                          {"drives_off", "drives off by road", Flight::by_car},
                          {"drives_on", "drives on in his lane, unhurt", Flight::in_lane}};

struct Chase {
    bool dead = false, forgotten = false;
    // Counts only steps in which he is hunted, unlike the steps in Outcome.
    int steps = 0, alone = 0;    // with no police in the picture
    int driven = 0, tailed = 0;  // at the wheel, and with the police close behind
    // In shares of a whole car: one that falls from 80 to 65 of 100 adds 0.15. Several cars add
    // up, so a game can exceed 1.
    double damage = 0;           // of what his cars could bear
    char killer[40] = "";
};
Chase* chase = nullptr;

// Positions only, of officers and of police cars with someone inside; a parked, empty police car
// is not counted.
std::vector<Vec2> police_in_picture() {
    std::vector<Vec2> all;
    for (const objGov& one : instances<objGov>()) all.push_back(one.position());
    for (const objPopoPar& car : instances<objPopoPar>())
        if (!car.human.empty()) all.push_back(car.position());
    std::erase_if(all, [](Vec2 at) { return !world_view().rect().contains(at); });
    return all;
}

// Goes through watch_crime first, so both now and chase have to be set before it is handed to
// watch_steps.
void watch_chase() {
    watch_crime();
    if (!is_hunted()) return;
    ++chase->steps;
    chase->alone += police_in_picture().empty();
    // These remember the car and its health from the step before, so that a loss can be measured
    // from one step to the next.
    static const objVehiclePar* last = nullptr;
    static double health = 0;
    const objVehiclePar* car = at_wheel();
    if (car) {
        ++chase->driven;
        const auto* police = instance_nearest<objPopoPar>(car->x, car->y);
        // Only the nearest police car is asked; it is at his tail if it has a crew and is less
        // than 250 px away.
        chase->tailed +=
            police && !police->human.empty() && point_distance(police->position(), car->position()) < 250;
        // Compared only within the same car, or changing from a sound one to a battered one would
        // count as damage. The lower bound of 0 keeps a repair from taking damage away again.
        if (car == last) chase->damage += std::max(0.0, health - car->hp) / car->maxHp;
        health = car->hp;
    }
    last = car;
}

// Behind houses and walls, and on from there when the police comes.
class Hider {
public:
    // Steers for one step and leaves it to the caller to pass it. A new goal is chosen when he has
    // arrived but is seen or has police within 350 px, or when 4 s were not enough to get there.
    // Patience starts at 0, so the first call chooses at once.
    void go_on() {
        const Vec2 here = me()->position();
        const bool found = there && (watchers(here) > 0 || nearest(here) < 350);
        if (--patience <= 0 || found) goal = best_place(), there = false, patience = 4 * second;
        if (!there) there = legs.go(goal, 30);
        // Filled up again while he stays, so that only being found drives him on, not the time.
        if (there) patience = 4 * second;
    }

private:
    Walker legs;
    Vec2 goal;
    bool there = false;
    int patience = 0;

    // Capped at 1000, which is also the answer when no police is in the picture.
    static double nearest(Vec2 at) {
        double best = 1000;
        for (const Vec2 one : police_in_picture()) best = std::min(best, point_distance(one, at));
        return best;
    }
    // Counts the police with a free line to the place. Only fixed things that collide and cannot
    // be broken block the view; a breakable fence would not hide him.
    static int watchers(Vec2 at) {
        int count = 0;
        for (const Vec2 from : police_in_picture())
            count += !me()->collision_line_blocker<objAllPar>(
                from.x, from.y, at.x, at.y, {}, [](const objAllPar& one) {
                    return one.typePar == TypePar::fixed && one.typeCollision &&
                           one.typeObj != TypeObj::breakable;
                });
        return count;
    }
    // Tries 60 random places 200 to 800 px away and stays where he is if none will do. Water,
    // forbidden ground and places with an obstacle within 30 px are dropped.
    static Vec2 best_place() {
        const Vec2 here = me()->position();
        Vec2 best = here;
        double least = 1e9;
        for (int tries = 0; tries < 60; ++tries) {
            const Vec2 at = here + polar(random_range(200, 800), random(360));
            if (world_grid().look_at(at.x, at.y).water || is_forbidden(at) ||
                collision_circle<objObstaclePar>(at.x, at.y, 30))
                continue;
            // Lower is better. An unseen place 400 px away with the police 600 px from it gets 400
            // - 600 = -200; one only 200 px away that one officer sees gets 500 + 200 - 600 = 100
            // and loses.
            const double worse = 500 * watchers(at) + point_distance(here, at) - nearest(at);
            if (worse < least) best = at, least = worse;
        }
        return best;
    }
};

// Called before the stars are set, so the hunt begins at the door of a random weapon store.
// Without such a door he stays where he is.
void go_to_a_shop() {
    std::vector<Vec2> doors;
    for (const objEventTrigger& door : instances_all<objEventTrigger>())
        if (door.trigger == Opens::weaponStore) doors.push_back(door.position());
    if (doors.empty()) return;
    stand_at(choose_from(doors));
    pass(10 * second);
}

// Up to five tries to get in, a second apart. If he is not inside after that, the caller's loop
// simply has him hide like Flight::out_of_sight.
void shop() {
    for (int tries = 0; tries < 5 && on_foot() && !on_foot()->indoors(); ++tries) tap('E'), pass(second);
    if (!on_foot() || !on_foot()->indoors()) return;
    for (int steps = 0; steps < 40 * second && is_hunted(); ++steps) pass();
    tap('Q');
}

void sit_in_a_car() {
    // To the cell and back again, which puts the car on the cell's own position rather than
    // wherever he happens to stand in it.
    const Vec2 road{cell_pos(pos_cell(me()->x)), cell_pos(pos_cell(me()->y))};
    take_seat(*on_foot(), put_vehicle(car_vus, road, choose(0, 90, 180, 270)));
    pass();
}

// For a step, or as long as he drives.
void flee(Flight flight, Fighter& player, Hider& hider) {
    const auto by = [](const objHuman& one) { return one.police || get(one.target) == me(); };
    switch (flight) {
        case Flight::none:
            player.fight(nearest_person(by));
            [[fallthrough]];
        case Flight::on_foot:
            player.dodge(nearest_person(by));
            break;
        case Flight::idle:
        case Flight::sits:
            break;
        case Flight::out_of_sight:
        case Flight::shops:
            hider.go_on();
            break;
        case Flight::steals:
        case Flight::by_car:
            return drive_away();
        case Flight::in_lane:
            // Health is filled up each step, so that this row shows the pursuit and not how long a
            // car lasts. Should he end up on foot, he looks for another car.
            if (at_wheel()) drive_by_keys(*at_wheel()), at_wheel()->hp = at_wheel()->maxHp;
            if (on_foot()) drive_away();
    }
    pass();
}

// The order counts: seat or shop first, then the stars, then the watcher, so that the way there is
// not measured as part of the hunt. A game that ends neither dead nor forgotten ran out of time.
Chase play(const Hunt& hunt, int stars) {
    Chase result;
    Outcome outcome;
    now = &outcome;
    chase = &result;
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    Fighter player(Hand::mouse);
    on_foot()->wepEquip = hunt.flight == Flight::none;
    on_foot()->equip();
    if (hunt.flight >= Flight::sits) sit_in_a_car();
    if (hunt.flight == Flight::shops) go_to_a_shop();
    set_stars(*me(), stars);
    watch_steps(watch_chase);
    Hider hider;
    // These wait for the first hit before they react, but at most 30 s.
    if (hunt.flight >= Flight::out_of_sight && hunt.flight <= Flight::steals)
        while (is_hunted() && on_foot() && result.steps < 30 * second && eq(me()->hp, me()->maxHp)) pass();
    if (hunt.flight == Flight::shops) shop();
    while (is_hunted() && result.steps < longest_crime) flee(hunt.flight, player, hider);
    result.dead = !me();
    result.forgotten = me() && !is_hunted();
    // The watcher wrote the name into outcome, which ends with this call, so it is copied into the
    // result.
    std::copy_n(outcome.killer, sizeof result.killer, result.killer);
    return result;
}

// The share alone is of the hunted steps, the share of the tail is of those at the wheel, and the
// loss of cars is per game, so it can go beyond 100 %.
void tell(const Hunt& hunt, const ManyGames& all) {
    for (int stars = 1; stars <= 5; ++stars) {
        if (only_stars > 0 && stars != only_stars) continue;
        int dead = 0, forgotten = 0, steps = 0, alone = 0, driven = 0, tailed = 0;
        double damage = 0;
        std::map<std::string, int> killers;
        for (const Chase& one : all.play(Chase{}, [&] { return play(hunt, stars); })) {
            dead += one.dead, forgotten += one.forgotten, steps += one.steps, alone += one.alone;
            driven += one.driven, tailed += one.tailed, damage += one.damage;
            if (one.dead) ++killers[one.killer];
        }
        std::printf("%-30s%d stars: %3.0f %% get away, %3.0f %% die, after %3.0f s, %2.0f %% of them alone",
                    hunt.words, stars, 100.0 * forgotten / all.games, 100.0 * dead / all.games,
                    1.0 * steps / all.games / second, 100.0 * alone / std::max(1, steps));
        if (driven > 0)
            std::printf("; police at his tail %2.0f %%, cars lose %2.0f %%", 100.0 * tailed / driven,
                        100 * damage / all.games);
        std::printf("\n");
        tell(killers);
    }
}

// ---- Where officers stand who fight a player whom nothing hurts

struct Siege {
    const char *name, *words;
    bool drives;       // for 12 s before
    bool accompanied;  // by a friend whom nobody hunts
};
constexpr Siege sieges[] = {{"siege", "round who stays", false, false},
                            {"beside", "round one beside a friend", false, true},
                            {"stopped", "round a car that has stopped", true, false}};

struct Posts {
    // Sums over all looks, so one officer counts again at each. With 4 at the first look and 6 at
    // the second, officers is 10, looks 2 and most 6, which makes 5.0 on average.
    int officers = 0, looks = 0, most = 0;
    int close = 0, heaps = 0;  // who has another one, or two, within 70 px
    int cars = 0, knots = 0;   // police cars, and those that have another one within 110 px
    int idle = 0;              // who has him in sight, but has neither moved nor fired for 6 s
    int falls = 0;             // officers who are hit or run over, though the player harms nobody
};

// Since when officers who could fire at him have neither moved on nor fired.
class Idlers {
public:
    // The clock starts again whenever he acts, lies down or has no view of the player. Movement is
    // measured from where it last started, so stepping to and fro within 60 px does not count as
    // moving. The caller sets now before it asks.
    bool is_idle(const objGov& officer) {
        Since& last = known[officer.core.birth];
        const bool acts = officer.wepCool.running() || officer.lies || !has_view_of(officer, *me()) ||
                          point_distance(officer.position(), last.at) > 60;
        if (acts) last = {officer.position(), now};
        return now - last.step >= 6 * second;
    }
    int now = 0;

private:
    struct Since {
        Vec2 at;
        int step = 0;
    };
    std::map<Birth, Since> known;
};

Posts play(const Siege& siege, int stars) {
    Posts result;
    if (siege.accompanied) choose_players({keyboard_and_mouse, 0});
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    objHuman* mate = siege.accompanied ? as<objHuman>(get(players()[1].obj)) : nullptr;
    // Looked up anew at each step, because the friend may be gone by then.
    const Ref<objHuman> beside = mate ? Ref<objHuman>(*mate) : Ref<objHuman>();
    if (siege.drives) sit_in_a_car();
    Driver wheel;
    Idlers idlers;
    std::set<Birth> lying;
    const int begin = siege.drives ? 12 * second : 0;
    for (int steps = 0; steps < begin + 30 * second && me(); ++steps) {
        // Health and stars are renewed each step, so that the siege neither ends nor changes its
        // strength while the officers take their places.
        me()->hp = me()->maxHp;
        set_stars(*me(), stars);
        if (objHuman* one = get(beside)) {
            one->hp = one->maxHp;
            if (steps == 0) one->x = me()->x + 50, one->y = me()->y;
        }
        if (siege.drives) steps < begin ? wheel.roam() : wheel.brake();
        pass();
        // Looked at in every step, not just at the looks below, as a fall may be over in between.
        // The set lets each officer count once per game, however long or often he lies.
        for (const objGov& one : instances<objGov>())
            result.falls += one.lies && lying.insert(one.core.birth).second;
        // The first 3 s are left out; after that there is a look every 30 steps.
        if (steps < begin + 3 * second || steps % 30 != 0) continue;
        std::vector<Vec2> there;
        idlers.now = steps;
        for (const objGov& one : instances<objGov>()) {
            if (one.seated() || !world_view().rect().contains(one.position())) continue;
            there.push_back(one.position());
            result.idle += idlers.is_idle(one);
        }
        ++result.looks;
        result.officers += static_cast<int>(there.size());
        result.most = std::max(result.most, static_cast<int>(there.size()));
        for (const Vec2 one : there) {
            // The count includes the officer himself at distance 0, hence the 1 taken off. Three
            // who stand together have two others each, so they add 3 to close and 3 to heaps.
            const auto others =
                std::ranges::count_if(there, [one](Vec2 at) { return point_distance(one, at) < 70; }) - 1;
            result.close += others > 0;
            result.heaps += others > 1;
        }
        for (const objPopoPar& car : instances<objPopoPar>()) {
            if (!world_view().rect().contains(car.position())) continue;
            ++result.cars;
            // The other car may be outside the picture. The break makes a car count once, no
            // matter how many stand around it.
            for (const objPopoPar& other : instances<objPopoPar>())
                if (&other != &car && point_distance(other.position(), car.position()) < 110) {
                    ++result.knots;
                    break;
                }
        }
    }
    return result;
}

void tell(const Siege& siege, const ManyGames& all) {
    for (int stars = 1; stars <= 5; ++stars) {
        if (only_stars > 0 && stars != only_stars) continue;
        Posts sum;
        for (const Posts& one : all.play(Posts{}, [&] { return play(siege, stars); })) {
            sum.officers += one.officers, sum.looks += one.looks, sum.close += one.close;
            sum.heaps += one.heaps, sum.most = std::max(sum.most, one.most);
            sum.cars += one.cars, sum.knots += one.knots;
            sum.idle += one.idle, sum.falls += one.falls;
        }
        // Of all officers seen at all looks, not of single men; the lower bound of 1 avoids a
        // division by zero when none came.
        const double share = 100.0 / std::max(1, sum.officers);
        std::printf(
            "%-30s%d stars: %4.1f, at most %2d; %2.0f %% have another one close by, %2.0f %% two, %2.0f %% "
            "do nothing; %.1f cars, %2.0f %% knotted; %.1f fall\n",
            siege.words, stars, 1.0 * sum.officers / std::max(1, sum.looks), sum.most, sum.close * share,
            sum.heaps * share, sum.idle * share, 1.0 * sum.cars / std::max(1, sum.looks),
            100.0 * sum.knots / std::max(1, sum.cars), 1.0 * sum.falls / all.games);
    }
}

// ---- On the syndicate's ground

struct Visit {
    const char *name, *words;
    bool turns_back;  // at the first hit
};
constexpr Visit visits[] = {{"trespasses", "walks from the road onto red ground and stays", false},
                            {"returns", "the same, but runs away at the first hit", true}};

struct Trespass {
    int before = 0, dying = 0;  // steps until the first hit, and from then on
    bool hit = false, dead = false;
};

// A red place and the road beside it.
std::pair<Vec2, Vec2> red_ground() {
    std::vector<std::pair<Vec2, Vec2>> all;
    for (const CellIndex road : world_grid().road)
        for (const CellIndex side : {CellIndex{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const Vec2 at{cell_pos(road.i), cell_pos(road.j)},
                red{cell_pos(road.i + side.i), cell_pos(road.j + side.j)};
            if (is_forbidden(red) && !world_grid().look_at(red.x, red.y).water) all.emplace_back(red, at);
        }
    return all.empty() ? std::pair<Vec2, Vec2>() : choose_from(all);
}

// The nearest road that no gun of the syndicate reaches.
Vec2 safe_road(Vec2 from) {
    Vec2 best{1e9, 1e9};
    for (const CellIndex road : world_grid().road) {
        const Vec2 at{cell_pos(road.i), cell_pos(road.j)};
        bool red = false;
        for (int i = -2; i <= 2; ++i)
            for (int j = -2; j <= 2; ++j) red |= world_grid().look(road.i + i, road.j + j).syndi;
        if (!red && point_distance(from, at) < point_distance(from, best)) best = at;
    }
    return best;
}

Trespass play(const Visit& visit) {
    Trespass result;
    arrive_by_car();
    const auto [red, road] = red_ground();
    if (!on_foot() || road.x == 0) return result;
    stand_at(road);
    pass(second);
    const Vec2 away = safe_road(road);
    Walker legs;
    for (int steps = 0; steps < 40 * second && me(); ++steps) {
        const bool leaves = visit.turns_back && result.hit;
        legs.go(leaves ? away : red, 100);
        pass();
        const objHuman* body = on_foot();
        // Dying counts as a hit too, so a player killed at one blow is not missing from those hit.
        // It is settled before the counting below, so the step of the hit already belongs to
        // dying.
        result.hit |= !me() || (body && body->hp < body->maxHp);
        // Before the hit only steps on forbidden ground count, not the way there; afterwards all
        // of them do, wherever he runs.
        if (is_forbidden(me() ? me()->position() : red) || result.hit)
            ++(result.hit ? result.dying : result.before);
    }
    result.dead = !me();
    return result;
}

// The time until the hit is averaged over those who were hit, the time until death over those who
// died.
void tell(const Visit& visit, const ManyGames& all) {
    int hit = 0, dead = 0, before = 0, dying = 0;
    for (const Trespass& one : all.play(Trespass{}, [&] { return play(visit); })) {
        if (one.hit) ++hit, before += one.before;
        if (one.dead) ++dead, dying += one.dying;
    }
    std::printf("%-46s%3.0f %% hit after %.1f s, %3.0f %% dead %.1f s later\n", visit.words,
                100.0 * hit / all.games, 1.0 * before / std::max(1, hit) / second, 100.0 * dead / all.games,
                1.0 * dying / std::max(1, dead) / second);
}

// ---- Off it again, after a fight

struct Retreat {
    const char *name, *words;
    int stars;
};
constexpr Retreat retreats[] = {{"retreats", "shoots at its soldiers, then walks off", 0},
                                {"retreats_hunted", "the same, with the police behind him", 2}};

struct LettingGo {
    bool left = false, free = false;
    int steps = 0;  // from its ground and his last shot on, until it has let go
    int hits = 0;   // by the syndicate, meanwhile
};

// Ground that belongs to nobody, without a road, so far from the red.
Vec2 safe_field(Vec2 from) {
    constexpr int apart = 6;
    Vec2 best{1e9, 1e9};
    for (int i = 0; i < world_grid().gridSz; ++i)
        for (int j = 0; j < world_grid().gridSz; ++j) {
            const Vec2 at{cell_pos(i), cell_pos(j)};
            if (point_distance(from, at) >= point_distance(from, best)) continue;
            const Cell cell = world_grid().look(i, j);
            bool red = cell.water || cell.block || cell.roadSpr >= 0 || objectives().is_near_nest(at);
            for (int k = -apart; k <= apart; ++k)
                for (int l = -apart; l <= apart; ++l) red |= world_grid().look(i + k, j + l).syndi;
            if (!red) best = at;
        }
    return best;
}

// He shoots for 10 s, then walks to the field. Time is counted only from when he has left the
// ground, for at most 90 s, and the whole game is bounded at 180 s in case he does not get off it.
LettingGo play(const Retreat& retreat) {
    constexpr int longest = 90 * second;
    LettingGo result;
    arrive_by_car();
    const auto [red, road] = red_ground();
    if (!on_foot() || road.x == 0) return result;
    stand_at(road);
    pass(second);
    const Vec2 field = safe_field(road);
    Fighter player(Hand::mouse);
    Walker legs;
    for (int steps = 0; steps < 2 * longest && result.steps < longest && on_foot() && !result.free; ++steps) {
        // Filled up before each step, so that he survives and any loss found after pass belongs to
        // that very step. Hits thus counts steps with a loss, not bullets.
        on_foot()->hp = on_foot()->maxHp;
        if (retreat.stars > 0) set_stars(*me(), retreat.stars);
        if (steps < 10 * second) {
            if (steps == 0) on_foot()->ammo = 100, on_foot()->wepEquip = true, on_foot()->equip();
            player.fight(nearest_person([](const objHuman& one) { return one.syndi; }));
            pass();
            continue;
        }
        if (steps == 10 * second) player.let_go();
        legs.go(field, 60);
        pass();
        const objHuman* body = on_foot();
        // Stays true once set: if his way crosses the ground again, the time goes on counting.
        result.left |= body && !world_grid().look_at(body->x, body->y).syndi;
        if (!result.left || !body) continue;
        ++result.steps;
        const GameObject* by = get(body->shooter);
        result.hits += body->hp < body->maxHp && by && by->syndi;
        result.free = !body->syndiEnemy.running();
    }
    return result;
}

// Only players who got off the ground are counted. Those who were not let go stay in the times
// with the steps they had, so they push the later figures up. With ten times sorted, the half is
// times[5] and nine of ten is times[9].
void tell(const Retreat& retreat, const ManyGames& all) {
    int left = 0, free = 0, hits = 0;
    std::vector<int> times;
    const std::vector<LettingGo> found = all.play(LettingGo{}, [&] { return play(retreat); });
    for (const LettingGo& one : found)
        if (one.left) ++left, free += one.free, hits += one.hits, times.push_back(one.steps);
    std::ranges::sort(times);
    // Without anyone who left, there is neither a time to pick nor a number to divide by.
    if (times.empty()) return;
    std::printf(
        "%-46s%3.0f %% are let go, half of them after %.1f s, nine of ten after %.1f s, hit %.1f times\n",
        retreat.words, 100.0 * free / left, 1.0 * times[times.size() / 2] / second,
        1.0 * times[times.size() * 9 / 10] / second, 1.0 * hits / left);
    all.tell_ends(found, [](const LettingGo& one) { return one.left && !one.free ? "never" : ""; });
}
}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "trouble");
    only_stars = number_after("--stars", 0, {argv + 1, argv + argc});
    // Without any row's name in the arguments all tables are shown; as soon as one is named, only
    // the tables that contain named rows.
    const bool everything = !all.names(crimes) && !all.names(hunts) && !all.names(sieges) &&
                            !all.names(visits) && !all.names(retreats);
    // The type of the rows decides which tell is called, and that one plays the games, so a table
    // that is skipped costs no time.
    const auto table = [&](const char* head, const auto& rows) {
        if (!everything && !all.names(rows)) return;
        std::printf("%s\n", head);
        for (const auto& row : all.chosen(rows)) tell(row, all);
    };
    table("Players who die; how long it takes, how far it comes", crimes);
    table("Players who are hunted", hunts);
    table("Officers on foot in the picture", sieges);
    table("The syndicate's ground", visits);
    table("Off it again", retreats);
}

// fights [--from SEED] [--games N] [--jobs N] [FIGHT ...]: who wins against officers in the yard, by mouse,
// also with clumsy hands, by gamepad, and by gamepad with the aim locked? And how many of the officers' shots
// come from outside the picture? Then the same players shoot somebody in the streets of new worlds: who
// lives, and who kills them?
#include <cmath>
#include <cstdio>
#include <cstring>
#include <map>
#include <string>

#include "combat/bullets.h"
#include "combat/firing.h"
#include "effects/world_view.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/profiles.h"
#include "vehicles/kinds.h"
#include "world/biome.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

struct Fight {
    const char *name, *words;
    int officers;
    double distance;      // 0: anywhere in the picture
    bool drawn;           // the weapon, or he only clicks
    bool runs;            // to and fro
    bool parked = false;  // a car, behind his back
    int stars = 1;        // with three, enforcers come
};
constexpr Fight fights[] = {
    {"clicks1", "only clicks and runs, 1 officer", 1, 0, false, true},
    {"clicks2", "only clicks and runs, 2 officers", 2, 0, false, true},
    {"clicks4", "only clicks and runs, 4 officers", 4, 0, false, true},
    {"near", "stands, 1 officer at 200 px", 1, 200, true, false},
    {"far", "stands, 1 officer at 350 px", 1, 350, true, false},
    {"edge", "stands, 1 officer at 480 px", 1, 480, true, false},
    {"two", "runs, weapon drawn, 2 officers", 2, 0, true, true},
    {"car", "stands, 1 officer at 350 px, a car behind", 1, 350, true, false, true},
    {"enforcers", "runs, weapon drawn, 2 enforcers", 2, 0, true, true, false, 3},
};

enum class Hand : unsigned char { mouse, clumsy, stick, lock };
constexpr Hand hands[] = {Hand::mouse, Hand::clumsy, Hand::stick, Hand::lock};
constexpr const char* name_of(Hand hand) {
    constexpr const char* names[] = {"mouse", "clumsy", "stick", "locked"};
    return names[static_cast<int>(hand)];
}

struct Result {
    bool won = false;
    double health = 0;
    int shots = 0, unseen = 0;     // of the officers, and from outside the picture
    int fighting = 0, moving = 0;  // steps of theirs
};

// ---- The player's hands. They react late, and never aim quite well. A clumsy one has a mouse, too.

class Player {
public:
    explicit Player(Hand device) : hand(device) {
        if (has_mouse()) return;
        input_gamepad_connect();
        players()[0].device = Device::gamepad;
        players()[0].pad = 0;
    }

    void fight(const GameObject* enemy) {
        const int reaction = hand == Hand::clumsy ? 24 : 15;
        watched = enemy && get(foe) == enemy ? watched + 1 : 0;
        foe = Ref<const GameObject>();
        if (enemy) foe = *enemy;
        const bool shoots = watched >= reaction;
        if (shoots) point_at(enemy->position());
        const bool down = shoots && watched % 8 < 4;
        if (has_mouse()) return input_mouse_button(mb_left, down);
        input_gamepad_button(0, gp::shoulderr, down);
        if (hand == Hand::lock) input_gamepad_button(0, gp::shoulderl, shoots);
    }

    void run_about(Vec2 home) {
        if (--straight <= 0) {
            straight = 40 + irandom(60);
            const Vec2 here = me()->position();
            const bool far = point_distance(here, home) > 200;
            way = far ? std::round(point_direction(here, home) / 90) * 90 : choose(0, 90, 180, 270);
        }
        run(way);
    }

    // Past who shoots at him, and elsewhere where something stands in the way, or the syndicate's ground
    // begins.
    void dodge(const GameObject* enemy) {
        const Vec2 here = me()->position();
        bool stuck = false;
        if (++walked > 15) stuck = point_distance(here, was) < 25, was = here, walked = 0;
        if (--straight <= 0 || stuck) {
            straight = 30 + irandom(60);
            const double past =
                enemy && !stuck ? point_direction(here, enemy->position()) + choose(90, -90) : random(360);
            way = std::round(past / 45) * 45;
        }
        for (int turns = 0; turns < 8 && is_red(here + polar(150, way)); ++turns) way += 45;
        run(way);
    }

    void let_go() {
        for (const int key : {int{'W'}, int{'A'}, int{'S'}, int{'D'}, int{vk::shift}}) hold(key, false);
        input_mouse_button(mb_left, false);
        if (has_mouse()) return;
        for (const int axis : {gp::axislh, gp::axislv, gp::axisrh, gp::axisrv})
            input_gamepad_axis(0, axis, 0);
        for (const int button : {gp::shoulderr, gp::shoulderl, gp::stickl})
            input_gamepad_button(0, button, false);
    }

private:
    static bool is_red(Vec2 at) {
        const Cell cell = world_grid().look_at(at.x, at.y);
        return cell.syndi && cell.roadSpr < 0;
    }
    bool has_mouse() const { return hand == Hand::mouse || hand == Hand::clumsy; }

    void run(double where) {
        const Vec2 push = lxy(wrap_angle(where));
        if (has_mouse()) {
            hold('D', push.x > 0.5), hold('A', push.x < -0.5), hold('S', push.y > 0.5),
                hold('W', push.y < -0.5);
            return hold(vk::shift);
        }
        input_gamepad_axis(0, gp::axislh, push.x);
        input_gamepad_axis(0, gp::axislv, push.y);
        clicks = !clicks && on_foot() && !on_foot()->run;
        input_gamepad_button(0, gp::stickl, clicks);
    }

    Hand hand;
    Ref<const GameObject> foe;
    int watched = 0, steady = 0, straight = 0, walked = 0;
    Vec2 was;         // some steps ago
    Vec2 slip;        // of the mouse, in pixels
    double turn = 0;  // of the thumb, in degrees
    double way = 0;
    bool clicks = false;

    void point_at(Vec2 at) {
        if (--steady <= 0) {
            steady = 15 + irandom(20);
            slip = polar(random(hand == Hand::clumsy ? 80 : 12), random(360));
            turn = random_range(-4, 4);
        }
        if (has_mouse()) {
            const Vec2 place = at + slip - Vec2{camera_get_view_x(), camera_get_view_y()};
            return input_mouse_move(place.x / camera_get_view_width() * gui_width,
                                    place.y / camera_get_view_height() * gui_height);
        }
        const Vec2 push = lxy(wrap_angle(point_direction(me()->position(), at) + turn));
        input_gamepad_axis(0, gp::axisrh, push.x);
        input_gamepad_axis(0, gp::axisrv, push.y);
    }
};

// ---- The officers

Vec2 free_place(double distance) {
    for (int tries = 0;; ++tries) {
        const double way = distance > 0 ? distance : random_range(300, 550);
        const Vec2 at = me()->position() + polar(way, random(360));
        const bool taken =
            world_grid().look_at(at.x, at.y).water || collision_circle<objAllPar>(at.x, at.y, 24);
        if (!taken || tries > 300) return at;
    }
}

void send_officer(Vec2 at, const HumanKind& kind) {
    auto& officer = instance_create<objGov>(at.x, at.y);
    human_extract(officer, new_human(kind));
    officer.aiState = AiState::soldier;
    officer.chassiDir = officer.headDir = officer.aimDir = point_direction(at, me()->position());
    officer.destOutsideView = false;
}

const GameObject* nearest_officer(bool in_picture) {
    const objGov* nearest = nullptr;
    const auto way = [](const objGov& one) { return point_distance(one.position(), me()->position()); };
    for (const objGov& one : instances<objGov>())
        if (gt(one.hp, 0) && (!in_picture || world_view().rect().contains(one.position())) &&
            (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

// What they did since the last call.
void watch_officers(Result& result) {
    for (const objGov& one : instances<objGov>())
        if (one.soldier.sees && gt(one.hp, 0)) {
            ++result.fighting;
            result.moving += gt(point_distance(0, 0, one.hs, one.vs), 0.5);
        }
    static Birth last = 0;
    const Birth from = std::exchange(last, next_birth());
    for (const objBulletPar& shot : instances<objBulletPar>()) {
        const GameObject* by = get(shot.shooter);
        if (shot.core.birth < from || !by || !by->police) continue;
        ++result.shots;
        result.unseen += !world_view().rect().contains(by->position());
    }
}

// ---- A fight

Result play(const Fight& fight, Hand hand) {
    Result result;
    input_reset();
    session().emptyStreets = true;
    start_game("yard");
    for (int steps = 0; steps < 60 * second && !on_foot(); ++steps) game_step();
    if (!on_foot()) return result;
    Player player(hand);
    on_foot()->wepEquip = fight.drawn;
    on_foot()->equip();
    pass(5);
    set_stars(*me(), fight.stars);
    const Vec2 home = me()->position();
    for (int i = 0; i < fight.officers; ++i)
        send_officer(free_place(fight.distance), fight.stars < 3 ? human_popo : human_enfo);
    if (fight.parked) {
        const double behind = point_direction(nearest_officer(false)->position(), home);
        put_vehicle(car_taxi, home + polar(80, behind), 0);
    }
    watch_officers(result);
    for (int steps = 0; steps < 60 * second && me() && nearest_officer(false); ++steps) {
        player.fight(nearest_officer(true));
        if (fight.runs) player.run_about(home);
        pass();
        watch_officers(result);
    }
    result.won = me() && !nearest_officer(false);
    if (me()) result.health = me()->hp;
    return result;
}

void tell(const Fight& fight, const ManyGames& all) {
    std::printf("%-44s", fight.words);
    Result sum;
    for (const Hand hand : hands) {
        int won = 0;
        double health = 0;
        for (const Result& one : all.play(Result{}, [&] { return play(fight, hand); }))
            won += one.won, health += one.health, sum.shots += one.shots, sum.unseen += one.unseen,
                sum.fighting += one.fighting, sum.moving += one.moving;
        std::printf("%s %3.0f %% / %4.1f   ", name_of(hand), 100.0 * won / all.games, health / all.games);
    }
    std::printf("%d of %d, %.0f %%\n", sum.unseen, sum.shots, 100.0 * sum.moving / std::max(1, sum.fighting));
}

// ---- In the streets of new worlds

struct Crime {
    const char *name, *words;
    int leaves_after;  // so many officers, or when he is hurt or out of rounds: then he takes the next car
};
constexpr int never = 1000;
constexpr Crime crimes[] = {
    {"stays", "shoots a passer-by, and whoever comes", never},
    {"leaves", "the same, but drives away after two officers", 2},
    {"flees", "shoots a passer-by and drives away", 0},
};

struct Outcome {
    bool dead = false, forgotten = false;
    int steps = 0, stars = 0, felled = 0;
    char killer[40] = "";
};
Outcome* now = nullptr;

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

const objHuman* nearest_person(const auto& fits) {
    const objHuman* nearest = nullptr;
    const auto way = [](const objHuman& one) { return point_distance(one.position(), me()->position()); };
    for (const objHuman& one : instances<objHuman>())
        if (one.by_ai() && gt(one.hp, 0) && !one.seated() && fits(one) &&
            world_view().rect().contains(one.position()) && (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

void go_to_town() {
    std::vector<Vec2> streets;
    for (const CellIndex cell : world_grid().road)
        if (const Biome* place = world_grid().at(cell.i, cell.j).biome;
            place && (place->name == "bio_city" || place->name == "bio_suburb"))
            streets.push_back(Vec2{cell_pos(cell.i), cell_pos(cell.j)} + Vec2{110, 110});
    for (int tries = 0; tries < 50 && !streets.empty() && me(); ++tries) {
        const Vec2 at = choose_from(streets);
        stand_at(at);
        pass();
        if (!collision_circle<objObstaclePar>(at.x, at.y, 40)) break;
    }
    pass(10 * second);
}

bool is_hunted() { return me() && wanted_level(*me()) > 0; }
constexpr int longest_crime = 240 * second;

void drive_away() {
    const auto drives = [](const objVehiclePar& car) { return any_car(car) && car.hp > car.maxHp * 0.25; };
    if (!take_car(30 * second, drives)) return;
    Driver wheel;
    wheel.fastest = 11;
    while (at_wheel() && is_hunted() && now->steps < longest_crime && drives(*at_wheel())) {
        const CellIndex to = choose_from(world_grid().road);
        if (wheel.arrived()) wheel.plan_by_road({cell_pos(to.i), cell_pos(to.j)}, true);
        wheel.arrived() ? wheel.brake() : wheel.drive(false);
        pass();
    }
    get_out();
}

bool has_enough(const Crime& crime) {
    const objHuman* body = on_foot();
    if (!body || crime.leaves_after == never) return false;
    return now->felled >= crime.leaves_after || body->hp < body->maxHp / 2 || body->ammo + body->backup == 0;
}

Outcome play(const Crime& crime, Hand hand) {
    Outcome result;
    now = &result;
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    Player player(hand);
    on_foot()->wepEquip = true;
    on_foot()->equip();
    result = {};
    watch_steps(watch_crime);
    bool begun = false;
    while (me() && result.steps < longest_crime && !result.forgotten) {
        const bool hunted = is_hunted();
        begun |= hunted;
        result.forgotten = begun && !hunted;
        result.felled = static_cast<int>(profile_of(0).profStat[Stat::governmentsWasted]);
        if (hunted && has_enough(crime)) {
            player.let_go();
            drive_away();
            continue;
        }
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
    for (const auto& [killer, count] : killers) std::printf("    %d by %s\n", count, killer.c_str());
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "fought");
    const std::vector<Fight> yard = all.chosen(fights);
    const std::vector<Crime> streets = all.chosen(crimes);
    const bool named_yard = yard.size() < std::size(fights),
               named_streets = streets.size() < std::size(crimes);
    if (named_yard || !named_streets) {
        std::printf(
            "Fights won / health left of 15; officers' shots from outside the picture, steps in which they "
            "move\n");
        for (const Fight& fight : yard) tell(fight, all);
    }
    if (named_streets || !named_yard) {
        std::printf("Players who die; how long it takes, how far it comes\n");
        for (const Crime& crime : streets) tell(crime, all);
    }
}

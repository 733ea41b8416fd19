// fights [--from SEED] [--games N] [--jobs N] [FIGHT ...]: who wins against officers and soldiers of the
// syndicate in the yard, by mouse, also with clumsy hands, by gamepad, and by gamepad with the aim locked?
// How long do those who die have after the first hit? And how many shots come from outside the picture? Then
// the same players shoot somebody in the streets of new worlds: who lives, and who kills them?
#include <cmath>
#include <cstdio>
#include <cstring>
#include <map>
#include <optional>
#include <string>

#include "combat/bullets.h"
#include "combat/firing.h"
#include "effects/world_view.h"
#include "enemies/charge.h"
#include "enemies/egg.h"
#include "enemies/line.h"
#include "enemies/pearl.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/slime_bomb.h"
#include "enemies/syndi.h"
#include "enemies/triangle.h"
#include "enemies/worm.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/profiles.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/biome.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

enum class Feet : unsigned char { stand, run_about, walk_off, run_off };
enum class Foes : unsigned char {
    officers,
    enforcers,
    soldiers,
    runners,
    blobs,
    chargers,
    spitters,
    weavers,
    mixed,
    egg,
    pearl,
    worm
};
struct Fight {
    const char *name, *words;
    Foes foes;
    int count;                     // soldiers stand in a row, as before a cage
    double distance;               // 0: anywhere in the picture
    Feet feet;                     // who walks or runs off doesn't shoot
    bool drawn = true;             // the weapon, or he only clicks
    bool parked = false;           // a car, behind his back
    Weapon weapon = Weapon::none;  // in place of the first pistol
};
constexpr Fight fights[] = {
    {"clicks1", "only clicks and runs, 1 officer", Foes::officers, 1, 0, Feet::run_about, false},
    {"clicks2", "only clicks and runs, 2 officers", Foes::officers, 2, 0, Feet::run_about, false},
    {"clicks4", "only clicks and runs, 4 officers", Foes::officers, 4, 0, Feet::run_about, false},
    {"near", "stands, 1 officer at 200 px", Foes::officers, 1, 200, Feet::stand},
    {"far", "stands, 1 officer at 350 px", Foes::officers, 1, 350, Feet::stand},
    {"edge", "stands, 1 officer at 480 px", Foes::officers, 1, 480, Feet::stand},
    {"two", "runs, 2 officers", Foes::officers, 2, 0, Feet::run_about},
    {"car", "stands, 1 officer at 350 px, a car behind", Foes::officers, 1, 350, Feet::stand, true, true},
    {"enforcers", "runs, 2 enforcers", Foes::enforcers, 2, 0, Feet::run_about},
    {"soldier", "runs, 1 soldier", Foes::soldiers, 1, 300, Feet::run_about},
    {"soldiers", "runs, 2 soldiers", Foes::soldiers, 2, 300, Feet::run_about},
    {"cage", "runs, 4 soldiers", Foes::soldiers, 4, 300, Feet::run_about},
    {"rifle", "runs, 4 soldiers, has a rifle", Foes::soldiers, 4, 300, Feet::run_about, true, false,
     Weapon::ak47},
    {"stands", "stands, 4 soldiers", Foes::soldiers, 4, 300, Feet::stand},
    {"walks", "walks away from 4 soldiers", Foes::soldiers, 4, 300, Feet::walk_off, false},
    {"runs", "runs away from 4 soldiers", Foes::soldiers, 4, 300, Feet::run_off, false},
    {"runners", "runs, 2 runners", Foes::runners, 2, 0, Feet::run_about},
    {"blobs", "runs, 2 blobs", Foes::blobs, 2, 0, Feet::run_about},
    {"chargers", "runs, 2 chargers", Foes::chargers, 2, 0, Feet::run_about},
    {"spitters", "runs, 2 spitters", Foes::spitters, 2, 0, Feet::run_about},
    {"weavers", "runs, 2 weavers of vines", Foes::weavers, 2, 0, Feet::run_about},
    {"swarm", "runs, 5 of a swarm", Foes::mixed, 5, 0, Feet::run_about},
    {"egg", "runs, an egg and all that hatches", Foes::egg, 1, 450, Feet::run_about},
    {"egg_rifle", "the same, has a rifle", Foes::egg, 1, 450, Feet::run_about, true, false, Weapon::assault},
    {"worm", "runs, a giant worm, has a rifle", Foes::worm, 1, 450, Feet::run_about, true, false,
     Weapon::assault},
    {"nest", "runs, a pearl and its worm, has a rifle", Foes::pearl, 1, 900, Feet::run_about, true, false,
     Weapon::assault},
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
    int shots = 0, unseen = 0;     // of the enemies, and from outside the picture
    int fighting = 0, moving = 0;  // steps of theirs
    int dying = 0;                 // steps from the first hit to death
    int trips = 0;                 // back to a shop, for a bite and rounds
};

// What bites or cuts, and is close.
std::optional<Vec2> at_his_heels() {
    std::optional<Vec2> nearest;
    double best = 170;
    for (const objAllPar& one : instances<objAllPar>()) {
        const auto* bomb = as<objVisSlimeBomb>(&one);
        if (bomb && point_distance(bomb->goal, me()->position()) < 130) return bomb->goal;
        if (is<objGigaWorm>(one) && point_distance(one.position(), me()->position()) < 470) {
            if (!nearest) nearest = one.position();  // its blades come so far
            continue;
        }
        const bool cuts = is<objGigaWormAtk>(one) || is<objEgg>(one) || is<objVisSlimeBombFloor>(one);
        if (!cuts && !is<objVisSlime>(one) && !is<objVisRunner>(one)) continue;
        const double far = point_distance(one.position(), me()->position()) + (is<objEgg>(one) ? 60 : 0);
        if (far < best) best = far, nearest = one.position();
    }
    return nearest;
}

// Nobody runs into thorns that he sees.
double round_vines(double way) {
    const Vec2 here = me()->position();
    for (const double turn : {0, 45, -45, 90, -90, 135, -135}) {
        const Vec2 ahead = here + polar(70, wrap_angle(way + turn));
        if (!me()->collision_line<objVisLineVine>(here.x, here.y, ahead.x, ahead.y) &&
            !me()->collision_line<objVisPearlVine>(here.x, here.y, ahead.x, ahead.y))
            return way + turn;
    }
    return way;
}

// Out of the way of what flies slowly enough to be dodged.
std::optional<double> past_bolt() {
    for (const objVisTriBullet& bolt : instances<objVisTriBullet>()) {
        const Vec2 way = me()->position() - bolt.position();
        const double far = point_distance(0, 0, way.x, way.y),
                     flight = point_direction(0, 0, bolt.hs, bolt.vs);
        const double off = angle_difference(point_direction(0, 0, way.x, way.y), flight);
        if (far > 180 || std::abs(off) > 60 || far * std::abs(std::sin(off * 3.14159 / 180)) > 45) continue;
        return std::round((flight + (off > 0 ? 90 : -90)) / 45) * 45;
    }
    return {};
}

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

    void run_about(Vec2 home, bool goes_there) {
        if (hand != Hand::clumsy)
            if (const std::optional<double> aside = past_bolt()) {
                straight = fleeing = 0;
                return run(*aside);
            }
        if (const std::optional<Vec2> near = at_his_heels()) {
            straight = 0;
            if (--fleeing <= 0) {
                fleeing = 12;
                way = std::round((point_direction(*near, me()->position()) + choose(0, 20, -20)) / 45) * 45;
            }
            return run(way);
        }
        const Vec2 here = me()->position();
        if (goes_there && is_stuck(here)) straight = 30, way = std::round(random(360) / 45) * 45;
        if (--straight <= 0) {
            straight = goes_there ? 15 : 40 + irandom(60);
            const bool far = goes_there || point_distance(here, home) > 200;
            way = far ? std::round(point_direction(here, home) / 45) * 45 : choose(0, 90, 180, 270);
        }
        run(way);
    }

    void leave(const GameObject* enemy, bool runs) {
        if (enemy && --straight <= 0) {
            straight = 30;
            way = std::round(point_direction(enemy->position(), me()->position()) / 45) * 45;
        }
        run(way, runs);
    }

    // Past who shoots at him, and elsewhere where something stands in the way, or the syndicate's ground
    // begins.
    void dodge(const GameObject* enemy) {
        const Vec2 here = me()->position();
        const bool stuck = is_stuck(here);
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
    bool is_stuck(Vec2 here) {
        if (++walked <= 15) return false;
        const bool stuck = point_distance(here, was) < 25;
        was = here;
        walked = 0;
        return stuck;
    }
    static bool is_red(Vec2 at) {
        const Cell cell = world_grid().look_at(at.x, at.y);
        return cell.syndi && cell.roadSpr < 0;
    }
    bool has_mouse() const { return hand == Hand::mouse || hand == Hand::clumsy; }

    void run(double where, bool runs = true) {
        if (hand != Hand::clumsy) where = round_vines(where);
        const Vec2 push = lxy(wrap_angle(where));
        if (has_mouse()) {
            hold('D', push.x > 0.5), hold('A', push.x < -0.5), hold('S', push.y > 0.5),
                hold('W', push.y < -0.5);
            return hold(vk::shift, runs);
        }
        input_gamepad_axis(0, gp::axislh, push.x);
        input_gamepad_axis(0, gp::axislv, push.y);
        clicks = runs && !clicks && on_foot() && !on_foot()->run;
        input_gamepad_button(0, gp::stickl, clicks);
    }

    Hand hand;
    Ref<const GameObject> foe;
    int watched = 0, steady = 0, straight = 0, fleeing = 0, walked = 0;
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

// ---- The enemies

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

void send(const Fight& fight) {
    if (fight.foes > Foes::soldiers) {
        const TypeId creatures[] = {type_of<objVisRunner>(), type_of<objVisSlime>(), type_of<objVisCharge>(),
                                    type_of<objVisTri>(),    type_of<objVisLine>(),  any_visitor(),
                                    type_of<objEgg>(),       type_of<objVisPearl>(), type_of<objGigaWorm>()};
        const TypeId kind = creatures[static_cast<int>(fight.foes) - static_cast<int>(Foes::runners)];
        for (int i = 0; i < fight.count; ++i) {
            const Vec2 at = free_place(fight.distance);
            instance_create(fight.foes == Foes::mixed ? any_visitor() : kind, at.x, at.y);
        }
        return;
    }
    if (fight.foes != Foes::soldiers) {
        set_stars(*me(), fight.foes == Foes::enforcers ? 3 : 1);
        for (int i = 0; i < fight.count; ++i)
            send_officer(free_place(fight.distance), fight.foes == Foes::enforcers ? human_enfo : human_popo);
        return;
    }
    const Vec2 post = free_place(fight.distance);
    const double aim = point_direction(post, me()->position());
    for (int i = 0; i < fight.count; ++i) {
        const Vec2 at = post + polar(32 * (i - (fight.count - 1) / 2.0), aim + 90);
        place_syndi_guard(at.x, at.y, aim);
    }
    me()->acting().syndiEnemy = syndiEnemyTmrDef;
}

bool is_visitor(const objAllPar& one) {
    return is<objVisPar>(one) || is<objEgg>(one) || is<objVisPearl>(one) || is<objGigaWorm>(one);
}

bool is_foe(const objAllPar& one) {
    const objHuman* person = as<objHuman>(&one);
    return gt(one.hp, 0) && (person ? (one.police || one.syndi) && person->by_ai() : is_visitor(one));
}

// What can be hurt now: eggs before the pearl, and the worm while its blades are away.
bool is_open(const objAllPar& one) {
    if (is<objVisPearl>(one)) return instance_number<objEgg>() == 0;
    const auto* blades = instance_nearest<objGigaWormAtk>(one.x, one.y);
    return !is<objGigaWorm>(one) || (blades && point_distance(one.position(), blades->position()) > 60);
}

const GameObject* nearest_foe(bool in_picture) {
    const objAllPar* nearest = nullptr;
    const auto way = [](const objAllPar& one) {  // nests can wait
        return point_distance(one.position(), me()->position()) + (is<objVisPar>(one) ? 0 : 200);
    };
    for (const objAllPar& one : instances<objAllPar>())
        if (is_foe(one) && !(is<objVisPearl>(one) && !is_open(one)) &&
            (!in_picture || (is_open(one) && world_view().rect().contains(one.position()))) &&
            (!nearest || way(one) < way(*nearest)))
            nearest = &one;
    return nearest;
}

// A nest that he has left falls asleep, and waits for him.
const GameObject* sleeping_foe() {
    for (const objAllPar& one : instances_all<objAllPar>())
        if (is_foe(one) && !is<objVisPar>(one) && !is<objVisPearl>(one)) return &one;
    for (const objVisPearl& one : instances_all<objVisPearl>()) return &one;
    return nullptr;
}

// Nobody goes to hunt visitors without rounds: these cost less than a newcomer has.
constexpr ItemSlot full_packs{ItemId::ammunition, 3};

// Who has little left of either goes for a bite and for rounds, which everybody can pay for.
bool needs_rest() {
    const objHuman* body = on_foot();
    return body &&
           (body->hp <= 6 || (body->ammo + body->backup == 0 && find_item(*body, ItemId::ammunition) < 0));
}

void rest() {
    objHuman& body = *on_foot();
    body.hp = body.maxHp;
    body.backup = hwep(body.wep).backup;
    body.item[2] = full_packs;
}

// What they did since the last call.
void watch_foes(Result& result) {
    for (const objHuman& one : instances<objHuman>())
        if (is_foe(one) && one.soldier.sees) {
            ++result.fighting;
            result.moving += gt(point_distance(0, 0, one.hs, one.vs), 0.5);
        }
    static Birth last = 0;
    const Birth from = std::exchange(last, next_birth());
    for (const objBulletPar& shot : instances<objBulletPar>()) {
        const objHuman* by = as<objHuman>(get(shot.shooter));
        if (shot.core.birth < from || !by || !by->by_ai()) continue;
        ++result.shots;
        result.unseen += !world_view().rect().contains(by->position());
    }
    const objHuman* body = on_foot();
    result.dying += result.dying > 0 || (body && body->hp < body->maxHp);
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
    if (fight.weapon != Weapon::none) {
        on_foot()->wep = fight.weapon;
        on_foot()->ammo = hwep(fight.weapon).magazine;
        on_foot()->backup = hwep(fight.weapon).backup;
    }
    if (fight.foes > Foes::soldiers) on_foot()->item[2] = full_packs;
    on_foot()->equip();
    pass(5);
    const Vec2 home = me()->position();
    send(fight);
    if (fight.parked) {
        const double behind = point_direction(nearest_foe(false)->position(), home);
        put_vehicle(car_taxi, home + polar(80, behind), 0);
    }
    watch_foes(result);
    const bool leaves = fight.feet == Feet::walk_off || fight.feet == Feet::run_off;
    const auto is_on = [] {
        return nearest_foe(false) || instance_number<objVisPearlDestEf>() > 0 || sleeping_foe();
    };
    const int longest = (leaves ? 15 : fight.foes >= Foes::egg ? 900 : 60) * second;
    bool resting = false;
    Vec2 post = home;
    for (int steps = 0; steps < longest && me() && is_on(); ++steps) {
        if (fight.foes >= Foes::egg && needs_rest()) resting = true;
        const GameObject* near = nearest_foe(false);
        if (resting && (!near || point_distance(near->position(), me()->position()) > 1100)) {
            rest();
            ++result.trips;
            resting = false;
        }
        if (leaves || resting)
            player.leave(near, fight.feet != Feet::walk_off);
        else
            player.fight(nearest_foe(true));
        if (fight.feet == Feet::run_about && on_foot() && !resting) {
            const GameObject* next = nearest_foe(false);
            if (!next) next = sleeping_foe();
            const bool far = next && !world_view().rect().contains(next->position());
            const GameObject* worm = instance_nearest<objGigaWorm>(me()->x, me()->y);
            const Vec2 beside = worm ? worm->position() + Vec2{me()->x < worm->x ? -520.0 : 520.0, 0} : post;
            if (worm)
                player.run_about(beside, point_distance(beside, me()->position()) > 100);
            else
                player.run_about(far ? next->position() : post, far);
            if (far) post = me()->position();  // from where it is in the picture
        }
        pass();
        watch_foes(result);
    }
    result.won = me() && (leaves || !is_on());
    if (me()) result.health = me()->hp;
    return result;
}

void tell(const Fight& fight, const ManyGames& all) {
    std::printf("%-44s", fight.words);
    Result sum;
    int dead = 0;
    for (const Hand hand : hands) {
        int won = 0;
        double health = 0;
        for (const Result& one : all.play(Result{}, [&] { return play(fight, hand); })) {
            won += one.won, health += one.health, sum.shots += one.shots, sum.unseen += one.unseen,
                sum.fighting += one.fighting, sum.moving += one.moving, sum.trips += one.trips;
            if (one.health <= 0) ++dead, sum.dying += one.dying;
        }
        std::printf("%s %3.0f %% / %4.1f   ", name_of(hand), 100.0 * won / all.games, health / all.games);
    }
    std::printf("%d of %d, %.0f %%", sum.unseen, sum.shots, 100.0 * sum.moving / std::max(1, sum.fighting));
    if (dead > 0) std::printf(", %.1f s", static_cast<double>(sum.dying) / dead / second);
    if (sum.trips > 0)
        std::printf(", %.1f trips", static_cast<double>(sum.trips) / (all.games * int{std::size(hands)}));
    std::printf("\n");
}

// ---- In the streets of new worlds

struct Crime {
    const char *name, *words;
    int leaves_after;  // so many officers, or when he is hurt or out of rounds: then he takes the next car
};
constexpr int never = 1000;
constexpr Crime crimes[] = {
    {"fights", "shoots a passer-by, and whoever comes", never},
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

// ---- Hunts, with 1 to 5 stars

enum class Flight : unsigned char { none, on_foot, by_car };
struct Hunt {
    const char *name, *words;
    Flight flight;
};
constexpr Hunt hunts[] = {{"hunted", "fights whoever comes", Flight::none},
                          {"runs_off", "runs from yard to yard", Flight::on_foot},
                          {"drives_off", "drives off by road", Flight::by_car}};

struct Chase {
    bool dead = false, forgotten = false;
    int steps = 0, alone = 0;  // with no police in the picture
};
Chase* chase = nullptr;

void watch_chase() {
    ++now->steps;
    if (!is_hunted()) return;
    const auto is_there = [](const GameObject& one) { return world_view().rect().contains(one.position()); };
    bool police = false;
    for (const objPopoPar& car : instances<objPopoPar>()) police |= !car.human.empty() && is_there(car);
    for (const objGov& one : instances<objGov>()) police |= is_there(one);
    ++chase->steps;
    chase->alone += !police;
}

void sit_in_a_car() {
    const Vec2 road{cell_pos(pos_cell(me()->x)), cell_pos(pos_cell(me()->y))};
    take_seat(*on_foot(), put_vehicle(car_vus, road, choose(0, 90, 180, 270)));
    pass();
}

Chase play(const Hunt& hunt, int stars) {
    Chase result;
    Outcome outcome;
    now = &outcome;
    chase = &result;
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    Player player(Hand::mouse);
    on_foot()->wepEquip = hunt.flight == Flight::none;
    on_foot()->equip();
    if (hunt.flight == Flight::by_car) sit_in_a_car();
    set_stars(*me(), stars);
    watch_steps(watch_chase);
    while (is_hunted() && result.steps < longest_crime) {
        if (hunt.flight == Flight::by_car) {
            drive_away();
            continue;
        }
        const GameObject* enemy =
            nearest_person([](const objHuman& one) { return one.police || get(one.target) == me(); });
        if (hunt.flight == Flight::none) player.fight(enemy);
        player.dodge(enemy);
        pass();
    }
    result.dead = !me();
    result.forgotten = me() && !is_hunted();
    return result;
}

void tell(const Hunt& hunt, const ManyGames& all) {
    for (int stars = 1; stars <= 5; ++stars) {
        int dead = 0, forgotten = 0, steps = 0, alone = 0;
        for (const Chase& one : all.play(Chase{}, [&] { return play(hunt, stars); }))
            dead += one.dead, forgotten += one.forgotten, steps += one.steps, alone += one.alone;
        std::printf("%-24s%d stars: %3.0f %% get away, %3.0f %% die, after %3.0f s, %2.0f %% of them alone\n",
                    hunt.words, stars, 100.0 * forgotten / all.games, 100.0 * dead / all.games,
                    1.0 * steps / all.games / second, 100.0 * alone / std::max(1, steps));
    }
}

// ---- Where officers stand who fight a player whom nothing hurts

struct Siege {
    const char *name, *words;
    bool drives;  // for 12 s before
};
constexpr Siege sieges[] = {{"siege", "round who stays", false},
                            {"stopped", "round a car that has stopped", true}};

struct Posts {
    int officers = 0, looks = 0, most = 0;
    int close = 0, heaps = 0;  // who has another one, or two, within 70 px
};

Posts play(const Siege& siege, int stars) {
    Posts result;
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    if (siege.drives) sit_in_a_car();
    Driver wheel;
    const int begin = siege.drives ? 12 * second : 0;
    for (int steps = 0; steps < begin + 30 * second && me(); ++steps) {
        me()->hp = me()->maxHp;
        set_stars(*me(), stars);
        const CellIndex to = choose_from(world_grid().road);
        if (siege.drives && wheel.arrived()) wheel.plan_by_road({cell_pos(to.i), cell_pos(to.j)}, true);
        if (siege.drives) steps < begin ? wheel.drive(false) : wheel.brake();
        pass();
        if (steps < begin + 3 * second || steps % 30 != 0) continue;
        std::vector<Vec2> there;
        for (const objGov& one : instances<objGov>())
            if (!one.seated() && world_view().rect().contains(one.position()))
                there.push_back(one.position());
        ++result.looks;
        result.officers += static_cast<int>(there.size());
        result.most = std::max(result.most, static_cast<int>(there.size()));
        for (const Vec2 one : there) {
            const auto others =
                std::ranges::count_if(there, [one](Vec2 at) { return point_distance(one, at) < 70; }) - 1;
            result.close += others > 0;
            result.heaps += others > 1;
        }
    }
    return result;
}

void tell(const Siege& siege, const ManyGames& all) {
    for (int stars = 1; stars <= 5; ++stars) {
        Posts sum;
        for (const Posts& one : all.play(Posts{}, [&] { return play(siege, stars); })) {
            sum.officers += one.officers, sum.looks += one.looks, sum.close += one.close;
            sum.heaps += one.heaps, sum.most = std::max(sum.most, one.most);
        }
        const double share = 100.0 / std::max(1, sum.officers);
        std::printf("%-30s%d stars: %4.1f, at most %2d; %2.0f %% have another one close by, %2.0f %% two\n",
                    siege.words, stars, 1.0 * sum.officers / std::max(1, sum.looks), sum.most,
                    sum.close * share, sum.heaps * share);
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
        result.hit |= !me() || (body && body->hp < body->maxHp);
        if (is_forbidden(me() ? me()->position() : red) || result.hit)
            ++(result.hit ? result.dying : result.before);
    }
    result.dead = !me();
    return result;
}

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

// ---- Passers-by

struct Shooting {
    const char *name, *words;
    bool hunted;  // by two officers, who can't kill him
};
constexpr Shooting shootings[] = {{"shots", "He fires into the air for 10 s", false},
                                  {"hunt", "Two officers shoot at him for 10 s", true}};

struct Phase {
    const char* words;
    int from, to;  // seconds
};
constexpr Phase phases[] = {
    {"before", -10, 0}, {"meanwhile", 1, 10}, {"10 s after", 10, 20}, {"next 20 s", 20, 40}};

struct Witnesses {
    int run = 0, stay = 0;  // in the picture, in all seconds
};
using Street = std::array<Witnesses, std::size(phases)>;

Street watch_street(const Shooting& shooting) {
    Street result{};
    arrive_by_car();
    go_to_town();
    if (!on_foot()) return result;
    on_foot()->wep = Weapon::assault;
    on_foot()->ammo = 1000;
    on_foot()->wepEquip = true;
    on_foot()->equip();
    for (int steps = -10 * second; steps < 40 * second && on_foot(); ++steps) {
        on_foot()->hp = on_foot()->maxHp;
        const bool shoots = steps >= 0 && steps < 10 * second;
        if (shoots && !shooting.hunted && steps % 30 == 0) hum_shoot(*on_foot());
        if (steps == 0 && shooting.hunted) {
            set_stars(*me(), 1);
            for (int i = 0; i < 2; ++i) send_officer(free_place(300), human_popo);
        }
        if (steps == 10 * second && shooting.hunted) {
            wanted() = {};
            for (objGov& one : instances<objGov>()) instance_destroy(one);
        }
        pass();
        if (steps % second != 0) continue;
        for (const objHuman& one : instances<objHuman>()) {
            if (!one.by_ai() || one.police || one.syndi || one.seated() || !gt(one.hp, 0) ||
                !world_view().rect().contains(one.position()))
                continue;
            for (std::size_t i = 0; i < std::size(phases); ++i)
                if (steps >= phases[i].from * second && steps < phases[i].to * second)
                    ++(one.aiState == AiState::flee ? result[i].run : result[i].stay);
        }
    }
    return result;
}

void tell(const Shooting& shooting, const ManyGames& all) {
    std::printf("%-44s", shooting.words);
    const std::vector<Street> streets = all.play(Street{}, [&] { return watch_street(shooting); });
    for (std::size_t i = 0; i < std::size(phases); ++i) {
        Witnesses sum;
        for (const Street& one : streets) sum.run += one[i].run, sum.stay += one[i].stay;
        const double seconds = 1.0 * all.games * (phases[i].to - phases[i].from);
        std::printf("%s %.2f / %.2f   ", phases[i].words, sum.run / seconds, sum.stay / seconds);
    }
    std::printf("\n");
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "fought");
    const bool everything = !all.names(fights) && !all.names(crimes) && !all.names(hunts) &&
                            !all.names(sieges) && !all.names(visits) && !all.names(shootings);
    const auto table = [&](const char* head, const auto& rows) {
        if (!everything && !all.names(rows)) return;
        std::printf("%s\n", head);
        for (const auto& row : all.chosen(rows)) tell(row, all);
    };
    table(
        "Fights won or left / health left of 15; enemies' shots from outside the picture, steps in which "
        "they "
        "move, how long the dead lived after the first hit",
        fights);
    table("Players who die; how long it takes, how far it comes", crimes);
    table("Players who are hunted", hunts);
    table("Officers on foot in the picture", sieges);
    table("The syndicate's ground", visits);
    table("Passers-by in the picture who run / who don't", shootings);
}

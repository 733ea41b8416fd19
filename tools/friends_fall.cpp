// friends_fall [--from SEED] [--games N] [--jobs N] [--minutes N] [two|three|four|wild_two|... ...]: what
// kills friends in the first evening, and how long do the fallen wait for the others? One leads the way, on
// foot and by car, the others keep up, ride along or drive behind him. All of them fight back, and now and
// then one starts a fight. Who is badly hurt runs off, and has a bite once nobody has hurt or hunted him for
// a while. In wild evenings they look for fights: with the police, the syndicate and visitors. The last of
// them is clumsy, and never runs. One evening alone, with the last hits of who fell first: --from SEED
// --games 1. hunted_one to hunted_four: a minute against the police.
#include <array>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <deque>

#include "combat/grenade.h"
#include "effects/world_view.h"
#include "enemies/tower.h"
#include "engine/input.h"
#include "keys_player.h"
#include "many_games.h"
#include "outlook.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/objectives.h"
#include "world/players.h"

namespace {

int minutes = 10;
// Set from the row before its evenings are played. It widens whom fights_players() picks and makes
// the last friend clumsy.
bool wild = false;

struct Fall {
    char by[24];
    bool in_vehicle, first, wanted;  // first: nobody lay there yet
    int at, waited;                  // steps
    bool waits;                      // when the evening ends
};
// The counts have no initial values of their own, so an Evening has to be made with {}. Falls
// beyond the sixtieth are not recorded.
struct Evening {
    std::array<Fall, 60> fall;
    int falls = 0, steps = 0, ends = 0;
    std::array<int, 12> hurt;  // tenths of points, by whom
    std::array<int, 12> held;  // of these, while he waited at the edge of the picture
    Outlook outlook;
    char story[900];  // the last hits of who fell first
};
// The evening being played. It has to be set before begin(), because the watch writes through it
// at each step, and goes_on() reads the time from it.
Evening* now = nullptr;

// ---- What befalls them

constexpr const char* causes[] = {"himself", "a friend's shots", "a friend's blast", "a friend's car",
                                  "police",  "police cars",      "syndicate",        "visitors",
                                  "people",  "traffic",          "a blast",          "a crash"};
// A cause is the index into causes, hurt and held. This checks the lengths; that the names and the
// enum below keep the same order is up to whoever adds one.
static_assert(std::size(causes) == std::tuple_size_v<decltype(Evening::hurt)>);
enum Cause : int {
    by_himself,
    by_friends_shots,
    by_friends_blast,
    by_friends_car,
    by_police,
    by_police_cars,
    by_syndicate,
    by_visitors,
    by_people,
    by_traffic,
    by_blast,
    by_crash
};

// shooter is who did it, io what struck. The order of the questions decides: a player's doing is
// sorted out before police, syndicate and visitors, and a hull tells a car's work from shots.
Cause cause_of(const GameObject& body, int slot) {
    const GameObject* by = get(body.shooter);
    const GameObject* blow = get(body.io);
    // For a vehicle, being struck by another hull goes before the question of whose it was: rammed
    // by a friend's car it gives by_crash, not by_friends_car.
    if (is<objVehiclePar>(body) && (!by || (blow && has_hull(*blow) && !blow->explosion)))
        return by ? by_crash : by_blast;
    if (!by) return by_blast;
    const bool hull = has_hull(*by);
    if (by->player >= 0) {
        if (by == &body || by->player == slot) return by_himself;
        if (hull) return by_friends_car;
        return blow && (blow->explosion || is<objGrenade>(*blow)) ? by_friends_blast : by_friends_shots;
    }
    if (by->police) return hull ? by_police_cars : by_police;
    if (by->syndi) return by_syndicate;
    if (by->vis) return by_visitors;
    return hull ? by_traffic : by_people;
}

// With a maxHp of 90 this begins at 30, but not while any armor is left.
bool is_badly_hurt(const objHuman& person) { return person.hp <= person.maxHp / 3 && person.armor <= 0; }

bool is_hunted(const GameObject& body) {
    for (objAllPar& one : instances<objAllPar>())
        if (get(one.acting().target) == &body) return true;
    return false;
}

// Who looks for fights begins them.
bool fights_players(objAllPar& one) {
    if (one.vis) return one.typeAiTarget;
    // In wild evenings the syndicate counts as an enemy before it has picked a player. Otherwise
    // one has to be aiming at a player's body already.
    if (wild && one.syndi && (one.typeAiTarget || is<objSyndiTower>(one))) return true;
    const GameObject* target = one.typeAiTarget ? get(one.acting().target) : nullptr;
    return target && target->player >= 0 && (one.police || one.syndi || is<objHuman>(one));
}

// Keeps the books on every player, once a step. While he lives, each loss of health is put down to
// a cause; once he is gone, a Fall is opened and counts his wait until he has a living body again.
class Watch {
public:
    void look() {
        ++now->steps;
        now->outlook.look();
        const int alive = static_cast<int>(std::ranges::count_if(
            players(), [](const Player& one) { return get_alive(one.obj) != nullptr; }));
        for (int slot = 0; slot < players().count; ++slot) {
            One& one = all[static_cast<std::size_t>(slot)];
            const GameObject* body = get_alive(players()[slot].obj);
            if (body) {
                const objHuman* person = as<objHuman>(body);
                const double health = body->hp + (person ? person->armor : 0);
                // Compared only within the same body: getting out of a car with 300 points as a
                // man with 100 is no loss of 200.
                if (one.body == body && health < one.health) {
                    one.cause = cause_of(*body, slot);
                    // Whole tenths of a point, so 2.34 lost are noted as 23. tell() divides by ten
                    // again.
                    const int lost = static_cast<int>(std::lround((one.health - health) * 10));
                    now->hurt[static_cast<std::size_t>(one.cause)] += lost;
                    if (players()[slot].waits.shown.running())
                        now->held[static_cast<std::size_t>(one.cause)] += lost;
                    one.note(*body, slot);
                }
                // is_hunted() goes through everybody, so it is asked once in 60 steps of peace and
                // not at each one. Any change in health ends the peace.
                const bool in_peace = person && is_badly_hurt(*person) && one.health == health &&
                                      (one.peace % second != 0 || !is_hunted(*body));
                one.peace = in_peace ? one.peace + 1 : 0;
                // The bite: after more than 600 steps in peace his health is full again, and as he
                // is no longer badly hurt, the count starts over.
                if (one.peace > 10 * second) const_cast<GameObject*>(body)->hp = body->maxHp;
                one.body = body;
                one.health = health;
                // Kept from the last step he was alive, since a Fall wants to know it when the
                // body may be gone.
                one.in_vehicle = !person;
                one.wanted = wanted().of_player(slot) != nullptr;
                if (one.fell >= 0) now->fall[static_cast<std::size_t>(one.fell)].waits = false;
                one.fell = -1;
            } else if (!one.body.empty() && one.fell < 0 && now->falls < static_cast<int>(now->fall.size())) {
                // The body may still be there in its first dead step, and then the last blow is
                // read from it. If not, the cause of the last loss stands.
                if (const GameObject* dead = get(one.body); dead && dead->hp <= 0) {
                    one.cause = cause_of(*dead, slot);
                    one.note(*dead, slot);
                }
                // The story is that of the first to fall, so it has to be told before falls goes
                // up.
                if (now->falls == 0) one.tell();
                one.fell = now->falls++;
                Fall& fall = now->fall[static_cast<std::size_t>(one.fell)];
                fall = {{}, one.in_vehicle, !somebody_lies, one.wanted, now->steps, 0, true};
                std::snprintf(fall.by, sizeof fall.by, "%s", causes[one.cause]);
            }
            if (one.fell >= 0) ++now->fall[static_cast<std::size_t>(one.fell)].waited;
        }
        // Set after all slots are done, so that two who fall in the same step both count as first.
        somebody_lies = alive < players().count;
    }

private:
    struct One {
        Ref<const GameObject> body;
        double health = 0;
        Cause cause = by_blast;
        int fell = -1, peace = 0;
        bool in_vehicle = false, wanted = false;
        std::deque<std::string> hits;

        // health is still that of the step before, so this has to run before look() renews it.
        void note(const GameObject& of, int slot) {
            const GameObject* by = get(of.shooter);
            const GameObject* blow = get(of.io);
            char words[140];
            std::snprintf(words, sizeof words,
                          "        %5.1f s, player %d, %s: %.1f of %.1f by %s of %s, %.0f px\n",
                          now->steps / 60.0, slot + 1, std::string(of.object_name()).c_str(), health - of.hp,
                          health, blow ? std::string(blow->object_name()).c_str() : "something",
                          by ? std::string(by->object_name()).c_str() : "nobody",
                          by ? point_distance(by->position(), of.position()) : 0);
            hits.push_back(words);
            // The last eight hits are enough, and story cuts off what does not fit.
            if (hits.size() > 8) hits.pop_front();
        }
        void tell() const {
            std::string all;
            for (const std::string& hit : hits) all += hit;
            std::snprintf(now->story, sizeof now->story, "%s", all.c_str());
        }
    };
    std::array<One, maxPlayers> all;
    bool somebody_lies = false;
};
Watch watch;

// ---- The others. Their hands are late, and never quite steady.

class Companion {
public:
    // Plays one slot through its gamepad, once a step. On foot, fight() has the right stick and
    // the trigger, while run_off() or walk() has the left stick; in a vehicle he drives, rides
    // along with the leader or gets out.
    explicit Companion(int number) : slot(number) {}

    void step() {
        GameObject* body = get_alive(players()[slot].obj);
        if (!body) return let_go();
        GameObject* leader = nullptr;
        // The first living friend in a lower slot leads: slot 2 follows slot 1 once slot 0 is
        // dead. Who finds nobody before him looks for roads on his own.
        for (int other = 0; !leader && other < slot; ++other) leader = get_alive(players()[other].obj);
        if (--bored <= 0) bored = 40 * second + irandom(200 * second);
        Vec2 goal = goes_to;
        if (leader) {
            goal = leader->position();
        } else if (--fresh <= 0 || point_distance(body->position(), goes_to) < 80) {
            // A road 2500 px away or more is not taken, and his own place becomes the goal. As
            // that is within 80 px, he draws again at the next step.
            const CellIndex road = choose_from(world_grid().road);
            goes_to = goal = point_distance({cell_pos(road.i), cell_pos(road.j)}, body->position()) < 2500
                                 ? Vec2{cell_pos(road.i) + 110, cell_pos(road.j) + 110}
                                 : body->position();
            fresh = 15 * second;
        }
        if (objHuman* person = as<objHuman>(body)) {
            // Has to come first: it renews seen and foe, and run_off() takes the foe for granted,
            // which holds only while seen is above 0.
            fight(*person);
            is_badly_hurt(*person) && seen > 0 && !is_clumsy() ? run_off(*person)
                                                               : walk(*person, leader, goal);
        } else if (body->player == slot) {
            drive(*body, leader, goal);
        } else if (body != leader) {
            tap(gp::face2);  // out again
        } else {
            let_go();
        }
    }

private:
    // stuck is a running count of steps, not a sign that he is stuck: at every 30th, or 60th at
    // the wheel, his place is compared with the one before. fresh, bored and backs count down in
    // steps, and seen counts up.
    int slot, fresh = 0, bored = 100 * second, seen = 0, pressed = 0, stuck = 0, backs = 0;
    double slip = 0, turned = 0;
    Vec2 goes_to, was;
    Ref<const GameObject> foe;

    int pad() const { return players()[slot].pad; }
    bool is_clumsy() const { return wild && slot == players().count - 1; }
    void push(int axis, Vec2 way) {
        input_gamepad_axis(pad(), axis, way.x);
        input_gamepad_axis(pad(), axis + 1, way.y);
    }
    void button(int which, bool down) { input_gamepad_button(pad(), which, down); }
    // Down for 4 steps in 40, so that a button held for long is felt as separate presses.
    void tap(int which) { button(which, ++pressed % 40 < 4); }
    void let_go() {
        push(gp::axislh, {});
        push(gp::axisrh, {});
        for (const int one : {gp::face1, gp::face2, gp::face3, gp::shoulderr, gp::stickl}) button(one, false);
    }

    // The nearest living one within 520 px who is also on the picture. In the last 3 seconds
    // before bored runs out anybody on foot will do, and that is how he starts a fight.
    const GameObject* find_foe(const objHuman& person) const {
        const objAllPar* best = nullptr;
        for (objAllPar& one : instances<objAllPar>()) {
            const bool teased = bored < 3 * second && is<objHuman>(one);
            const double way = point_distance(one.position(), person.position());
            if (!(fights_players(one) || teased) || one.player >= 0 || le(one.hp, 0) || way > 520) continue;
            if (!world_view().rect().contains(one.position())) continue;
            if (!best || way < point_distance(best->position(), person.position())) best = &one;
        }
        return best;
    }
    bool hits_friend(const objHuman& person, Vec2 at) const {
        return std::ranges::any_of(players(), [&](const Player& one) {
            const GameObject* other = get_alive(one.obj);
            if (!other || other == &person) return false;
            const double off = angle_difference(point_direction(person.position(), at),
                                                point_direction(person.position(), other->position()));
            // In the way is who stands within 12 degrees of the line of fire and nearer than the
            // target.
            return std::fabs(off) < 12 && point_distance(person.position(), other->position()) <
                                              point_distance(person.position(), at);
        });
    }
    void fight(const objHuman& person) {
        const GameObject* enemy = find_foe(person);
        // Steps in a row with the same foe. Another one begins at 0, so the hands are late anew:
        // 18 steps, or 40 for the clumsy one.
        seen = enemy && get(foe) == enemy ? seen + 1 : 0;
        foe = enemy ? Ref<const GameObject>(*enemy) : Ref<const GameObject>();
        if (!enemy || seen < (is_clumsy() ? 40 : 18)) {
            button(gp::shoulderr, false);
            return push(gp::axisrh, {});
        }
        // A new error of aim every 20 steps, up to 6 degrees to either side, or 18 if he is
        // clumsy. Drawn at each step it would be a mere tremble about the right line.
        if (seen % 20 == 0) slip = random_range(-6, 6) * (is_clumsy() ? 3 : 1);
        push(gp::axisrh, lxy(wrap_angle(point_direction(person.position(), enemy->position()) + slip)));
        // With a friend in the way he holds his fire for three half seconds out of four, and
        // shoots in the fourth all the same. For slot 1 that is seen from 90 to 119, as 90 / 30 +
        // 1 = 4. slot shifts it, so they do not all do so at once.
        const bool holds = hits_friend(person, enemy->position()) && (seen / 30 + slot) % 4 != 0;
        button(gp::shoulderr, !holds && seen % 8 < 4);
    }

    void run_off(const objHuman& person) {
        // fight() may have pulled the trigger earlier in this very step, and this takes it back.
        button(gp::shoulderr, false);
        if (++stuck % 30 == 0) {
            turned = point_distance(person.position(), was) < 20 ? choose(60, -60, 100, -100) : 0;
            was = person.position();
        }
        const double away = point_direction(get(foe)->position(), person.position());
        push(gp::axislh, lxy(wrap_angle(away + turned)));
        // Two steps down in 20, and no more once he runs, as a further press might undo it.
        button(gp::stickl, !person.run && stuck % 20 < 2);
    }

    void walk(const objHuman& person, GameObject* leader, Vec2 goal) {
        const Vec2 here = person.position();
        const Crew* crew = leader ? leader->crew() : nullptr;
        const objVehiclePar* wanted = crew && !crew->is_full() ? as<objVehiclePar>(leader) : nullptr;
        // The leader's vehicle is full, so the nearest car on the picture that no player has, that
        // is not the police's and has over 40 % of its health left is wanted instead.
        if (crew && !wanted)
            for (const objCarParent& car : instances<objCarParent>())
                if (car.player < 0 && !car.police && world_view().rect().contains(car.position()) &&
                    car.hp > car.maxHp * 0.4 &&
                    (!wanted ||
                     point_distance(car.position(), here) < point_distance(wanted->position(), here)))
                    wanted = &car;
        if (wanted) goal = wanted->position();
        // To a vehicle he goes all the way, but he stops 110 px from anybody on foot.
        const double left = point_distance(here, goal), near = wanted ? 0 : 110;
        const bool at_door = wanted && wanted->distance_to_point(here.x, here.y) < 24;
        if (at_door)
            tap(gp::face1);
        else
            button(gp::face1, false);
        if (!at_door && ++stuck % 30 == 0) {
            if (point_distance(here, was) < 20 && left > near)
                turned = choose(60, -60, 100, -100);
            else
                turned = 0;
            was = here;
        }
        Vec2 way = left > near && !at_door ? lxy(wrap_angle(point_direction(here, goal) + turned)) : Vec2{};
        // Every 50 steps the direction turns on by 137 degrees, and each slot starts 90 further
        // round, so they scatter: slot 1 goes 90, then 227, then 4. This overrides the way to the
        // door too.
        if (seen > 0 && left < 350) way = lxy((stuck / 50 * 137 + slot * 90) % 360);  // runs about in a fight
        push(gp::axislh, way);
        button(gp::stickl, (left > 250 || seen > 0) && !person.run && stuck % 20 < 2);
    }

    // Behind the first car, and round what stops him.
    void drive(const GameObject& car, GameObject* leader, Vec2 goal) {
        const Vec2 here = car.position();
        const double left = point_distance(here, goal);
        const double turn = angle_difference(point_direction(here, goal), car.image_angle);
        const bool leader_walks = leader && !leader->crew();
        if (++stuck % 60 == 0) {
            // Less than 20 px in a second with over 300 still to go means that something blocks
            // him, and he backs for 50 steps.
            if (point_distance(here, was) < 20 && left > 300) backs = 50;
            was = here;
        }
        const bool back = backs > 0 && backs-- > 0;
        // The wanted speed drops to 6 within 500 px and to 0 within 250, so that he does not ram
        // the leader. At 400 px he brakes above 7, gives gas below 6 and rolls in between.
        const double fastest = left > 500 ? 10 : left > 250 ? 6 : 0;
        // Full lock from 25 degrees off, mirrored while he backs.
        push(gp::axislh, {clamp(turn / -25, -1, 1) * (back ? -1 : 1), 0});
        button(gp::face1, !back && car.spd < fastest && (std::fabs(turn) < 60 || car.spd < 3));
        button(gp::face3, back || car.spd > fastest + 1);
        // Out when the leader is on foot close by and the car stands nearly still, or when it has
        // under a quarter of its health left.
        if ((leader_walks && left < 350 && std::fabs(car.spd) < 1) || car.hp < car.maxHp * 0.25)
            tap(gp::face2);
        else
            button(gp::face2, false);
    }
};
std::vector<Companion> companions;

// ---- The first one

bool goes_on() { return now->steps < minutes * 60 * second; }

// The dead do not hold up the others.
bool all_aboard() {
    for (const Player& one : players())
        if (const GameObject* body = get_alive(one.obj); body && as<objHuman>(body)) return false;
    return true;
}

void walk_a_while() {
    Walker legs;
    const CellIndex to =
        get_nearest_road(me()->x + random_range(-900, 900), me()->y + random_range(-900, 900), 20);
    const Vec2 middle{cell_pos(to.i), cell_pos(to.j)};
    // Not without a road, onto the syndicate's ground or near a nest. One step still passes, so
    // that play() gets on and can draw another place.
    if (to.i < 0 || world_grid().at(to.i, to.j).syndi || objectives().is_near_nest(middle)) return pass();
    const Vec2 place = middle + Vec2{choose(118.0, -118.0), choose(118.0, -118.0)};
    for (int steps = 0; steps < 15 * second && goes_on() && on_foot() && !legs.go(place, 60); ++steps) pass();
    legs.stop();
    pass(second);
}

void drive_a_while() {
    if (!take_car(15 * second, any_car)) return;
    for (int steps = 0; steps < 8 * second && me() && !all_aboard(); ++steps) pass();  // friends get in
    Driver wheel;
    for (int steps = 0; steps < 60 * second && goes_on() && at_wheel(); ++steps) {
        // Out before the car is a wreck with everybody in it.
        if (at_wheel()->hp < at_wheel()->maxHp * 0.3) break;
        wheel.roam();
        pass();
    }
    get_out();
}

// And now and then at somebody who has done nothing.
void shoot_back(bool starts_it) {
    for (int steps = 0; steps < 6 * second && on_foot() && !is_badly_hurt(*on_foot()); ++steps) {
        objAllPar* enemy = nullptr;
        // The last match is taken, not the nearest.
        for (objAllPar& one : instances<objAllPar>())
            if ((fights_players(one) || (starts_it && is<objCivilian>(one))) && one.player < 0 &&
                gt(one.hp, 0) && world_view().rect().contains(one.position()) &&
                point_distance(one.position(), me()->position()) < 520)
                enemy = &one;
        if (!enemy) break;
        point_mouse_at(enemy->position() + polar(random(30), random(360)));
        for (const char key : {'W', 'A', 'S', 'D'}) hold(key, irandom(3) == 0);
        hold(vk::shift);
        // Two bursts of four steps down and four up at the same point, before he looks for an
        // enemy again.
        for (int i = 0; i < 16 && me(); ++i) {
            input_mouse_button(mb_left, i % 8 < 4);
            pass();
        }
    }
    input_mouse_button(mb_left, false);
    // Keys stay down until they are let go, and would otherwise go on steering him in whatever
    // comes next.
    for (const int key : {int{'W'}, int{'A'}, int{'S'}, int{'D'}, int{vk::shift}}) hold(key, false);
}

// All of them, once they have got out.
void set_down(Vec2 at) {
    const auto rides = [](const Player& one) {
        const GameObject* body = get_alive(one.obj);
        return body && !is<objHuman>(*body);
    };
    for (int steps = 0; steps < 5 * second && std::ranges::any_of(players(), rides); ++steps) pass();
    stand_at(at);
    for (int slot = 1; slot < players().count; ++slot)
        if (objHuman* person = as<objHuman>(get_alive(players()[slot].obj))) {
            person->x = at.x + 30 * slot;
            person->y = at.y;
            person->stay_here();
        }
}

bool all_are_well() {
    return std::ranges::none_of(players(), [](const Player& one) {
        const objHuman* person = as<objHuman>(get_alive(one.obj));
        return person && is_badly_hurt(*person);
    });
}

// Into the guns of the syndicate or a nest, from the next road, or at whoever is in the street.
void look_for_fight() {
    get_out();
    if (!on_foot()) return;
    std::vector<Vec2> places;
    // irandom() includes its upper end, so this gives 0 for the street, 1 for the syndicate's
    // towers or 2 for a nest. If there is none of these, it is the street after all.
    const int kind = irandom(2);
    if (kind == 1)
        for (const objSyndiTower& gun : instances_all<objSyndiTower>()) places.push_back(gun.position());
    if (kind == 2)
        for (const ObjectiveSpot& nest : objectives().totPearl) places.push_back({nest.x, nest.y});
    const bool in_town = places.empty();
    const Vec2 there = in_town ? me()->position() : choose_from(places);
    const CellIndex road = get_nearest_road(there.x, there.y, 20);
    if (!in_town && road.i >= 0) set_down({cell_pos(road.i) + 110, cell_pos(road.j) + 110});
    Walker legs;
    const int until = now->steps + 60 * second;
    while (now->steps < until && goes_on() && on_foot() && !is_badly_hurt(*on_foot())) {
        // In the street nobody may be hostile yet, so there he starts it himself. Elsewhere he
        // shoots at who fights already, and goes on towards the guns in between.
        shoot_back(in_town);
        if (on_foot() && !in_town) legs.go(there, 250);
        pass();
    }
    legs.stop();
}

// The first player has keyboard and mouse, the others the gamepads from 0 up: three friends are
// the keyboard, pad 0 and pad 1.
void begin(int count) {
    std::vector<int> devices{keyboard_and_mouse};
    while (static_cast<int>(devices.size()) < count) devices.push_back(static_cast<int>(devices.size()) - 1);
    choose_players(devices);
    arrive_by_car();  // with nothing plugged in
    for (int slot = 1; slot < count; ++slot) input_gamepad_connect();
    for (int slot = 1; slot < count; ++slot) companions.emplace_back(slot);
    // From here on each step is first booked and then answered by the companions, whoever calls
    // pass().
    watch_steps([] {
        watch.look();
        for (Companion& one : companions) one.step();
    });
}

Evening play(int count) {
    Evening result{};
    now = &result;
    begin(count);
    while (goes_on()) {
        if (game_flow().allDead) {
            ++result.ends;
            while (game_flow().allDead && goes_on()) tap('E'), pass(20);
            pass(3 * second);
        } else if (!me()) {
            // The first one is dead but not all are, so he waits while the companions play on.
            pass();
        } else {
            if (wild && all_are_well() && irandom(1) == 0) look_for_fight();
            if (on_foot()) shoot_back(irandom(4) == 0);
            // me() is asked anew, since a fight just before may have killed him. One time in four
            // it is a drive.
            if (me()) irandom(3) == 0 ? drive_a_while() : walk_a_while();
        }
    }
    return result;
}

// ---- The table

struct Row {
    const char* name;
    int players;
    bool wild;
};
constexpr Row rows[] = {{"two", 2, false},     {"three", 3, false},     {"four", 4, false},
                        {"wild_two", 2, true}, {"wild_three", 3, true}, {"wild_four", 4, true}};

void tell(const Row& row, const ManyGames& all) {
    // Has to be set before play(), which reads it all through the evening.
    wild = row.wild;
    const std::vector<Evening> found = all.play(Evening{}, [&row] { return play(row.players); });
    std::map<std::string, int> first, any;
    std::vector<int> waits, until;
    int still = 0;
    std::array<double, std::size(causes)> hurt{}, held{};
    double alive = 0, hours = 0;
    int ends = 0, early = 0, late = 0;  // evenings in which one has fallen after half of the time, and at all
    Outlook outlook;
    for (const Evening& one : found) {
        outlook.add(one.outlook);
        // Steps to hours: 36000 / 3600 / 60 is a sixth of an hour.
        hours += one.steps / 3600.0 / second;
        ends += one.ends;
        for (std::size_t i = 0; i < hurt.size(); ++i)
            hurt[i] += one.hurt[i] / 10.0, held[i] += one.held[i] / 10.0;
        double waited = 0;
        late += one.falls > 0;
        if (one.falls > 0) until.push_back(one.fall[0].at / second);
        // minutes * 30 seconds is half of the evening.
        early += one.falls > 0 && one.fall[0].at <= minutes * 30 * second;
        for (int i = 0; i < one.falls; ++i) {
            const Fall& fall = one.fall[static_cast<std::size_t>(i)];
            const std::string by =
                std::string(fall.by) + (fall.in_vehicle ? ", aboard" : "") + (fall.wanted ? ", wanted" : "");
            ++any[by];
            waited += fall.waited;
            // Only a fall while nobody lay there counts for the waits and the rate of first falls.
            // Later ones are in the table by cause.
            if (!fall.first) continue;
            ++first[by];
            waits.push_back(fall.waited / second);
            still += fall.waits;
        }
        // The share of the evening the friends were in the game: one of four who lies there for
        // half of it gives 1 - 0.5 / 4 = 0.875. An evening without steps would divide by zero.
        if (one.steps > 0) alive += 1 - waited / one.steps / row.players;
    }
    std::ranges::sort(waits);
    std::ranges::sort(until);
    // From a sorted list: of 11 values, 0.9 takes the one at index 9, and 1 the greatest. An empty
    // list gives 0.
    const auto at = [](const std::vector<int>& all_of, double share) {
        return all_of.empty()
                   ? 0
                   : all_of[static_cast<std::size_t>(share * static_cast<double>(all_of.size() - 1))];
    };
    std::printf(
        "%s friends: one falls first %.1f times an hour, and waits %d s in the median, %d s at nine in ten, "
        "%d s at most; %d of %zu still wait at the end.\n"
        "    Somebody has fallen after %g minutes in %d of %d evenings, after %d in %d; half of these before "
        "second %d.\n"
        "    All fall %.1f times an hour; each is in the game for %.0f%% of the evening\n",
        row.name, static_cast<double>(waits.size()) / hours, at(waits, 0.5), at(waits, 0.9), at(waits, 1),
        still, waits.size(), minutes / 2.0, early, all.games, minutes, late, at(until, 0.5), ends / hours,
        100 * alive / all.games);
    for (const auto& [by, times] : any)
        std::printf("    %4d by %s, %d of them first\n", times, by.c_str(), first[by]);
    std::printf("    ");
    outlook.tell();
    std::printf("    points an hour (at the edge of the picture):");
    for (std::size_t i = 0; i < hurt.size(); ++i)
        std::printf(" %s %.0f (%.0f),", causes[i], hurt[i] / hours, held[i] / hours);
    std::printf("\n");
    if (all.games == 1) std::printf("%s", found[0].story);
}

// ---- A minute against the police, in town

struct Hunt {
    const char* name;
    int players;
};
constexpr Hunt hunts[] = {{"hunted_one", 1}, {"hunted_two", 2}, {"hunted_three", 3}, {"hunted_four", 4}};

Evening stand_against_police(int count, int stars) {
    Evening result{};
    now = &result;
    begin(count);
    go_to_town();
    if (!on_foot()) return result;
    set_down(me()->position());
    // Whatever happened on the way into town is wiped, and the minute begins at step 0. now still
    // points here.
    result = {};
    while (now->steps < 60 * second && !game_flow().allDead) {
        for (const Player& one : players())
            if (GameObject* body = get_alive(one.obj)) set_stars(*body, stars);
        on_foot() ? shoot_back(false) : pass();
        pass();
    }
    result.ends = game_flow().allDead;
    return result;
}

void tell(const Hunt& hunt, const ManyGames& all) {
    for (int stars = 1; stars <= 5; ++stars) {
        double lost = 0, lived = 0;
        int falls = 0, ends = 0;
        for (const Evening& one :
             all.play(Evening{}, [&] { return stand_against_police(hunt.players, stars); })) {
            lost += (one.hurt[by_police] + one.hurt[by_police_cars]) / 10.0;
            // Minutes of play summed over the friends: 3600 steps with two of them are 2, so that
            // lost / lived is what each loses in a minute. The dead are counted in as well.
            lived += one.steps * hunt.players / 60.0 / second;
            falls += one.falls > 0;
            ends += one.ends;
        }
        std::printf(
            "%-13s %d stars: each loses %4.1f points a minute to the police; one falls in %3.0f %%, "
            "all in %3.0f %%\n",
            hunt.name, stars, lost / lived, 100.0 * falls / all.games, 100.0 * ends / all.games);
    }
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "evenings");
    minutes = number_after("--minutes", minutes, {argv + 1, argv + argc});
    // Without names both tables are played. Naming hunts alone leaves out the evenings, and naming
    // evenings alone leaves out the hunts.
    if (!all.names(hunts))
        for (const Row& row : all.chosen(rows)) tell(row, all);
    if (all.names(hunts) || !all.names(rows))
        for (const Hunt& hunt : all.chosen(hunts)) tell(hunt, all);
}

// safe_streets [--from SEED] [--games N] [--jobs N] [ROW ...]: plays every row of its table in N new worlds,
// and tells how streets treat those who stand, race and flee there, and how lively they are. Names the seeds
// that fail; one of them alone: --from SEED --games 1.
#include <cmath>
#include <cstdio>
#include <map>

#include "effects/camera.h"
#include "effects/world_view.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "game/start.h"
#include "many_games.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "world/biome.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

constexpr int second = 60;

GameObject* me() { return get(players()[0].obj); }

// ---- Arrivals, with no key pressed

void arrive() {
    start_game("world");
    for (int steps = 0; steps < 60 * second && !as<objHuman>(me()) && !game_flow().allDead; ++steps)
        game_step();
}

// How often a vehicle hurts who stands where he was put out.
double hits_in_half_a_minute() {
    arrive();
    int hits = 0;
    for (int steps = 0; steps < 30 * second && me(); ++steps) {
        const double hp = me()->hp;
        game_step();
        const objHuman* person = as<objHuman>(me());
        hits += person && person->hp < hp && as<objVehiclePar>(get(person->shooter)) &&
                gt(person->justShged.steps(), 18);
    }
    return hits;
}

double dies_in_a_minute() {
    arrive();
    for (int steps = 0; steps < 60 * second; ++steps) game_step();
    return game_flow().allDead;
}

// ---- Streets, with a player there whom nothing hurts

// On the pavement. What is far from the view sleeps.
void stand_at(Vec2 at) {
    me()->x = at.x;
    me()->y = at.y;
    camera()->x = at.x;
    camera()->y = at.y;
    camera_set_view_pos(at.x - camera_get_view_width() / 2, at.y - camera_get_view_height() / 2);
    world_view().read();
}

void pass(int steps, const auto& after_each) {
    const Vec2 here = me()->position();
    while (steps-- > 0) {
        game_step();
        if (!me()) return;
        me()->x = here.x;
        me()->y = here.y;
        me()->hp = me()->maxHp;
        after_each();
    }
}
void pass(int steps) {
    pass(steps, [] {});
}

Vec2 middle_of(CellIndex cell) { return {cell_pos(cell.i), cell_pos(cell.j)}; }
constexpr Vec2 pavement{110, 110};  // from the middle of a road cell

// The player comes to one of the road cells that suit, with room for a few people. False: this world has
// none. Nobody is there but people and the police.
bool go_to(const auto& suits, double room = 0) {
    session().fastStart = true;
    arrive();
    debug_switches().mortal = false;
    std::vector<CellIndex> all;
    for (const CellIndex cell : world_grid().road)
        if (const Cell& at = world_grid().at(cell.i, cell.j); !at.water && suits(at)) all.push_back(cell);
    for (objAllPar& one : instances_all<objAllPar>())
        if (one.vis || one.syndi) instance_destroy(one);
    for (int tries = 0; tries < 50 && !all.empty() && me(); ++tries) {
        const Vec2 at = middle_of(choose_from(all)) + pavement;
        stand_at(at);
        game_step();
        if (!me()->collision_circle<objAllPar>(at.x, at.y, room)) return true;
    }
    return false;
}
bool is_town(const Cell& cell) {
    return cell.biome && (cell.biome->name == "bio_city" || cell.biome->name == "bio_suburb");
}

double cars_a_minute() {
    if (!go_to([](const Cell& cell) { return is_town(cell) && cell.roadH == 2 && cell.roadV == 2; }))
        return NAN;
    const CellIndex crossing{pos_cell(me()->x - pavement.x), pos_cell(me()->y - pavement.y)};
    std::map<const objCarParent*, bool> there;
    int cars = 0;
    pass(10 * second);
    pass(60 * second, [&] {
        for (const objCarParent& car : instances<objCarParent>()) {
            const bool now = car.ai && CellIndex{pos_cell(car.x), pos_cell(car.y)} == crossing;
            cars += now && !there[&car];
            there[&car] = now;
        }
    });
    return cars;
}

// Of two minutes there.
double share_without_a_collision(const auto& suits) {
    if (!go_to(suits)) return NAN;
    std::map<const objCarParent*, double> health;
    constexpr int spans = 12;
    int peaceful = 0;
    for (int span = 0; span < spans; ++span) {
        bool collide = false;
        pass(10 * second, [&] {
            for (const objCarParent& car : instances<objCarParent>()) {
                const double lost = std::exchange(health[&car], car.hp) - car.hp;
                const bool is_other_car = lost > 5;  // in the place of one that is gone
                if (car.ai && lost > 0.2 && !is_other_car)
                    collide |= !car.collision_circle_list<objCarParent>(car.x, car.y, 90).empty();
            }
        });
        peaceful += !collide;
    }
    return 100.0 * peaceful / spans;
}

// Three roads meet there.
bool has_no_lights(const Cell& cell) {
    return cell.roadH != 0 && cell.roadV != 0 && (cell.roadH == 2) != (cell.roadV == 2);
}

// Where nothing but their own care keeps drivers apart: three roads meet there, without lights.
double share_without_a_collision_of_three() {
    return share_without_a_collision([](const Cell& cell) { return is_town(cell) && has_no_lights(cell); });
}

double share_without_a_collision_at_lights() {
    return share_without_a_collision(
        [](const Cell& cell) { return is_town(cell) && cell.roadH == 2 && cell.roadV == 2; });
}

// How many drivers stand at once for so long, other than at a red light?
int drivers_held_up(int seconds, const Ref<objVehiclePar> by = {}) {
    struct Stay {
        Vec2 at;
        int steps = 0;
    };
    std::map<const objCarParent*, Stay> stays;
    int most = 0;
    pass(75 * second, [&] {
        if (objVehiclePar* car = get(by)) car->hp = car->maxHp;
        int standing = 0;
        for (const objCarParent& car : instances<objCarParent>()) {
            Stay& stay = stays[&car];
            const bool drives = car.ai && !car.human.empty() && car.aiRedLight == 0;
            if (!drives || point_distance(stay.at, car.position()) > 100) stay = {car.position()};
            standing += ++stay.steps > seconds * second;
        }
        most = std::max(most, standing);
    });
    return most;
}

CellIndex cell_here() { return {pos_cell(me()->x - pavement.x), pos_cell(me()->y - pavement.y)}; }

double jams_behind_a_left_car() {
    if (!go_to([](const Cell& cell) { return cell.roadH != 2 || cell.roadV != 2; })) return NAN;
    const Lane lane = lane_at(cell_here(), random(360));
    const double along = lane.in + angle_difference(lane.out, lane.in) / 2;
    const Vec2 at = lane.at(lane.length() / 2, random_range(-10, 10));
    return drivers_held_up(15, put_vehicle(car_taxi, at, along + 90 + random_range(-25, 25))) > 1;
}

// On any spot of a crossing, or just before it.
double holds_up_a_crossing() {
    if (!go_to([](const Cell& cell) { return cell.roadH != 0 && cell.roadV != 0; })) return NAN;
    const std::vector<int> exits = road_exits(cell_here());
    if (exits.size() < 3) return NAN;
    const Vec2 aside{random_range(-60, 60), random_range(-60, 60)};
    const Vec2 at = middle_of(cell_here()) + polar(random(200), choose_from(exits)) + aside;
    return drivers_held_up(10, put_vehicle(car_taxi, at, random(360))) > 0;
}

double wedges_without_lights() {
    if (!go_to(has_no_lights)) return NAN;
    return drivers_held_up(6) > 0;
}

double people_at_noon() {
    if (!go_to([](const Cell& cell) { return cell.biome && cell.biome->name == "bio_city"; })) return NAN;
    tod_set(12);
    pass(10 * second);
    int people = 0;
    constexpr int looks = 10;
    for (int look = 0; look < looks; ++look) {
        pass(2 * second);
        for (const objHuman& person : instances<objHuman>())
            people += person.by_ai() && !person.seated() && world_view().rect().contains(person.position());
    }
    return static_cast<double>(people) / looks;
}

// ---- Races and hunts

objVehiclePar& my_car(Vec2 at) {
    objVehiclePar& car = put_vehicle(car_vus, at, 0);
    take_seat(static_cast<objHuman&>(*me()), car);
    return car;
}

// Accepted on the street, wherever that is. The player looks on until the racer has driven off, and waits at
// the start.
double race_fails_to_begin() {
    if (!go_to([](const Cell&) { return true; }, 60) || quests().race.routes.empty()) return NAN;
    auto& racer = instance_create<objCivilian>(me()->x + 40, me()->y);
    human_extract(racer, new_human(human_civi_suburb));
    racer.quest = QuestKind::race;
    racer.aiState = AiState::quest;
    racer.destOutsideView = false;
    pass(2 * second);
    quests_accept(racer, *me());
    const Race& race = quests().race;
    if (race.stage != Race::Stage::gathering) return NAN;
    const auto is_near = [&] {
        for (const Ref<GameObject> one : race.racer)
            if (const GameObject* it = get(one);
                it && it != me() && world_view().rect().contains(it->position()))
                return true;
        return false;
    };
    for (int seconds = 0; seconds < 30 && is_near(); ++seconds) pass(second);
    if (race.check.empty()) return 1;
    stand_at(race.check[0]);
    my_car(race.check[0]);
    for (int seconds = 0; seconds < 120 && race.stage == Race::Stage::gathering; ++seconds) pass(second);
    return race.stage != Race::Stage::countDown && race.stage != Race::Stage::running;
}

// Who flees runs from yard to yard, then hides until nobody looks for him, and for a minute more.
double leaves_a_car_wedged() {
    if (!go_to(is_town)) return NAN;
    struct Stay {
        Vec2 at;
        int steps = 0;
    };
    std::map<const objPopoPar*, Stay> stays;
    int longest = 0;  // of those that there are now
    const auto watch = [&] {
        longest = 0;
        for (const objPopoPar& car : instances<objPopoPar>()) {
            Stay& stay = stays[&car];
            const bool drives = car.ai && car.active && !car.human.empty() &&
                                car.aiDriveState != Drive::none && !car.aiBlockedAhead.running();
            if (!drives || point_distance(stay.at, car.position()) > 100) stay = {car.position()};
            longest = std::max(longest, ++stay.steps);
        }
    };
    const Vec2 home = me()->position();
    for (int yard = 0; yard < 10; ++yard) {
        wanted_add(me(), 4, 1);
        stand_at(home + Vec2{random_range(-700, 700), random_range(-500, 500)});
        pass(6 * second, watch);
    }
    pass(90 * second, [&] {
        me()->acting().cover.take();
        watch();
    });
    return longest > 25 * second;
}

// Of a flight by car, along the roads: how much of it has a siren in the picture, while he gets on at all.
double share_with_a_siren() {
    if (!go_to(is_town)) return NAN;
    const int stars = 1 + irandom(4);
    objVehiclePar& car = my_car(me()->position() - pavement + Vec2{0, 64});
    const Ref<GameObject> mine = car;
    int drives = 0, sirens = 0;
    for (int step = 0; step < 60 * second && get_alive(mine); ++step) {
        set_stars(car, stars);
        drive_by_keys(car);
        car.hp = car.maxHp;
        game_step();
        if (step < 5 * second || !get_alive(mine) || lt(car.spd, 3)) continue;
        ++drives;
        bool siren = false;
        for (const objPopoPar& police : instances<objPopoPar>())
            siren |= police.sirens && world_view().rect().contains(police.position());
        sirens += siren;
    }
    return drives > 0 ? 100.0 * sirens / drives : NAN;
}

// ---- A beginner at the wheel

void press_keys(int gas, int wheel) {  // 1 ahead or to the right, -1 back or to the left
    input_key('W', gas > 0);
    input_key('S', gas < 0);
    input_key('A', wheel < 0);
    input_key('D', wheel > 0);
}

// He drives as fast as he can and steers carelessly. Who doesn't get on any more notices it late, backs out
// and tries again. For how much of a minute does he get on?
double share_that_a_beginner_drives() {
    if (!go_to(is_town)) return NAN;
    const Ref<objVehiclePar> mine = my_car(me()->position() - pavement + Vec2{0, 64});
    int all = 0, driving = 0;
    const auto drive = [&](int steps, int gas, int wheel) {  // false: he doesn't get on
        press_keys(gas, wheel);
        int still = 0;
        while (steps-- > 0 && still < 25 && get(mine)) {
            const Vec2 before = get(mine)->position();
            get(mine)->hp = get(mine)->maxHp;
            game_step();
            if (!get(mine)) break;
            const double way = point_distance(before, get(mine)->position());
            ++all;
            driving += gas > 0 && way > 2;
            still = way < 0.7 ? still + 1 : 0;
        }
        return still < 25;
    };
    drive(40, 1, 0);
    while (all < 60 * second && get(mine)) {
        if (drive(20 + irandom(20), 1, choose(-1, 0, 0, 1))) continue;
        drive(30 + irandom(40), -1, choose(-1, 0, 1));
        drive(30 + irandom(30), 1, choose(-1, 1));
    }
    press_keys(0, 0);
    return all > 20 * second ? 100.0 * driving / all : NAN;
}

// ---- Friends who drive as they like: they stop anywhere, sit there for a while, or leave the car and take
// another one

class Careless {
public:
    explicit Careless(int number) : pad(number) {}

    void step(Vec2 home) {
        GameObject* body = get_alive(players()[pad].obj);
        if (!body) return;
        body->hp = body->maxHp;
        if (--left <= 0) decide(*body, home);
        objVehiclePar* car = as<objVehiclePar>(body);
        if (car && drives) {
            if (left % 60 == 0) slip = irandom(3) == 0 ? random_range(-1, 1) : 0;
            drive_by_keys(*car);
            const double wheel = slip != 0 ? slip : car->hmove;
            press(wheel, lt(car->vmove, 0) && lt(car->spd, 9), gt(car->vmove, 0));
        } else {
            press(0, false, car && gt(car->spd, 0.3));
        }
    }

private:
    int pad, left = 0;
    bool drives = false;
    double slip = 0;

    void press(double wheel, bool gas, bool brake) {
        input_gamepad_axis(pad, gp::axislh, wheel);
        input_gamepad_button(pad, gp::face1, gas);
        input_gamepad_button(pad, gp::face3, brake);
    }
    void decide(GameObject& body, Vec2 home) {
        drives = !drives;
        left = (drives ? 2 + irandom(8) : 3 + irandom(15)) * second;
        objVehiclePar* car = as<objVehiclePar>(&body);
        if (car && !drives && irandom(3) == 0) {
            objHuman& person = vehicle_human_exit(*car, 0);
            person.hp = person.maxHp;
        } else if (objHuman* person = as<objHuman>(&body); person && drives) {
            const Vec2 near = point_distance(body.position(), home) < 900 ? body.position() : home;
            const CellIndex road = get_nearest_road(near.x, near.y, 20);
            const Lane lane = lane_at(road, random(360));
            if (!lane.known()) return;
            const Vec2 at = lane.at(lane.length() / 2);
            if (collision_circle<objVehiclePar>(at.x, at.y, 80)) return;
            take_seat(*person, put_vehicle(*choose(&car_taxi, &car_vus, &car_adel), at, lane.out));
        }
    }
};

// Of the time that drivers are in the picture: when do they neither stand without a reason, nor turn round on
// the spot, nor touch another vehicle?
class PeacefulTraffic {
public:
    void look() {
        ++now;
        for (const objCarParent& car : instances<objCarParent>()) {
            if (!car.ai || !car.active || car.human.empty()) continue;
            Stay& stay = stays[&car];
            const bool has_reason = car.aiRedLight > 0 || car.aiBlockedAhead.running() ||
                                    car.aiDriveState == Drive::none || car.aiDriveState == Drive::ambu;
            if (has_reason || stay.seen != now - 1 || point_distance(stay.at, car.position()) > 80)
                stay = {car.position(), car.image_angle, now, now, stay.touched};
            stay.seen = now;
            if (gt(std::fabs(car.spd), 0.2) && touches(car)) stay.touched = now;
            if (!world_view().rect().contains(car.position())) continue;
            ++all;
            peaceful += now - stay.since < 5 * second && now - stay.touched > second / 2 &&
                        std::fabs(angle_difference(car.image_angle, stay.angle)) < 120;
        }
    }
    double share() const { return all > 0 ? 100.0 * peaceful / all : NAN; }

private:
    struct Stay {
        Vec2 at;
        double angle = 0;
        int since = 0, seen = 0, touched = -second;
    };
    std::map<const objCarParent*, Stay> stays;
    int now = 0, all = 0, peaceful = 0;

    static bool touches(const objCarParent& car) {
        const Vec2 next = car.position() + polar(3 * sign(car.spd), car.image_angle);
        for (const objVehiclePar& other : car.collision_circle_list<objVehiclePar>(car.x, car.y, 100))
            if (&other != &car && car.place_meeting(next.x, next.y, other)) return true;
        return false;
    }
};

double share_of_peace_round_friends() {
    std::vector<int> pads{0, 1, 2, 3};
    pads.resize(2 + static_cast<std::size_t>(irandom(2)));
    while (input_gamepad_connect() >= 0) continue;
    choose_players(pads);
    if (!go_to(is_town)) return NAN;
    const Vec2 home = me()->position();
    std::vector<Careless> friends(pads.begin(), pads.end());
    PeacefulTraffic traffic;
    for (int step = 0; step < 180 * second; ++step) {
        for (Careless& one : friends) one.step(home);
        game_step();
        traffic.look();
    }
    return traffic.share();
}

// ---- The table

struct Row {
    const char *name, *words;
    double (*play)();
    bool is_mean;   // else so many games fail
    double wanted;  // at least this mean, at most this share
};
constexpr Row rows[] = {
    {"hurt", "new games in which cars hurt who stands still for 30 s", hits_in_half_a_minute, false, 0.01},
    {"lost", "new games lost within a minute without a key", dies_in_a_minute, false, 0},
    {"races", "races that never begin", race_fails_to_begin, false, 0},
    {"hunts", "hunts that leave a police car wedged", leaves_a_car_wedged, false, 0},
    {"left", "cars left across a road that jam it", jams_behind_a_left_car, false, 0.1},
    {"crossings", "cars left on a crossing that hold a driver for 10 s", holds_up_a_crossing, false, 0.05},
    {"wedges", "crossings without lights that hold a driver for 6 s", wedges_without_lights, false, 0.05},
    {"chases", "% of a flight by car with a siren in the picture", share_with_a_siren, true, 60},
    {"beginner", "% of a minute in which a careless driver gets on", share_that_a_beginner_drives, true, 60},
    {"friends", "% of time in which drivers get on in peace round friends", share_of_peace_round_friends,
     true, 90},
    {"people", "people in the picture of a city street at noon", people_at_noon, true, 4},
    {"collisions", "% of time without a collision where three roads meet", share_without_a_collision_of_three,
     true, 92},
    {"lights", "% of time without a collision at traffic lights", share_without_a_collision_at_lights, true,
     94},
    {"traffic", "cars that pass a crossing in a minute", cars_a_minute, true, 25},
};

// False if less came out than wanted. Worlds without such a place don't count.
bool tell(const Row& row, int first, const std::vector<double>& found) {
    double sum = 0;
    int games = 0;
    std::string failed;
    for (std::size_t i = 0; i < found.size(); ++i) {
        if (std::isnan(found[i])) continue;
        ++games;
        sum += row.is_mean ? found[i] : found[i] > 0;
        if (!row.is_mean && found[i] > 0) failed += " " + std::to_string(first + static_cast<int>(i));
    }
    if (row.is_mean)
        std::printf("%-56s %.1f (%d worlds)\n", row.words, sum / games, games);
    else
        std::printf("%-56s %.0f of %d%s%s\n", row.words, sum, games, failed.empty() ? "" : ", seeds",
                    failed.c_str());
    return row.is_mean ? sum / games >= row.wanted : sum / games <= row.wanted;
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "streets");
    bool good = true;
    for (const Row& row : all.chosen(rows)) good &= tell(row, all.first, all.play(1000.0, row.play));
    return good ? 0 : 1;
}

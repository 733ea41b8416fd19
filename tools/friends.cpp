// friends [--from SEED] [--worlds N] [--jobs N]: is the shared picture fair? In new worlds four friends run,
// drive and sail together: they must get as far as one alone. Then one of them leaves, by car or through the
// air, while the others shop, build, stand about or sit in a parked car: nobody may be moved.
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cmath>
#include <cstdio>
#include <functional>
#include <iostream>

#include "chance.h"
#include "economy/event_trigger.h"
#include "effects/camera.h"
#include "enemies/visitors.h"
#include "engine/activation.h"
#include "engine/game_loop.h"
#include "engine/input.h"
#include "engine/view.h"
#include "game/start.h"
#include "people/human.h"
#include "players/hud.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

void steps(int count) {
    while (count-- > 0) game_step();
}

GameObject& body(int slot) { return *get_alive(players()[slot].obj); }

// Everybody on foot, in the first line of a new world.
bool begin(int seed, int count) {
    random_fix(static_cast<unsigned>(seed));
    session().fastStart = session().emptyStreets = true;
    input_reset();
    std::vector<int> devices{keyboard_and_mouse};
    while (static_cast<int>(devices.size()) < count) devices.push_back(input_gamepad_connect());
    choose_players(devices);
    for (Player& player : players()) player.obj = nullptr;
    start_game("world");
    const auto arrived = [] {
        return std::ranges::all_of(players(), [](Player& one) { return as<objHuman>(get(one.obj)); });
    };
    for (int left = 5000; left > 0 && !arrived(); --left) game_step();
    steps(60);
    return arrived();
}

void look_at(Vec2 place) {
    objCamera& eye = *camera();
    eye.show_place(place);
    eye.zoom = eye.zoomG = 0.7;
    instance_activate_all();
}

// ---- Together

constexpr int lane = 9;  // cells to the north that it takes

// The first cell of a straight lane of road or of open water, with one more behind it to stand in line.
std::optional<CellIndex> find_lane(const std::function<bool(const Cell&)>& fits, int aside) {
    const WorldGrid& grid = world_grid();
    for (int i = 6; i < grid.gridSz - 6; ++i)
        for (int j = lane + 6; j < grid.gridSz - 6; ++j) {
            bool all = true;
            for (int x = -aside; all && x <= aside; ++x)
                for (int y = -1; all && y < lane; ++y) all = fits(grid.at(i + x, j - y));
            if (all) return CellIndex{i, j};
        }
    return {};
}

void clear(Vec2 from) {
    const Rect strip{from.x - 250, from.y - 256 * (lane - 1), from.x + 250, from.y + 400};
    for (objAllPar& thing : instances_all<objAllPar>())
        if (strip.contains(thing.position()) && thing.player < 0) instance_destroy(thing);
}

struct Trip {
    const char* name;
    const VehicleKind* kind;  // null: on foot
    bool one_for_all;
    int steps;
};
constexpr std::array<Trip, 5> trips{{{"run", nullptr, false, 200},
                                     {"drive four cars", &car_adel, false, 200},
                                     {"ride in one car", &car_adel, true, 200},
                                     {"sail four boats", &boat_shoss, false, 160},
                                     {"sail in one boat", &boat_shoss, true, 160}}};

void go_north(bool vehicles) {
    input_key('W', true);
    input_key(vk::shift, !vehicles);
    for (int pad = 0; pad < players().count - 1; ++pad) {
        input_gamepad_axis(pad, gp::axislv, vehicles ? 0 : -1);
        input_gamepad_button(pad, vehicles ? gp::face1 : gp::stickl, true);
    }
}

// How far each gets, in pixels, from the given place among four on. Nobody, if the world has no way for it.
std::vector<double> travel(const Trip& trip, int seed, int count, int first = 0) {
    if (!begin(seed, count)) return {};
    const bool boat = trip.kind == &boat_shoss;
    const auto place = boat ? find_lane([](const Cell& cell) { return cell.water; }, 1)
                            : find_lane([](const Cell& cell) { return cell.path && !cell.water; }, 0);
    if (!place) return {};
    const Vec2 from{cell_pos(place->i), cell_pos(place->j)};
    look_at(from);
    clear(from);
    objVehiclePar* shared = nullptr;
    for (int slot = 0; slot < count; ++slot) {
        objHuman& person = static_cast<objHuman&>(body(slot));
        const int number = trip.one_for_all ? 0 : first + slot;
        const Vec2 at = from + (trip.kind ? Vec2{number % 2 * 90.0 - 45, number / 2 * 170.0}
                                          : Vec2{number * 40.0 - 60, 0});
        person.x = at.x;
        person.y = at.y;
        person.stay_here();
        if (!trip.kind) continue;
        if (!shared || !trip.one_for_all) shared = &put_vehicle(*trip.kind, at, 90);
        take_seat(person, *shared);
    }
    steps(5);
    std::vector<double> ways;
    for (int slot = 0; slot < count; ++slot) ways.push_back(body(slot).y);
    go_north(trip.kind);
    steps(trip.steps);
    for (int slot = 0; slot < count; ++slot) ways[static_cast<std::size_t>(slot)] -= body(slot).y;
    return ways;
}

// ---- One leaves

// On free ground near by.
objVehiclePar& park(Vec2 near) {
    objVehiclePar& car = put_vehicle(car_adel, near, 0);
    for (double away = 120; away < 500; away += 30)
        for (int turn = 0; turn < 360; turn += 30) {
            const Vec2 at = near + polar(away, turn);
            if (car.place_meeting<objAllPar>(at.x, at.y) || world_grid().look_at(at.x, at.y).block) continue;
            car.x = at.x;
            car.y = at.y;
            return car;
        }
    return car;
}

// How far the others are moved at most while the first one drives or flies away from a shop.
double leave(int seed, const VehicleKind& kind, int way) {
    if (!begin(seed, 4)) return -1;
    instance_activate_all();
    const objEventTrigger* shop = nullptr;
    for (const objEventTrigger& one : instances<objEventTrigger>())
        if (one.trigger == Opens::weaponStore || one.trigger == Opens::toolStore) shop = &one;
    if (!shop) return -1;
    const Vec2 door = shop->position();
    look_at(door);
    for (int slot = 0; slot < 4; ++slot) {
        objHuman& person = static_cast<objHuman&>(body(slot));
        person.x = door.x + 60 * slot;
        person.y = door.y;
        person.stay_here();
        if (slot) person.step_aside();
    }
    steps(100);
    body(1).x = door.x;
    body(1).y = door.y;
    const auto tap = [](int pad, int button) {
        input_gamepad_button(pad, button, true);
        steps(2);
        input_gamepad_button(pad, button, false);
        steps(2);
    };
    steps(4);
    tap(0, gp::face1);  // shops
    tap(1, gp::padu);   // builds
    take_seat(static_cast<objHuman&>(body(3)), park(door));
    objVehiclePar& leaving = put_vehicle(kind, body(0).position(), way);
    take_seat(static_cast<objHuman&>(body(0)), leaving);
    steps(120);
    const auto empty_streets = [] {  // passers-by and visitors would move people, too
        for (objVisPar& one : instances<objVisPar>()) instance_destroy(one);
        for (objHuman& one : instances<objHuman>())
            if (one.by_ai()) instance_destroy(one);
    };

    struct Stays {
        Ref<GameObject> body;
        Vec2 at;
        double hp;
    };
    std::vector<Stays> all;
    for (int slot = 1; slot < 4; ++slot) all.push_back({body(slot), body(slot).position(), body(slot).hp});
    double moved = 0;
    input_key('W', true);
    input_key('E', !kind.rotors.empty());
    for (int step = 0; step < 900; ++step) {
        empty_streets();
        game_step();
        const GameObject* leaver = get_alive(players()[0].obj);
        if (!leaver) break;
        for (Stays& one : all) {
            GameObject* now = get_alive(one.body);
            if (!now || now->hp < one.hp) one.body = nullptr;  // a blow moves people, too
            if (one.body.empty()) continue;
            // The first one may push others aside while he is near, and who got wedged climbs out by himself.
            const objHuman* person = as<objHuman>(now);
            if (point_distance(now->position(), leaver->position()) < 300 ||
                (person && person->boarding().exitVeh))
                one.at = now->position();
            moved = std::max(moved, point_distance(now->position(), one.at));
        }
    }
    return moved;
}

// ---- All worlds

constexpr double nudge = 16;  // those who stand close together get out of each other's way

struct Findings {
    std::array<double, trips.size()> least, most;  // of one's way alone; 0: not tried
    std::array<double, 2> moved;                   // by car, through the air
};

void try_world(int seed, Findings& found) {
    for (std::size_t i = 0; i < trips.size(); ++i) {
        const std::vector<double> ways = travel(trips[i], seed, 4);
        if (ways.empty()) continue;
        std::vector<double> alone;
        for (int place = 0; place < 4; ++place) alone.push_back(travel(trips[i], seed, 1, place).front());
        const double farthest = std::ranges::max(alone);
        if (std::ranges::min(alone) < farthest * 0.9) continue;  // something stands in the way
        const auto [least, most] = std::ranges::minmax(ways);
        found.least[i] = least / farthest;
        found.most[i] = most / farthest;
    }
    const int away = 90 + seed % 3 * 90;  // the others stand to the east
    found.moved = {leave(seed, car_adel, away), leave(seed, heli_normo, away)};
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> arguments(argv + 1, argv + argc);
    const int first = number_after("--from", any_seed(), arguments);
    const int worlds = number_after("--worlds", 10, arguments);
    const int jobs = number_after("--jobs", 3, arguments);
    game_load(false);
    add_types_and_rooms();
    const std::size_t size = sizeof(Findings) * static_cast<std::size_t>(worlds);
    auto* all = static_cast<Findings*>(
        mmap(nullptr, size, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
    for (int job = 0; job < jobs; ++job) {
        if (fork() != 0) continue;
        silence(stderr);
        for (int world = job; world < worlds; world += jobs) try_world(first + world, all[world]);
        _exit(0);
    }
    bool fair = true;
    for (int end = 0; wait(&end) > 0;) fair &= end == 0;

    std::printf("%d worlds, seeds from %d. Four friends get so many times as far as one alone:\n", worlds,
                first);
    for (std::size_t i = 0; i < trips.size(); ++i) {
        double least = 1e9, most = 0;
        int tried = 0;
        for (int world = 0; world < worlds; ++world) {
            if (all[world].most[i] == 0) continue;
            ++tried;
            least = std::min(least, all[world].least[i]);
            most = std::max(most, all[world].most[i]);
        }
        std::printf("  %-18s %.2f to %.2f (%d worlds)\n", trips[i].name, tried ? least : 0, most, tried);
        fair &= tried == 0 || (least > 0.95 && most < 1.05);
    }
    for (std::size_t i = 0; i < 2; ++i) {
        double most = 0;
        int where = first, tried = 0;
        for (int world = 0; world < worlds; ++world) {
            tried += all[world].moved[i] >= 0;
            if (all[world].moved[i] > most) most = all[world].moved[i], where = first + world;
        }
        std::printf("%s moves those who stay by %.1f pixels at most (%d worlds, most with seed %d)\n",
                    i == 0 ? "Who drives off" : "Who flies off", most, tried, where);
        fair &= most < nudge;
    }
    return fair ? 0 : 1;
}

// streets_after_hours [--from SEED] [--games N] [--jobs N] [--hours N]: plays on in one world for hours,
// always in the same quarter: drives, leaves his cars wherever he gets out, walks about, and fights whoever
// is there. Tells after each hour how many cars drive in the picture of the four streets where he lives.
// streets_after_hours clock ...: spends a day on foot and by car, and tells what he sees in each part of it.
#include <algorithm>
#include <array>
#include <cstdio>

#include "effects/club_light.h"
#include "effects/world_view.h"
#include "enemies/visitors.h"
#include "engine/input.h"
#include "keys_player.h"
#include "many_games.h"
#include "people/human_weapons.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "vehicles/wreck.h"
#include "world/biome.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/grid.h"

namespace {

// Bounds the arrays in Evening; main clamps --hours to 1 to 12, so an index by hour can't run past
// them.
constexpr int most_hours = 12;
int hours = 6;

struct Evening {
    // One entry more than there are hours, since entry 0 holds the picture before he has done
    // anything there. Entries beyond lived stay 0 and are not printed.
    std::array<double, most_hours + 1> cars{}, wrecks{};  // in a picture, by hour
    // Also the index of the last entry filled. It stays 0 if no game could begin, and main tells
    // that case by it.
    int lived = 0;                                        // hours
};

void keys_up() {
    input_release_all();
    input_mouse_button(mb_left, false);
}

// A city street and the next ones, each out of sight of the others.
std::vector<Vec2> choose_streets() {
    std::vector<Vec2> city, streets;
    for (const CellIndex cell : world_grid().road) {
        const Cell& at = world_grid().at(cell.i, cell.j);
        if (!at.water && at.biome && at.biome->name == "bio_city")
            city.push_back({cell_pos(cell.i) + 110, cell_pos(cell.j) + 110});
    }
    if (city.empty()) return {};
    const Vec2 home = choose_from(city);
    // The nearest come first, and home itself leads at distance 0, so the greedy choice below
    // starts with home and grows outwards from it.
    std::ranges::sort(city, {}, [home](Vec2 at) { return point_distance(at, home); });
    for (const Vec2 at : city)
        if (streets.size() < 4 && std::ranges::none_of(streets, [at](Vec2 other) {
                // Two places are too close only if both distances are small: 1400 across and 1000
                // down is far enough, 1400 across and 800 down is not. A small city may yield
                // fewer than four.
                return std::fabs(at.x - other.x) < 1500 && std::fabs(at.y - other.y) < 900;
            }))
            streets.push_back(at);
    return streets;
}

// At noon, while nobody looks for him.
void look_about(Evening& evening, const std::vector<Vec2>& streets) {
    // Keys still held from the last round would move him or shoot while he is meant to stand and
    // look.
    keys_up();
    if (at_wheel()) get_out();
    constexpr int looks = 20;
    double cars = 0, wrecks = 0;
    for (const Vec2 street : streets) {
        wanted().wanted.clear();
        tod_set(12);
        stand_at(street);
        // Looks -8 to -1 are not counted. With 2 s each, a street gets 16 s to fill up and then 40
        // s of counting.
        for (int look = -8; look < looks; ++look) {  // the first ones come along meanwhile
            for (int steps = 0; steps < 2 * second && me(); ++steps) {
                pass();
                // Puts him back after each step, so that nothing pushes him along and every look
                // shows the same street.
                if (me()) me()->x = street.x, me()->y = street.y;
            }
            if (look < 0) continue;
            const Rect seen = world_view().rect();
            for (const objVehiclePar& car : instances<objVehiclePar>())
                cars += car.ai && !car.police && !car.human.empty() && seen.contains(car.position());
            for (const objCarWreck& wreck : instances<objCarWreck>())
                wrecks += seen.contains(wreck.position());
        }
    }
    const auto hour = static_cast<std::size_t>(evening.lived);
    // The mean of one picture. Four streets with 20 looks make 80 pictures, so 120 cars counted in
    // all give 1.5. A car that stays for several looks counts in each.
    evening.cars[hour] = cars / (looks * static_cast<double>(streets.size()));
    evening.wrecks[hour] = wrecks / (looks * static_cast<double>(streets.size()));
}

// ---- What he does there

void drive_to(Vec2 street) {
    // Without a car within 20 s he is simply set down in the street, so the round goes on there.
    if (!take_car(20 * second, any_car)) return stand_at(street);
    Driver wheel;
    wheel.plan_by_road(street);
    // After a minute he gives up the way and gets out where he is, so cars are also left short of
    // the goal.
    for (int steps = 0; steps < 60 * second && at_wheel() && !wheel.arrived(); ++steps) {
        wheel.drive();
        pass();
    }
    get_out();
}

void walk(Vec2 street) {
    Walker legs;
    for (int trips = 0; trips < 4; ++trips) {
        const Vec2 goal = street + polar(random_range(200, 700), random(360));
        // A goal he can't reach costs 15 s at most, then the next one is tried; the four trips
        // together take no more than a minute.
        for (int steps = 0; steps < 15 * second && on_foot() && !legs.go(goal, 60); ++steps) pass();
    }
    legs.stop();
}

void fight() {
    for (int steps = 0; steps < 60 * second && on_foot(); ++steps) {
        // Fetched anew in each step, as the step before may have put him into a car or ended him.
        objHuman& person = *on_foot();
        if (steps == 0) person.wep = choose(Weapon::uzi, Weapon::assault, Weapon::rpg), person.equip();
        // Topped up in each step, so the shooting never stops for want of ammunition.
        person.ammo = std::max(person.ammo, 3);
        if (!person.wepEquip && person.wepSwap == objHuman::Swap::none) person.draw_weapon();
        const GameObject* nearest = nullptr;
        for (const objAllPar& one : instances<objAllPar>()) {
            const bool fits = one.player < 0 && one.hp > 0 && (is<objHuman>(one) || is<objVehiclePar>(one));
            const double way = point_distance(one.position(), person.position());
            // The first target must be nearer than 600, each later one nearer than the best so
            // far: after one at 500, one at 550 is passed over and one at 300 taken.
            if (fits && way < (nearest ? point_distance(nearest->position(), person.position()) : 600))
                nearest = &one;
        }
        if (nearest) point_mouse_at(nearest->position());
        input_mouse_button(mb_left, nearest != nullptr);
        pass();
    }
    // The loop can end with the button down; without this he would go on shooting on the next
    // drive.
    keys_up();
}

Evening play() {
    Evening evening;
    arrive_by_car();
    debug_switches().mortal = false;
    const std::vector<Vec2> streets = choose_streets();
    if (streets.empty() || !me()) return evening;
    // Static because the watcher below captures nothing, yet both it and the loop need the count.
    static int steps = 0;
    watch_steps([] {
        ++steps;
        if (me()) me()->hp = std::max(me()->hp, me()->maxHp * 20);
    });
    // Must come before the first hour: main measures the last hour against this picture.
    look_about(evening, streets);
    while (evening.lived < hours && me()) {
        // Counting starts again here, so the time spent looking about is not taken from the hour.
        // The limit is checked only between rounds, and a round once begun is played to its end.
        for (steps = 0; steps < 3600 * second && me();) {
            const Vec2 street = choose_from(streets);
            drive_to(street);
            walk(street);
            fight();
        }
        ++evening.lived;
        look_about(evening, streets);
    }
    return evening;
}

// ---- Around the clock

enum Place { town, suburb, country, places };
constexpr const char* place_names[] = {"towns", "suburbs", "the country"};

struct PartOfDay {
    int begins = 0;
    const char* name = "";
};
// Must rise and begin with 0, as look_round searches it backwards and stops at the first part that
// has begun. Hour 4 falls to 3:00, hour 19 to 7:00, and 22:00 lasts until midnight.
constexpr PartOfDay parts_of_day[] = {{0, "0:00"}, {1, "1:00"},   {3, "3:00"},  {5, "5:00"},
                                      {7, "7:00"}, {20, "20:00"}, {22, "22:00"}};
constexpr std::size_t parts = std::size(parts_of_day);

// What can be seen. Trouble is whoever attacks, is attacked or runs from it.
enum Sight { walkers, drivers, police, work, trouble, clubs, sights };

struct Hours {
    double seconds = 0, lonely = 0;     // with neither people nor cars in the picture
    std::array<double, sights> seen{};  // how many of them, summed up
    std::array<double, sights> met{};   // how often the first of them came into the picture
};
using Day = std::array<std::array<Hours, parts>, places>;

Place place_of(const Cell& at) {
    const std::string_view name = at.biome ? at.biome->name : "";
    if (name == "bio_city" || name == "bio_industry") return town;
    return name == "bio_suburb" || name == "bio_rich" ? suburb : country;
}

// One instance can be several sights at once: a policeman on foot is both a walker and police.
// Players and their cars are no walkers or drivers, and who sits in a car is not counted as a
// walker besides.
bool shows(const Instance& one, int what) {
    const objHuman* person = as<objHuman>(&one);
    const objVehiclePar* car = as<objVehiclePar>(&one);
    const bool driven = car && car->player < 0 && car->ai && !car->human.empty();
    const bool walks = person && person->player < 0 && person->hp > 0 && !person->seated();
    switch (what) {
        case walkers:
            return walks;
        case drivers:
            return driven;
        case police:
            return (walks && person->police) || (driven && car->police);
        case work:
            return walks && person->quest != QuestKind::none;
        case trouble:
            return is<objVisPar>(one) || (driven && car->sirens) ||
                   (walks && (person->syndi || person->aiState == AiState::flee));
        default:
            return is<objLightClub>(one) && day_clock().night;
    }
}

void look_round(Day& day) {
    // Kept across parts of the day and places, so what stays in the picture while he crosses from
    // town to suburb is not met a second time.
    static std::array<int, sights> absent{};  // seconds
    std::size_t part = parts - 1;
    while (parts_of_day[part].begins > day_clock()._hour) --part;
    Hours& now = day[place_of(world_grid().look_at(me()->x, me()->y))][part];
    std::array<int, sights> there{};
    const Rect seen = world_view().rect();
    for (const Instance& one : instances<Instance>())
        for (std::size_t i = 0; i < sights; ++i)
            there[i] += seen.contains(one.position()) && shows(one, static_cast<int>(i));
    ++now.seconds;
    now.lonely += there[walkers] + there[drivers] == 0;
    for (std::size_t i = 0; i < sights; ++i) {
        now.seen[i] += there[i];
        // Reads absent before the next line changes it. Only a gap of at least four looks makes a
        // new meeting; police hidden for three seconds behind the edge of the picture are still
        // the same one.
        now.met[i] += there[i] > 0 && absent[i] > 3;
        absent[i] = there[i] > 0 ? 0 : absent[i] + 1;
    }
}

Day spend_a_day() {
    static Day day;
    arrive_by_car();
    debug_switches().mortal = false;
    if (!me()) return day;
    static int steps = 0;
    watch_steps([] {
        // Cleared in each step, so that stars he earns on the way don't build up and change what
        // he meets.
        wanted().wanted.clear();
        if (!me()) return;
        me()->hp = std::max(me()->hp, me()->maxHp * 20);
        if (++steps % second == 0) look_round(day);
    });
    // 24 times 30 s are 43200 steps, twelve minutes of play; a trip under way is still finished.
    while (steps < 24 * 30 * second && me()) {
        std::vector<Vec2> near;
        for (const CellIndex cell : world_grid().road)
            if (const Vec2 at{cell_pos(cell.i) + 110, cell_pos(cell.j) + 110};
                !world_grid().at(cell.i, cell.j).syndi && point_distance(at, me()->position()) < 5000)
                near.push_back(at);
        const Vec2 street = near.empty() ? me()->position() : choose_from(near);
        drive_to(street);
        // Walks about where he is now, since the drive may have ended far from the street.
        walk(me() ? me()->position() : street);
    }
    return day;
}

void tell_days(const ManyGames& all) {
    const std::vector<Day> days = all.play(Day{}, spend_a_day);
    for (std::size_t place = 0; place < places; ++place) {
        std::printf("%-12s minutes  people  cars  nobody | every ten minutes: police  work  trouble  clubs\n",
                    place_names[place]);
        for (std::size_t part = 0; part < parts; ++part) {
            Hours sum;
            for (const Day& day : days) {
                const Hours& one = day[place][part];
                // Sums over the worlds before dividing, so a world in which he spent longer in
                // this place weighs more.
                sum.seconds += one.seconds;
                sum.lonely += one.lonely;
                for (std::size_t i = 0; i < sights; ++i) sum.seen[i] += one.seen[i], sum.met[i] += one.met[i];
            }
            // A place he never came to in this part of the day has 0 seconds; dividing by 1 then
            // prints zeros.
            const double seconds = std::max(1.0, sum.seconds);
            std::printf("  %5s %11.0f %7.1f %5.1f %5.0f %% |                   ", parts_of_day[part].name,
                        sum.seconds / 60, sum.seen[walkers] / seconds, sum.seen[drivers] / seconds,
                        100 * sum.lonely / seconds);
            for (const Sight one : {police, work, trouble, clubs})
                std::printf("%7.1f", sum.met[one] * 600 / seconds);
            std::printf("\n");
        }
    }
}

}  // namespace

int main(int argc, char** argv) {
    const ManyGames all(argc, argv, "hours");
    if (all.names("clock")) return tell_days(all), 0;
    hours = std::clamp(number_after("--hours", hours, {argv + 1, argv + argc}), 1, most_hours);
    int seed = all.first;
    bool good = true;
    // Results are taken in the order of the seeds, so each pass must raise seed exactly once, in
    // either branch.
    for (const Evening& evening : all.play(Evening{}, play)) {
        if (evening.lived == 0) {
            std::printf("%d has no city, or he was lost there\n", seed++);
            continue;
        }
        std::printf("%d, cars (wrecks) after each hour:", seed++);
        for (std::size_t hour = 0; hour <= static_cast<std::size_t>(evening.lived); ++hour)
            std::printf("  %.1f (%.1f)", evening.cars[hour], evening.wrecks[hour]);
        std::printf("\n");
        // Only the last hour decides: with 5.0 cars at the start, more than 3.0 must still drive
        // at the end. A world without an evening is left out of this.
        good &= evening.cars[static_cast<std::size_t>(evening.lived)] > 0.6 * evening.cars[0];
    }
    return good ? 0 : 1;
}

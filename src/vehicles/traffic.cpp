#include "vehicles/traffic.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "effects/world_view.h"
#include "people/markers.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/quests.h"
#include "vehicles/car.h"
#include "vehicles/motorbike.h"
#include "world/biome.h"
#include "world/day_clock.h"
#include "world/game_speed.h"
#include "world/generation.h"

namespace {

bool is_due(Countdown& timer, double fixed, double varies) {
    if (timer.holds(game_speed().gs)) return false;
    timer = fixed + random(varies);
    return true;
}

// Where a vehicle can come in: dry road cells just outside the picture, and the way into it.
struct Entry {
    CellIndex cell;
    double inward = 0;
};

std::vector<Entry> entries() {
    constexpr double hidden = 128;  // so far outside at least is the middle of a cell
    const WorldGrid& grid = world_grid();
    const Rect seen = world_view().rect().grown(hidden);
    const int left = pos_cell(seen.left - 128), right = pos_cell(seen.right + 128);
    const int top = pos_cell(seen.top - 128), bottom = pos_cell(seen.bottom + 128);
    std::vector<Entry> all;
    const auto add = [&](int i, int j, double inward) {
        if (!grid.inside(i, j) || grid.at(i, j).water || grid.at(i, j).roadSpr < 0) return;
        all.push_back({{i, j}, inward});
    };
    for (int i = left + 1; i < right; ++i) add(i, top, 270), add(i, bottom, 90);
    for (int j = top + 1; j < bottom; ++j) add(left, j, 0), add(right, j, 180);
    // From another side each time.
    if (!all.empty()) std::ranges::rotate(all, all.begin() + irandom(static_cast<double>(all.size()) - 1));
    return all;
}

// In the right-hand lane, on its way. Null if something stands there.
objVehiclePar* send(const VehicleKind& kind, CellIndex cell, double heading, double speed,
                    const HumanKind* who) {
    const Lane lane = lane_at(cell, heading + random_range(-5, 5));
    if (!lane.known()) return nullptr;
    const double way = lane.length() / 2;
    const Vec2 at = lane.at(way);
    if (collision_circle<objVehiclePar>(at.x, at.y, 150)) return nullptr;
    objVehiclePar& car =
        put_manned_vehicle(kind, at, point_direction(lane.at(way - 5), lane.at(way + 5)), who);
    car.aiLane = lane;
    car.aiNextLane = lane_after(lane);
    car.spd = kind.maxSpd * speed;
    return &car;
}

// A motorbike takes two places. What nobody drives takes none, or streets would be empty where players live.
int cars_about() {
    int count = 0;
    for (const objCarParent& car : instances<objCarParent>())
        if (!car.human.empty()) count += is<objMoto>(car) ? 2 : 1;
    return count;
}

int hunted_players() {
    const auto is_hunted = [](const WantedEntry& entry) { return entry.player >= 0 && entry.level > 0; };
    return std::max(1, static_cast<int>(std::ranges::count_if(wanted().wanted, is_hunted)));
}

bool has_crew(const objPopoPar& car) {
    for (const objGov& officer : instances<objGov>())
        if (get(officer.returnVeh) == &car) return true;
    return !car.human.empty();
}

// In cars. Their crews may be out on foot. Who fell there is not replaced as long as his car can be seen, but
// friends meet one such crew each. Of those who have lost their car four count as one.
double police_about() {
    double count = 0;
    int lost = 0;
    for (const objPopoPar& car : instances<objPopoPar>())
        if (car.police) count += has_crew(car) ? 1 : 1.0 / hunted_players();
    for (const objGov& officer : instances<objGov>()) lost += !instance_exists(officer.returnVeh);
    return count + lost / 4;
}

// One car looks for who was lost from sight. The others come when he is found.
bool needs_police() {
    const bool found = std::ranges::any_of(
        wanted().wanted, [](const WantedEntry& entry) { return entry.level > 0 && entry.seen.running(); });
    return lt(police_about(), found ? popoCarMax() : 1);
}

int ambulances_about() {
    int count = 0;
    for (const objCarAmbu& car : instances<objCarAmbu>()) count += !car.human.empty() || car.waits_for_crew();
    return count;
}

// Against who is wanted most: the first kind that is not yet out in full number; if all are, the last.
const VehicleKind& next_police_vehicle() {
    const int level = wanted().highest();
    const auto fewer_than = [](int count, const VehicleKind& kind) {
        return instance_number(kind.type()) < count;
    };
    if (level > 4 && fewer_than(3, car_mili)) return car_mili;
    if (level > 4 && fewer_than(1, car_panzer)) return car_panzer;
    if (level <= 4 && fewer_than(1, car_popo)) return car_popo;
    return level > 2 ? car_enforcer : car_popo;
}

}  // namespace

int popoCarMax() {
    const int level = wanted().highest();
    return level < 5 ? level : level + 2;
}

// What players look for while there is none about.
const VehicleKind* missed_kind() {
    const WantedVehicle wanted = wanted_vehicle();
    for (const objCarParent& car : instances<objCarParent>())
        if (wanted.is(car)) return nullptr;
    return wanted.kind;
}

// One like it is about, or it has no seats for all friends who walk.
static bool is_little_use(const VehicleKind* kind) {
    for (const objCarParent& car : instances<objCarParent>())
        if (car.kind == kind) return true;
    return kind && kind->maxHumans < players_on_foot();
}

void spawn_civilian_cars() {
    Traffic& now = traffic();
    const WorldView& view = world_view();
    const bool due = is_due(now.civCarSpawnTmr, Traffic::civCarSpawnTmrDef, Traffic::civCarSpawnTmrDefRnd);
    if (!due && view.shiftw == 0 && view.shifth == 0) return;
    const DayClock& clock = day_clock();
    const double fight = wanted().fight.running() ? 0.5 : 1;  // most keep clear of it: they would pile up
    const double most = now.civCarMax * (clock.night ? clock.carSpawnM : 1) * fight;
    const VehicleKind* missed = missed_kind();
    for (const Entry& entry : entries()) {
        if (cars_about() >= most) return;
        if (quests().race.closes(entry.cell)) continue;
        const Cell& cell = world_grid().at(entry.cell.i, entry.cell.j);
        Spawn next = cell.biomeSpawn ? cell.biomeSpawn->draw_but(is_little_use) : Spawn{};
        const int police = generation().areaInfo[static_cast<std::size_t>(cell.myArea)].police;
        const bool patrols = wanted().policeProtection && police > 0 && irandom(10.0 / police) == 0;
        // Patrols join a hunt: then there are no more than the stars tell.
        if (patrols && (wanted().wantedsA() == 0 || needs_police())) next.vehicle = &car_popo;
        if (next.vehicle && missed && irandom(2) == 0) next.vehicle = std::exchange(missed, nullptr);
        if (next.vehicle) send(*next.vehicle, entry.cell, entry.inward, 0.5, next.human);
    }
}

void spawn_popo_cars() {
    Traffic& now = traffic();
    Wanted& police = wanted();
    if (!police.policeProtection || police.popoSpawnCool.running() || police.wantedsA() <= 0) return;
    if (!is_due(now.popoCarSpawnTmr, Traffic::popoCarSpawnTmrDef, Traffic::popoCarSpawnTmrDefRnd)) return;
    if (!needs_police()) return;
    const WantedEntry& offender = choose_from(police.wanted);
    std::vector<Entry> ways = entries();
    if (!offender.seen.running())  // from where he was seen last
        std::ranges::sort(ways, {}, [&offender](const Entry& way) {
            return point_distance({cell_pos(way.cell.i), cell_pos(way.cell.j)}, {offender.x, offender.y});
        });
    for (const Entry& entry : ways) {
        objVehiclePar* car = send(next_police_vehicle(), entry.cell, entry.inward, 1, nullptr);
        if (!car) continue;
        car->aiHunt.search = 1;
        car->aiHunt.searchAt = {offender.x, offender.y};
        police.popoSpawnCool = 1200.0 / (1 + police.highest());  // one after the other
        return;
    }
}

void spawn_ambu_cars() {
    Traffic& now = traffic();
    if (now.ambuSpawnCool.running() || instance_number<objCrippled>() == 0) return;
    if (!is_due(now.ambuCarSpawnTmr, Traffic::ambuCarSpawnTmrDef, Traffic::ambuCarSpawnTmrDefRnd)) return;
    for (const Entry& entry : entries()) {
        if (ambulances_about() >= now.ambuCarMax) return;
        if (quests().race.closes(entry.cell)) continue;
        send(car_ambu, entry.cell, entry.inward, 1, nullptr);
    }
}

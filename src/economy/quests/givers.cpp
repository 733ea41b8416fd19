#include <algorithm>
#include <optional>

#include "economy/quests/marks.h"
#include "economy/quests/parts.h"
#include "engine/draw.h"
#include "environment/wheat.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "sprites/economy.h"
#include "vehicles/parking.h"
#include "vehicles/vehicle.h"
#include "world/biome.h"

// One in two, but never two close to each other.
void offer_quest(objHuman& person) {
    for (const objQuestIcon& other : instances<objQuestIcon>())
        if (lt(point_distance(person.position(), other.position()), 1000)) return;
    const QuestKind kind = choose(QuestKind::none, choose(QuestKind::race, QuestKind::lostItem,
                                                          QuestKind::escort, QuestKind::vehicleDelivery));
    if (kind == QuestKind::none) return;
    if (kind == QuestKind::race) {
        const CellIndex road = get_nearest_road(person.x, person.y, 30);
        const Vec2 middle{cell_pos(road.i), cell_pos(road.j)};
        if (road.i < 0 || ge(point_distance(person.position(), middle), 320)) return;
        person.wep = choose(Weapon::pistol, Weapon::silencedPistol, Weapon::revolver);
        person.equip();
        person.aiFlees = false;
    }
    person.quest = kind;
    person.aiState = AiState::quest;
    person.aimDir = person.headDir = person.idleAim = 270;  // faces the players
    person.destOutsideView = false;
}

// ---- Preparation

namespace {

// Things far away sleep, and no query finds them. What is lost under wheat can't be seen.
bool is_free(Vec2 at) {
    const auto reached = [at](const auto& all, double distance) {
        for (const objAllPar& one : all)
            if (lt(one.distance_to_point(at.x, at.y), distance)) return true;
        return false;
    };
    return !reached(instances_all<objObstaclePar>(), 64) && !reached(instances_all<objWheat>(), 32);
}

// Somewhere on dry land off the roads; the better the players are, the farther away.
std::optional<Vec2> find_place(const objHuman& giver, bool on_syndicate_ground) {
    const int tier = quests().tier(giver.quest);
    const double nearest = tier == 0 ? 1000 : tier == 1 ? 3000 : 5000;
    for (int tries = 0; tries < 100; ++tries) {
        const Vec2 at = giver.position() + polar(nearest + 1 + random(998), random(360));
        if (!world_grid().inside(pos_cell(at.x), pos_cell(at.y))) continue;
        const Cell cell = world_grid().look_at(at.x, at.y);
        if (cell.water || cell.block || cell.roadSpr >= 0 || (cell.syndi && !on_syndicate_ground)) continue;
        if (is_free(at)) return at;
    }
    return {};
}

void hire_bodyguard(objHuman& giver) {
    const double x = giver.x + random_range(-64, 64), y = giver.y + random_range(-64, 64);
    const Cell cell = world_grid().look_at(x, y);
    const HumanKind* kind = cell.biomeSpawn ? cell.biomeSpawn->draw().human : nullptr;
    if (!kind) return;
    auto& guard = instance_create<objCivilian>(x, y);
    human_extract(guard, new_human(*kind));
    guard.wep = choose(Weapon::uzi, Weapon::silencedPistol, Weapon::revolver);
    guard.ammo = hwep(guard.wep).magazine;
    guard.backup = hwep(guard.wep).backup;
    guard.equip();
    guard.aiState = AiState::protect;
    guard.aiFlees = guard.destOutsideView = false;
    guard.protect = giver;
}

// The nearest route, a car at the side of the road, and company.
bool prepare_race(objHuman& giver) {
    Quests& now = quests();
    if (now.qRaceCheck.empty()) return false;
    const auto way_to_start = [&](const std::vector<Vec2>& route) {
        return point_distance(giver.position(), route.front());
    };
    const auto route = std::ranges::min_element(now.qRaceCheck, {}, way_to_start);
    giver.questChoice = static_cast<int>(route - now.qRaceCheck.begin());

    const CellIndex road = get_nearest_road(giver.x, giver.y, 20);
    const Vec2 middle = road.i < 0 ? route->front() : Vec2{cell_pos(road.i), cell_pos(road.j)};
    const Cell cell = world_grid().look_at(middle.x, middle.y);
    const double heading = cell.roadV   ? choose(90, 270)
                           : cell.roadH ? choose(0, 180)
                                        : choose(0, 90, 180, 270);
    const int tier = now.tier(QuestKind::race);
    const VehicleKind& kind = tier == 0   ? *choose(&car_adel, &car_trav)
                              : tier == 1 ? car_vengine
                                          : *choose(&car_lux, &car_eraser);
    objVehiclePar& car = park_car(kind, middle + polar(128, heading + 135), heading, true);
    car.carOwner = giver;
    giver.returnVeh = giver.carKey = car;
    for (int guards = choose(1, 1, 2, 2, 3); guards > 0; --guards) hire_bodyguard(giver);
    return true;
}

bool prepare(objHuman& giver) {
    switch (giver.quest) {
        case QuestKind::race:
            return prepare_race(giver);
        case QuestKind::lostItem:
        case QuestKind::escort: {
            const std::optional<Vec2> place = find_place(giver, giver.quest == QuestKind::escort);
            giver.questGoal = place.value_or(Vec2{});
            giver.questChoice = irandom(sprite_get_number(spr::lost_item) - 1);
            return place.has_value();
        }
        default:
            return true;
    }
}

}  // namespace

void quests_prep(objHuman& giver) {
    if (giver.quest == QuestKind::taxi) return;
    if (giver.questStart) {  // thrown out of the car in which it races
        giver.returnVeh = giver.carKey;
        return;
    }
    if (prepare(giver))
        put_quest_icon(giver);
    else
        forget_quest(giver, AiState::wander);
}

void forget_quest(HumanTraits& person, AiState then) {
    person.quest = QuestKind::none;
    person.questStart = false;
    person.escortNo = -1;
    person.aiState = then;
}

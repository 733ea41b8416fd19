// People who wait for players: racers beside their cars, customers of taxis at the roadside, and all others
// who need help. What else quests ask of their givers is up to the quests.
#include "effects/camera.h"
#include "people/behaviour/behaviour.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "quests/races.h"
#include "sounds/economy.h"
#include "vehicles/vehicle.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/road_tiles.h"
#include "world/sfx.h"

namespace {

// A player's vehicle that sounded its horn at the person.
GameObject* honking_player(const objHuman& person) {
    GameObject* vehicle = get(person.honker);
    return vehicle && vehicle->player >= 0 ? vehicle : nullptr;
}

// ---- Racers

void wait_for_race(objHuman& racer) {
    racer.aiFlees = true;
    keep_post(racer);
}

// Who runs looks before he crosses.
bool traffic_passes(const objHuman& person) {
    for (const objVehiclePar& car : person.collision_circle_list<objVehiclePar>(person.x, person.y, 100))
        if (gt(car.spd, 2)) return true;
    return false;
}

void go_to_race(objHuman& racer) {
    racer.aiFlees = false;
    GameObject* car = get(racer.returnVeh);
    if (!car) return forget_quest(racer, AiState::wander);  // nor is there a race without it
    if (racer.detour.hopeless(car->position())) {           // the others won't wait for ever
        racer.x = car->x;
        racer.y = car->y;
    }
    if (car->distance_to_point(racer.x, racer.y) >= 32) {
        if (traffic_passes(racer)) return stand_still(racer);
        return ai_human_move(racer, car->x, car->y, HumanMind::aiCiviRunSpd, true);
    }
    drive_to_race(*car);
    racer.aiLockVehDoorOnEnter = true;
    get_in(racer, *car);
}

// ---- Customers

bool is_taxi(const GameObject& vehicle) { return vehicle_kind(vehicle) == &car_taxi; }

bool has_free_seat(GameObject& vehicle) {
    const Crew* crew = vehicle.crew();
    return crew && !crew->is_full();
}

// Says why this one won't do.
void turn_down_driver(objHuman& customer, GameObject& vehicle) {
    if (customer.questChill.running()) return;
    const bool taxi = is_taxi(vehicle), full = taxi && !has_free_seat(vehicle);
    customer.questChill = full ? 200 : 80;
    if (full)
        remind(customer, "No seat for me");
    else if (quests().inQuest)
        turn_down(customer);
    else
        remind(customer, "Only a yellow taxi");
}

// One that sounds its horn, or stops beside the customer.
GameObject* find_taxi(objHuman& customer) {
    const bool busy = quests().inQuest;
    GameObject* found = honking_player(customer);
    for (const Player& player : players()) {
        GameObject* one = get(player.obj);
        if (!busy && one && is_taxi(*one) && point_distance(customer.position(), one->position()) < 128 &&
            lt(one->spd, 0.5))
            found = one;
    }
    if (!found || (!busy && is_taxi(*found) && has_free_seat(*found))) return found;
    turn_down_driver(customer, *found);
    return nullptr;
}

// Players who know him from the small map may come to him, or fetch a taxi, until they are far away.
void stay_for_players(objHuman& customer) {
    constexpr double neighbourhood = 4000;
    if (point_distance(camera()->position(), customer.position()) > neighbourhood)
        customer.destOutsideView = true;
}

// A taxi is to stop beside him, so many drive straight at him. False: none does.
bool leaps_aside(objHuman& customer) {
    for (const Player& player : players()) {
        const objVehiclePar* car = as<objVehiclePar>(get(player.obj));
        if (!car || le(std::abs(car->spd), 1)) continue;
        const double way = point_direction(0, 0, car->hs, car->vs);
        const Vec2 off = customer.position() - car->position(), ahead = rot_cord(off.x, off.y, -way);
        constexpr double room = 60, steps = 30;
        if (std::abs(ahead.y) > room || ahead.x < 0 || ahead.x > 100 + steps * std::abs(car->spd)) continue;
        const Vec2 to = customer.position() + polar(room, way + (ahead.y > 0 ? -90 : 90));
        ai_human_move(customer, to.x, to.y, HumanMind::aiRunSpd, true);
        return true;
    }
    return false;
}

void hail(objHuman& customer, GameObject& taxi) {
    customer.show_text_talk(quest_words(customer, choose("Finally", "About time", "Thanks")));
    sfx_play(customer.x, customer.y, snd::quest_accept, 1, 0.9 + random(0.2));
    Quests& quest = quests();
    quest.taxi.car = taxi;
    quest.inQuest = true;
    quest.curQuest = QuestKind::taxi;
    quest.questGiver = customer;
    quest.card.col = c_black;
    quest.goal.x = -1;
    quest.taxi.type = choose(TaxiType::calm, TaxiType::fast);
    instance_destroy(customer.myQuest);
    customer.questStart = true;
    customer.destOutsideView = false;
    customer.follow = taxi;
}

void board_taxi(objHuman& customer) {
    quests().taxi.patience = 0;
    GameObject* taxi = get(customer.follow);
    const bool waits = taxi && lt(taxi->spd, 1);
    if (!waits) return stand_still(customer);
    const double away = point_distance(customer.position(), taxi->position());
    customer.jumpOverReady = away > 150;  // over fences, but not over the taxi
    if (away > 64) return ai_human_move(customer, taxi->x, taxi->y, HumanMind::aiCiviRunSpd, false);
    stand_still(customer);
    if (has_free_seat(*taxi)) get_in(customer, *taxi);
}

// Who was pushed into a garden, or has fled, comes back as far as a car can stop beside him.
void wait_at_roadside(objHuman& giver) {
    if (is_at_roadside(giver.position()) && !on_carriageway(giver.x, giver.y))
        giver.idle.at = giver.position();
    keep_post(giver);
}

}  // namespace

// A horn says yes to what the person asks for; a long one says it once. Players have read that it will, so it
// also does for who runs away, fights or has just been hit.
void answer_horn(objHuman& person) {
    GameObject* player = honking_player(person);
    if (!player || person.quest == QuestKind::none) return;
    if (*horn_deed(person, *player)) person.aiState = AiState::quest;
    if (person.quest == QuestKind::taxi) {
        GameObject* taxi = person.questStart ? nullptr : find_taxi(person);
        if (taxi) hail(person, *taxi);
        return;
    }
    const bool heard = person.questChill.running();
    person.questChill = 20;
    if (!heard && (!person.questStart || quest_awaits(person))) quests_accept(person, *player);
}

void ai_state_quest(objHuman& person) {
    if (person.quest == QuestKind::race) {
        look_around(person, false);
        person.questStart ? go_to_race(person) : wait_for_race(person);
    } else if (person.quest == QuestKind::taxi) {
        stay_for_players(person);
        if (person.questStart) return board_taxi(person);
        if (!leaps_aside(person)) ai_state_idle(person);
        if (GameObject* taxi = find_taxi(person)) hail(person, *taxi);
    } else {
        look_around(person, false);
        wait_at_roadside(person);
    }
}

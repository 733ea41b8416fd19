// Somebody who must get to a place, with hunters on the way.
#include <algorithm>
#include <optional>

#include "effects/camera.h"
#include "effects/hud_note.h"
#include "effects/world_view.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "quests/parts.h"
#include "quests/places.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/kinds.h"
#include "world/game_speed.h"
#include "world/players.h"

namespace {

void begin_escort(objHuman& giver, GameObject& leader) {
    const bool by_car = leader.typeObj == TypeObj::vehicle;
    begin(giver, by_car ? choose("Lets go", "After you") : choose("Lets go", "There is my car", "After you"));
    Quests& now = quests();
    set_goal(now.escortGoal = giver.questGoal);
    now.escortEneSpawnTmr = 240;
    now.escort = {giver};
    giver.escortNo = 0;
    giver.aiState = AiState::escort;
    giver.follow = leader;
}

// Hunters are faster than people on foot: a car is at hand, with a seat for everybody.
bool prepare_escort(objHuman& giver) {
    objVehiclePar* car =
        find_goal(giver, true) ? park_beside(giver, *choose(&car_adel, &car_trav), false) : nullptr;
    if (car) car->maxHumans = std::max(car->maxHumans, players().count + 1);
    return car;
}

void answer(objHuman& giver, GameObject& by) {
    if (is_running(giver)) return remind(giver, choose("Are we on our way?", "Are we there yet?"));
    if (!turned_down(giver)) begin_escort(giver, by);
}

// Just out of the picture, where somebody can stand.
std::optional<Vec2> hunters_way_in() {
    const Rect seen = world_view().rect().grown(32);
    for (int tries = 0; tries < 100; ++tries) {
        const double x = random_range(seen.left, seen.right), y = random_range(seen.top, seen.bottom);
        const Vec2 at = choose(false, true) ? Vec2{x, choose(seen.top, seen.bottom)}
                                            : Vec2{choose(seen.left, seen.right), y};
        if (!world_grid().look_at(at.x, at.y).water && !collision_circle<objObstaclePar>(at.x, at.y, 4))
            return at;
    }
    return {};
}

void send_hunter(Vec2 at, GameObject& prey) {
    auto& hunter = instance_create<objEscortHunters>(at.x, at.y);
    human_extract(hunter, new_human(human_hunters));
    hunter.aiState = AiState::soldier;
    hunter.wepEquip = true;
    hunter.equip();
    hunter.target = prey;         // whom it has yet to see
    hunter.soldier.ranging = 45;  // its first shots tell where it is

    auto& note = instance_create<objHudNote>(at.x, at.y);
    note.sprite_index = spr::quest_hunter;
    note.image_blend = quest_orange;
    note.borderCol = c_red;
    note.start = 1;
    note.startClock = 0;  // until the hunter is gone or the quest ends
    note.image_xscale = note.image_yscale = 0.4;
    note.target = hunter;
}

void send_hunters(const std::vector<GameObject*>& prey) {
    Quests& now = quests();
    if (instance_number<objEscortHunters>() >= 3) {
        now.escortEneSpawnTmr = 100;
        return;
    }
    now.escortEneSpawnTmr.count(game_speed().gs);
    if (now.escortEneSpawnTmr.running()) return;
    now.escortEneSpawnTmr = 50 + irandom(100);
    const std::optional<Vec2> from = hunters_way_in();
    if (!from) return;
    GameObject& victim = *choose_from(prey);
    for (int count = choose(1, 2); count > 0; --count) send_hunter(*from, victim);
}

// The first one goes its way, and the others go with it.
void arrive(const std::vector<GameObject*>& escorted) {
    for (GameObject* one : escorted) {
        objHuman& person = static_cast<objHuman&>(*one);
        forget_quest(person, one == escorted.front() ? AiState::wander : AiState::follow);
        person.follow = one == escorted.front() ? nullptr : escorted.front();
    }
    quest_complete();
}

// Between its seat and the door of a vehicle, where no reward would be seen.
bool steps_out(GameObject* one) {
    const objHuman* person = as<objHuman>(one);
    return person && person->boarding().exitVeh;
}

constexpr double arrived = 96;  // from the goal

// The last steps go wrong: who drives off alone, or stays in the car.
const char* tell_leader(const std::vector<GameObject*>& escorted) {
    const bool by_car = is_by_car();
    const double way = way_left();
    if (by_car && way < 300) return "Stop at the blue light, everybody out";
    if (!by_car && way < arrived) return "Wait in the blue light for everybody";
    const auto lags = [](const GameObject* one) {
        return point_distance(arrow_begins_at(), one->position()) > 400;
    };
    if (!by_car && std::ranges::any_of(escorted, lags)) return "Stay with the person you escort";
    if (!by_car) return way < 1000 ? "Go to the blue light" : "Take a car and follow the arrow";
    const auto walks = [](const GameObject* one) { return one->typeObj == TypeObj::human; };
    const auto finds_no_seat = [](GameObject* one) {
        const objHuman* person = as<objHuman>(one);
        GameObject* car = person ? get(person->follow) : nullptr;
        return car && car->crew() && car->crew()->is_full();
    };
    if (std::ranges::any_of(escorted, finds_no_seat)) return "No seat left: one of you gets out";
    if (std::ranges::any_of(escorted, walks)) return "Wait until everybody is in";
    const auto is_full = [](GameObject* car) { return car->crew() && car->crew()->is_full(); };
    if (std::ranges::any_of(escorted, is_full) && players_on_foot() > 0)
        return "Who has no seat takes another car";
    return "Follow the arrow";
}

void escort_step() {
    Quests& now = quests();
    std::vector<GameObject*> present;
    for (const Ref<GameObject> one : now.escort)
        if (GameObject* body = get_alive(one)) present.push_back(body);
    if (present.empty()) return quest_fail("The person you escorted has died");
    const auto behind = std::ranges::find_if(present, [](const GameObject* one) {
        return !world_view().rect().grown(200).contains(one->position());
    });
    const objCarParent* car = car_that_waits();
    set_goal(behind != present.end() ? (*behind)->position() : car ? car->position() : now.escortGoal);
    now.arrow.alphaG = way_left() > 200;
    const auto is_there = [](GameObject* one) {
        return one->typeObj == TypeObj::human && !steps_out(one) &&
               point_distance(one->position(), quests().escortGoal) < arrived;
    };
    const auto lead = [](const Player& player) { return !steps_out(get(player.obj)); };
    if (std::ranges::all_of(present, is_there) && std::all_of(players().begin(), players().end(), lead))
        return arrive(present);
    now.card.next = behind != present.end() ? "Go back for the person you escort"
                    : car                   ? "Quick: into the car in the blue ring"
                                            : tell_leader(present);
    send_hunters(present);
}

// Hunters go their way, and nobody is led to them any more.
void call_off_hunters() {
    for (objHudNote& note : instances<objHudNote>())
        if (as<objEscortHunters>(get_alive(note.target))) note.startClock = 1;
    for (objEscortHunters& hunter : instances<objEscortHunters>()) {
        hunter.target = nullptr;
        hunter.aiState = AiState::wander;
        if (hunter.wepEquip) hunter.put_weapon_away();
    }
}

// Who was not brought there goes on following, and may be asked again.
void release_escort() {
    call_off_hunters();
    const auto release = [](HumanTraits& person) {
        person.escortNo = -1;
        person.questStart = false;
    };
    for (const Ref<GameObject> one : quests().escort) {
        GameObject* body = get_alive(one);
        if (objHuman* person = as<objHuman>(body)) release(*person);
        if (Crew* crew = body ? body->crew() : nullptr)
            for (Occupant& aboard : crew->human)
                if (aboard.record.escortNo >= 0) release(aboard.record);
    }
    quests().escort.clear();
}

void draw_escort(Vec2) {
    if (const objCarParent* car = car_that_waits()) mark_car(*car);
    mark(spr::quest_goal_glow, quests().escortGoal, goal_size(arrived), c_aqua, 0.5);
    for (const Ref<GameObject> one : quests().escort)  // or the car around him: red when little is left of it
        if (const GameObject* body = get(one))
            mark_person(one, merge_colour(c_red, c_aqua, clamp(body->hp / body->maxHp, 0, 1)), 0.3);
}

}  // namespace

const QuestRules escort_quest{
    .icon = spr::quest_icon_escort,
    .iconSize = 0.5,
    .colour = c_aqua,
    .wish = "Somebody needs an escort",
    .needsGiver = false,
    .suits = [](objHuman& person) { return is_at_roadside(person.position()); },
    .prepare = prepare_escort,
    .offer = [](const objHuman&) -> std::string {
        return choose("Will you drive me to my goal? Take my car",
                      "People are after me. Please escort me, in my car",
                      "Im kinda in trouble, can you drive my car?");
    },
    .answer = answer,
    .step = escort_step,
    .draw = draw_escort,
    .music = [] { return QuestMusic{snd::music_escort}; },
    .clear_up = [](bool) { release_escort(); },
};

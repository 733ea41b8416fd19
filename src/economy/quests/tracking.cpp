#include <algorithm>
#include <optional>

#include "economy/quests/parts.h"
#include "environment/day_clock.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "render/camera.h"
#include "render/world_view.h"
#include "sprites/economy.h"
#include "ui/hud_note.h"
#include "vehicles/kinds.h"
#include "world/game_speed.h"

void Quests::fade_overlays() {
    const double gsDef = game_speed().gsDef;
    questIconA += ((inQuest ? 0 : 1) - questIconA) * eased(0.05, gsDef);
    if (inQuest) onCard = curQuest;
    if (inQuest && lt(questBlack, 1)) questBlack += 0.05 * gsDef;
    if (!inQuest && gt(questBlack, 0)) questBlack -= 0.02 * gsDef;
}

void Quests::ease_arrow(double gs) {
    targetArrA += (targetArrAG - targetArrA) * eased(0.1, gs);
    if (!gt(targetArrA, 0)) return;
    const double way = point_direction(camera()->position(), {questGoalX, questGoalY});
    targetArrDir += angle_difference(way, targetArrDir) * eased(0.2, game_speed().gsDef);
}

bool out_of_time() {
    Quests& now = quests();
    now.questTimer -= day_clock()._secspd / 60 * game_speed().gs;
    return le(now.questTimer, 0);
}

namespace {

Vec2 goal() { return {quests().questGoalX, quests().questGoalY}; }

void lead_to_giver() {
    Quests& now = quests();
    const GameObject* giver = get_alive(now.questGiver);
    now.questGoalX = giver ? giver->x : now.questStartX;
    now.questGoalY = giver ? giver->y : now.questStartY;
}

void lost_item_step() {
    Quests& now = quests();
    if (now.lostItemGet) lead_to_giver();
    const double way = point_distance(camera()->position(), goal());
    if (!now.lostItemGet) now.lostItemDis = way;
    now.targetArrAG = gt(way, now.lostItemGet ? 200 : 1000);
    if (out_of_time()) quest_fail();
}

void delivery_step() {
    Quests& now = quests();
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        if (!body || vehicle_kind(*body) != now.vehBring) continue;
        lead_to_giver();
        if (ge(body->hp, body->maxHp)) now.targetArrAG = 1;  // nobody takes it damaged
    }
}

// ---- Escorts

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
    fight(hunter, prey);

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
    now.escortEneSpawnTmr -= game_speed().gs;
    if (gt(now.escortEneSpawnTmr, 0)) return;
    now.escortEneSpawnTmr = 50 + irandom(100);
    const std::optional<Vec2> from = hunters_way_in();
    if (!from) return;
    GameObject& victim = *prey[static_cast<std::size_t>(irandom(static_cast<double>(prey.size()) - 1))];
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

void escort_step() {
    Quests& now = quests();
    std::vector<GameObject*> present;
    for (const Ref<GameObject> one : now.escort)
        if (GameObject* body = get_alive(one)) present.push_back(body);
    if (present.empty()) return quest_fail();
    now.targetArrAG = gt(point_distance(camera()->position(), goal()), 200);
    if (std::ranges::all_of(present, [](const GameObject* one) {
            return one->typeObj == TypeObj::human && lt(point_distance(one->position(), goal()), 96);
        }))
        return arrive(present);
    send_hunters(present);
}

}  // namespace

void quests_change_body(GameObject& old, GameObject& now) {
    const objHuman* person = as<objHuman>(&now);
    if (!person) person = as<objHuman>(&old);
    std::vector<Ref<GameObject>>& escort = quests().escort;
    if (person && person->escortNo >= 0 && person->escortNo < static_cast<int>(escort.size()))
        escort[static_cast<std::size_t>(person->escortNo)] = now;
}

void quests_step() {
    switch (quests().curQuest) {
        case QuestKind::race:
            return race_step();
        case QuestKind::taxi:
            return taxi_step();
        case QuestKind::lostItem:
            return lost_item_step();
        case QuestKind::escort:
            return escort_step();
        case QuestKind::vehicleDelivery:
            return delivery_step();
        case QuestKind::none:
        case QuestKind::count:
            break;
    }
}

#include <algorithm>
#include <optional>

#include "engine/activation.h"
#include "engine/draw.h"
#include "environment/plants.h"
#include "environment/tree.h"
#include "environment/wheat.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "sprites/economy.h"
#include "world/grid.h"
#include "world/objectives.h"

bool is_at_roadside(Vec2 at) {
    for (int way = 0; way < 360; way += 90) {
        const Vec2 beside = at + polar(90, way);
        if (world_grid().look_at(beside.x, beside.y).roadSpr >= 0) return true;
    }
    return false;
}

namespace {
QuestKind any_of_the_street() {
    std::vector<QuestKind> all;
    for (int i = 0; i < static_cast<int>(QuestKind::count); ++i)
        if (quest_rules(static_cast<QuestKind>(i)).onStreet) all.push_back(static_cast<QuestKind>(i));
    return choose_from(all);
}

void wait_with_quest(objHuman& person, QuestKind kind) {
    person.quest = kind;
    person.aiState = AiState::quest;
    person.aimDir = person.headDir = person.idle.aim = 270;  // faces the players
    person.destOutsideView = false;
}

}  // namespace

// One in two, but never two close to each other.
void offer_quest(objHuman& person) {
    if (objectives().is_near_nest(person.position())) return;
    for (const objHuman& other : instances<objHuman>())
        if (other.quest != QuestKind::none && point_distance(person.position(), other.position()) < 1000)
            return;
    const QuestKind kind = any_of_the_street();
    if (choose(true, false)) return;
    if (const auto suits = quest_rules(kind).suits; suits && !suits(person)) return;
    wait_with_quest(person, kind);
}

// ---- Preparation

namespace {

// People and things can't be seen under trees, in bushes and under wheat.
double room_beside(const Instance& one) {
    if (is<objTreeTop>(one)) return 120;
    if (is<objObstaclePar>(one)) return 64;
    if (is<objBush>(one) || is<objBushFruit>(one)) return 48;
    return is<objWheat>(one) ? 32 : 0;
}

// On dry land off the roads. Things far away sleep, and no query finds them.
bool is_free(Vec2 at, bool on_syndicate_ground) {
    const Cell cell = world_grid().look_at(at.x, at.y);
    if (cell.water || cell.block || cell.roadSpr >= 0 || (cell.syndi && !on_syndicate_ground)) return false;
    constexpr double longest = 1024;  // from the middle of a wall to its end
    return std::ranges::none_of(instances_within(Rect{at.x, at.y, at.x, at.y}.grown(longest)),
                                [at](Instance* one) {
                                    const double room = room_beside(*one);
                                    return room > 0 && one->distance_to_point(at.x, at.y) < room;
                                });
}

// The better the players are, the farther away.
std::optional<Vec2> find_place(const objHuman& giver, bool on_syndicate_ground) {
    const int tier = quests().tier(giver.quest);
    const double nearest = tier == 0 ? 1000 : tier == 1 ? 3000 : 5000;
    // The arrow to what is lost goes out 1000 px before it: so it can be seen for a while.
    const double extra = giver.quest == QuestKind::lostItem ? 300 : 1;
    for (int tries = 0; tries < 100; ++tries) {
        const Vec2 at = giver.position() + random_way(nearest + extra, nearest + 999);
        if (!world_grid().inside(pos_cell(at.x), pos_cell(at.y))) continue;
        if (giver.quest == QuestKind::escort && !is_at_roadside(at)) continue;
        if (is_free(at, on_syndicate_ground)) return at;
    }
    return {};
}

}  // namespace

void place_first_giver(Vec2 arrival) {
    for (int tries = 0; tries < 200; ++tries) {
        const double way = random_range(-90, 180);  // beside the panels
        const Vec2 at = arrival + polar(150 + random(200), way);
        if (!is_free(at, false)) continue;
        auto& giver = instance_create<objCivilian>(at.x, at.y);
        human_extract(giver, new_human(*choose(&human_civi_farm, &human_civi_suburb)));
        return wait_with_quest(giver, QuestKind::lostItem);
    }
}

bool find_goal(objHuman& giver, bool on_syndicate_ground) {
    const std::optional<Vec2> place = find_place(giver, on_syndicate_ground);
    giver.questGoal = place.value_or(Vec2{});
    giver.questChoice = irandom(sprite_get_number(spr::lost_item) - 1);
    return place.has_value();
}

void quests_prep(objHuman& giver) {
    const QuestRules& rules = quest_rules(giver.quest);
    if (!rules.prepare) return;
    if (giver.questStart) {  // thrown out of the car in which it races
        giver.returnVeh = giver.carKey;
        return;
    }
    if (rules.prepare(giver))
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

#include <algorithm>

#include "effects/camera.h"
#include "people/human.h"
#include "players/hud.h"
#include "quests/parts.h"
#include "world/day_clock.h"
#include "world/game_speed.h"

void Quests::fade_overlays() {
    constexpr double player_size = 40;
    const double gsDef = game_speed().gsDef;
    questIconA += ((inQuest ? 0 : 1) - questIconA) * eased(0.05, gsDef);
    if (inQuest) card.kind = curQuest;
    if (inQuest && lt(card.black, 1)) card.black += 0.05 * gsDef;
    if (!inQuest && gt(card.black, 0)) card.black -= 0.02 * gsDef;
    const bool hides = std::ranges::any_of(
        players_on_screen(), [](Vec2 at) { return Card::place.grown(player_size).contains(at); });
    card.solid += ((hides ? 0.35 : 1) - card.solid) * eased(0.1, gsDef);
}

void Quests::ease_arrow(double gs) {
    arrow.alpha += (arrow.alphaG - arrow.alpha) * eased(0.1, gs);
    if (le(arrow.alpha, 0)) return;
    const double way = point_direction(camera()->position(), goal);
    arrow.dir += angle_difference(way, arrow.dir) * eased(0.2, game_speed().gsDef);
}

bool out_of_time() {
    Quests& now = quests();
    now.questTimer -= day_clock()._secspd / 60 * game_speed().gs;
    return le(now.questTimer, 0);
}

Vec2 goal() { return quests().goal; }

void lead_to_giver() {
    Quests& now = quests();
    const GameObject* giver = get_alive(now.questGiver);
    now.goal = giver ? giver->position() : now.start;
}

Ref<GameObject>* place_in_escort(const objHuman& person) {
    std::vector<Ref<GameObject>>& escort = quests().escort;
    const auto place = static_cast<std::size_t>(person.escortNo);
    return person.escortNo >= 0 && place < escort.size() ? &escort[place] : nullptr;
}

void quests_change_body(GameObject& old, GameObject& now) {
    const objHuman* person = as<objHuman>(&now);
    if (!person) person = as<objHuman>(&old);
    if (Ref<GameObject>* place = person ? place_in_escort(*person) : nullptr) *place = now;
    std::ranges::replace(quests().race.racer, Ref<GameObject>(old), Ref<GameObject>(now));
}

bool quest_shows_goal() {
    const Quests& now = quests();
    return gt(now.arrow.alpha, 0.1) && (now.curQuest != QuestKind::lostItem || now.lost.get);
}

void quests_step() {
    quests().card.next.clear();
    if (const auto step = quest_rules(quests().curQuest).step) step();
}

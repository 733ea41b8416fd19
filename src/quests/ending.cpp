#include <algorithm>
#include <array>
#include <vector>

#include "combat/hand_weapons.h"
#include "economy/cash_reward.h"
#include "effects/camera.h"
#include "effects/text_boxes.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/resources.h"
#include "quests/marks.h"
#include "quests/parts.h"
#include "sounds/economy.h"
#include "vehicles/crew.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void quest_sound(SoundId what, double gain, double pitch, Falloff falloff) {
    sfx_play(camera()->x, camera()->y, what, gain, pitch, falloff);
}

void slow_motion() {
    game_speed().hold(0.02, 80, false);
    camera()->centerCamera = 80;
}

int cash_of_all() {
    int least = resources()[0][Resource::itmCash];
    for (int slot = 1; slot < players().count; ++slot)
        least = std::min(least, resources()[slot][Resource::itmCash]);
    return least;
}

namespace {

// In the middle of the picture. In a fight, which goes on there, smaller and as high as words may stand.
void announce(std::string text, Color top, double below, double shake, double time, double scale = 1) {
    if (wanted().in_danger()) below = -gui_height, shake = 0, scale = 0.6;
    show_text({.text = std::move(text),
               .y = below,
               .fromEye = true,
               .top = top,
               .bottom = quest_orange,
               .shake = shake,
               .scaleShake = 0.01 * shake,
               .time = time,
               .scale = scale});
}

bool carries_as_good(int slot, Weapon gun) {
    const auto has = [gun](const auto& person) {
        return std::ranges::any_of(std::array{person.wep, person.wep2}, [gun](Weapon own) {
            return own == gun || hwep(own).price > hwep(gun).price;
        });
    };
    if (const objHuman* person = as<objHuman>(get(players()[slot].obj))) return has(*person);
    const HumanRecord* record = aboard(slot).record;
    return record && has(*record);
}

// The dearest gun that they can pay for, or else the next one: better than what any of them carries. None:
// one has the best.
Weapon next_gun(int cash) {
    const auto price = [](Weapon gun) { return hwep(gun).price; };
    std::vector<Weapon> within_reach, too_dear;
    for (const Weapon gun : weapons_in_shops()) {
        bool known = false;
        for (int slot = 0; slot < players().count; ++slot) known |= carries_as_good(slot, gun);
        if (!known) (price(gun) <= cash ? within_reach : too_dear).push_back(gun);
    }
    if (!within_reach.empty()) return std::ranges::max(within_reach, {}, price);
    return too_dear.empty() ? Weapon::none : std::ranges::min(too_dear, {}, price);
}

void pay() {
    Quests& now = quests();
    double& level = now.level[now.curQuest];
    const int before = now.tier(now.curQuest);
    now.card.earned = cash_reward(5, level);
    now.card.gun = next_gun(cash_of_all() + now.card.earned);
    level = std::min(level + Quests::qProgAm, 2.0);
    if (now.tier(now.curQuest) != before)
        announce(std::string(name_of(now.curQuest)) + " LEVEL UP", c_lime, 128, 1, 70);
}

// What each kind leaves behind, however it ended.
void clear_up(bool success) {
    Quests& now = quests();
    now.card.col = success ? c_lime : c_red;
    now.card.stays = success ? Quests::Card::news + Quests::Card::work : 0;
    now.card.greets = success ? 0 : Quests::Card::news;  // first one reads why
    now.inQuest = false;
    now.arrow.alphaG = 0;
    if (const auto clear = quest_rules(std::exchange(now.curQuest, QuestKind::none)).clear_up) clear(success);
    now.vehReady = nullptr;
    // Whoever still needs help may be asked again.
    objHuman* giver = as<objHuman>(get_alive(now.questGiver));
    if (!giver) return;
    giver->questStart = false;
    if (giver->quest != QuestKind::none && !instance_alive(giver->myQuest)) put_quest_icon(*giver);
}

}  // namespace

void quest_complete() {
    Quests& now = quests();
    if (!now.inQuest) return;
    const QuestRules& rules = quest_rules(now.curQuest);
    if (rules.finish) rules.finish(true);
    if (!wanted().in_danger()) slow_motion();
    quest_sound(snd::quest_success, 0.7, 0.8 + random(0.4));
    announce(rules.won, c_lime, -128, 2, 70);
    pay();
    clear_up(true);
    now.arrow.alpha = 0;
}

void quest_fail(std::string_view why) {
    Quests& now = quests();
    if (!now.inQuest) return;
    const QuestRules& rules = quest_rules(now.curQuest);
    if (rules.finish) rules.finish(false);
    quest_sound(snd::quest_fail, 1, 0.8 + random(0.4));
    announce(rules.lost, c_red, -256, 2, 50);
    if (!why.empty()) announce(std::string(why), c_white, -192, 0, 150, 0.6);
    now.card.next.clear();  // it is told once
    now.card.earned = 0;
    clear_up(false);
}

void quest_loses(objHuman& dead) {
    Quests& now = quests();
    if (objQuestIcon* icon = as<objQuestIcon>(get_alive(dead.myQuest))) {
        icon->fail = true;
        instance_destroy(*icon);
    }
    if (!now.inQuest) return;
    const GameObject* taxi = get(now.taxi.car);
    if (now.curQuest == QuestKind::taxi && taxi && get(dead.io) == taxi && now.taxi.type == TaxiType::calm)
        now.taxi.patience += 50;
    if (Ref<GameObject>* place = place_in_escort(dead)) *place = nullptr;
    dead.escortNo = -1;
    if (quest_rules(now.curQuest).needsGiver && get(now.questGiver) == &dead)
        quest_fail("The person who asked you has died");
}

// Hits, death, and words.
#include <algorithm>

#include "combat/item_weapon.h"
#include "economy/car_key.h"
#include "economy/item_pickup.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "people/aim.h"
#include "people/danger.h"
#include "people/human.h"
#include "people/human_weapons.h"
#include "people/player_hurt.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "quests/quests.h"
#include "sounds/people.h"
#include "sprites/people.h"
#include "vehicles/crew.h"
#include "world/players.h"
#include "world/sfx.h"

namespace {

// Friends by profession don't fight each other over a stray shot.
bool same_side(const GameObject& a, const GameObject& b) {
    if (&a == &b) return false;
    if (a.player >= 0 || b.player >= 0) return a.player >= 0 && b.player >= 0;
    return (a.police && b.police) || (a.syndi && b.syndi);
}

// On with a shot, and away from all else.
double thrown_by(const GameObject& hit, const objHuman& victim) {
    const bool flies = !hit.explosion && (hit.hs != 0 || hit.vs != 0);
    return flies ? point_direction(0, 0, hit.hs, hit.vs) : point_direction(hit.position(), victim.position());
}

}  // namespace

// Armed people who had other things in mind fight now.
void objHuman::fight_back() {
    const bool peaceful = aiState == AiState::wander || aiState == AiState::follow ||
                          aiState == AiState::quest || aiState == AiState::flee || aiState == AiState::idle;
    if (!peaceful || (wep == Weapon::none && wep2 == Weapon::none)) return;
    soldier.prev = aiState == AiState::flee ? flee.prev : aiState;
    soldier.tmr = 100;
    aiState = AiState::soldier;
}

// A vest takes the whole hit, as long as anything is left of it: then this is false. A player who has little
// left feels it, and has a moment to get away. As long as all friends live he loses but a little then, and
// has such a moment again after each blow, whatever it was, unless he `stays` in fire: so the first one falls
// late, and the others soon after.
bool objHuman::lose_health(double damage, bool stays) {
    if (!canDie) return false;
    const double little = maxHp / 3;
    const bool bare = le(armor, 0), was_well = gt(hp, little);
    const bool covered = !by_ai() && players()[player].covered && (was_well || !stays);
    if (covered && respite.running()) return false;
    if (covered && bare) damage = std::min(damage, was_well ? std::max(hp - little, 1.0) : 1);
    (bare ? hp : armor) -= damage;
    armor = std::max(armor, 0.0);
    if (by_ai()) return bare;
    hud().refresh();
    if (was_well && lt(damage, maxHp)) hp = std::max(hp, 1.0);  // the next blow is the last
    if (gt(hp, little)) return bare;
    if (was_well || (covered && bare)) respite = covered ? 180 : 60;
    if (was_well) player_in_danger(*this);
    return bare;
}

// A running quest would end by one stray shot at whom it is about. And friends who fight side by side fire
// past each other, unless one means the other.
bool objHuman::is_spared_by(const GameObject& by) const {
    constexpr double beside = 64;
    if (is_friend(by)) return point_distance(position(), by.position()) < beside || !points_at(by, *this);
    return by.player >= 0 && by_ai() && (escortNo >= 0 || questStart);
}

// Friends settle it among themselves.
bool objHuman::is_crime_of(const GameObject* attacker) const {
    return wantedKill && !(attacker && is_friend(*attacker));
}

void objHuman::hurt(GameObject& by) {
    io = by;
    if (tumble.die) return;
    GameObject* attacker = get(by.shooter);
    shooter = by.shooter;
    if (attacker && syndi) attacker->acting().syndiEnemy = syndiEnemyTmrDef;
    const bool stray = is_stray_shot(by, *this);
    if (!stray && (!attacker || !same_side(*attacker, *this))) fight_back();
    if (!by_ai()) set_alarm(close_menu, 1);

    if (!soldier.aiming.running()) soldier.shootTmr = 0;
    const double push = thrown_by(by, *this);
    const double strength = clamp(by.dmg * 5, 0, 5);
    hsadd += lx(push) * strength;
    vsadd += ly(push) * strength;
    shake_obj(*this, 5, 0.5);
    const bool stays = !by.explosion && !steers() && !boards() && !boarding_.exitVeh;
    if (by.explosion || !respite.running()) lose_health(by.dmg, stays);
    cola = 1;
    if (gt(hp, 0)) player_hurt(*this);
    reeling = by_ai() ? 20 : 3;
    headDir += choose(11, -11);
    chassiDir += choose(60, -60);
    flee.look = 0;
    flee.lookChill = 100 + random(50);
    legInd = 0;
    const double heard = std::max(0.5, pains_heard.gain());  // who shoots hears each hit
    sfx_play(x, y, choose(snd::pain_1, snd::pain_2), heard, 0.7 + random(0.8), {512, 2000});

    const bool in_defence = criminal && attacker && get(target) == attacker;
    if (!syndi && is_crime_of(attacker) && !in_defence && !stray) wanted_add(attacker, 0.1, 1);
    alarm_people(position(), 700, attacker);
    death(by);
    if (by_ai() && attacker && !stray && !(police && attacker->police) && !(syndi && attacker->syndi))
        fight(*this, *attacker);
    flash_red(by.position());
    show_hit(by.explosion ? position() : by.position(), push);
    by.hit_mark();
    by.death(*this);
}

void objHuman::show_death_marker() {
    ef_fade<objFadeEfSky>(position() - Vec2{0, 40}, spr::fx_death_marker, c_red,
                          {.alpha = 0.6,
                           .size = 0.4,
                           .speed = {0, -0.1},
                           .spin = choose(1.0, -1.0),
                           .start = 20,
                           .disSpd = 0.05});
}

// Run by every hit and touch: ends only who has no health left, and once.
void objHuman::death(GameObject& by) {
    io = by;
    if (gt(hp, 0) || !canDie || tumble.die) return;
    GameObject* killer = get(shooter);
    quest_loses(*this);
    if (GameObject* car = get_alive(carKey)) drop_car_key(position(), *car);
    reload = 0;
    if (!by_ai()) {
        leave_belongings(*this, player, position());
        equip();
        player_fell(*this, by, killer);
    } else if (objItemWep* weapon = hwep_unequip(*this)) {
        weapon->refill();
        weapon->ofTheDead = true;
    }
    shake_obj(*this, 8, 0.5);

    if (killer && killer->player >= 0) {
        if (killer->typeObj == TypeObj::vehicle) stat_add(Stat::peopleRanOver, 1, killer->player);
        stat_add(police  ? Stat::governmentsWasted
                 : syndi ? Stat::syndicatesWasted
                         : Stat::civiliansWasted,
                 1, killer->player);
    }
    if (syndi)
        sfx_play(x, y, choose(snd::death_syndi_1, snd::death_syndi_2, snd::death_syndi_3), 1,
                 0.8 + random(0.5));
    else
        sfx_play(x, y,
                 choose(snd::death_1, snd::death_2, snd::death_3, snd::death_4, snd::death_5, snd::death_6),
                 1, 0.6 + random(0.4));
    fall_from_seat(*this);
    if (by_ai()) show_death_marker();
    alarm_people(position(), 400, killer);
    if (syndi) provoke_guards(position(), 400, killer);
    if (syndi || vis) {
        wanted_add(killer, -1, -1);
    } else {
        const bool stray = is_stray_shot(by, *this);
        if (is_crime_of(killer) && !stray) wanted_add(killer, 1, 1);
        if (police && !stray)
            wanted_add(killer, 2, 3);
        else if (by_ai() && !police && choose(true, false, false))
            drop<Resource::itmCash>(position());
    }

    const double strength = clamp(by.dmg * 1.5, 5, 10);
    tumble.reStand = false;
    throw_body(thrown_by(by, *this), strength, clamp(by.dmg * 2, 5, 10) * (0.6 + random(0.4)));
}

// ---- Words

namespace {
constexpr struct {
    const char* text;
    Color top;
} greetings[] = {{"Hello", c_white}, {"Hi!", c_white}, {"Oi Bruv", c_yellow}};
}  // namespace

// Who has a quest is heard from afar, and who waits for something from as far as his car may stand.
double objHuman::reached_from() const {
    if (quest == QuestKind::none) return 0;
    return quest_awaits(*this) ? 96 : 48;
}

// Another person spoke to this one. It answers once in a while, or tells of its quest, and stops to talk.
void objHuman::use(GameObject& by, objPlayerAction& probe) {
    objHuman* speaker = as<objHuman>(&by);
    if (!speaker || speaker == this || seated() || off_its_feet()) return;
    const char* deed = quest_deed(*this, *speaker);
    const Turn turn = *deed ? Turn::people : player < 0 ? Turn::greetings : Turn::friends;
    // Who runs past means something else.
    const double side = angle_difference(speaker->aimDir, point_direction(speaker->position(), position()));
    if (turn == Turn::greetings && std::abs(side) > 60) return;
    // Who still speaks does nothing, but no car takes a press that was meant for him.
    if (!probe.claim(turn, talkCool ? "" : deed) || talkCool) return;
    io = by;
    talkCool = true;
    set_alarm(talk_again, 15);
    if (quest != QuestKind::none)
        quests_apply(*this, *speaker);
    else if (aiState != AiState::flee)
        greet();
    if (aiState != AiState::talk) talk.prev = aiState;
    aiState = AiState::talk;
    talk.with = speaker;
}

// Never the same twice in a row.
void objHuman::greet() {
    constexpr int lines = static_cast<int>(std::size(greetings));
    curTalk = (curTalk + 1 + irandom(lines - 2)) % lines;
    const auto& line = greetings[curTalk];
    show_text_talk({.text = line.text,
                    .top = line.top,
                    .bottom = 0x808080,
                    .shake = 2,
                    .scaleShake = choose(0, 0, 0, 0.1),
                    .time = 100,
                    .follow = *this,
                    .driftSpeedY = -0.1,
                    .yOffset = -64,
                    .chat = true});
}

void objHuman::show_text_talk(TextBox text) {
    myText = show_text(std::move(text), myText);
    sfx_play(x, y, talk.next_line(), 1, talk.pitch + random_range(-0.1, 0.1), {250, 1000});
}

// Another person takes this one by the arms.
void objHuman::drag(GameObject& by, objPlayerAction&) {
    io = by;
    objHuman* helper = as<objHuman>(&by);
    if (!helper || helper == this || !crippled || get(helper->dragging) || get(dragged) || seated()) return;
    if (helper->by_ai() && get(helper->ambuTarget) != this) return;  // he has just given up
    helper->dragging = *this;
    helper->dragThisPress = true;
    dragged = helper;
}

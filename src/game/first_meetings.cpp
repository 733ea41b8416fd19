#include "game/first_meetings.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "economy/dig_spot.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "people/items.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"

namespace {

// Whom guards surround is met before they mind the player, who may not see it yet.
double margin_of(const Instance& thing) { return is<objVisCrystal>(thing) ? 250 : -80; }

// It itself, or while it is out of the picture the player who comes closest.
GameObject& who_tells_of(GameObject& thing) {
    GameObject* nearest = &thing;
    if (world_view().rect().grown(-80).contains(thing.position())) return thing;
    double best = 1e9;
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        const double way = body ? point_distance(body->position(), thing.position()) : best;
        if (way < best) nearest = body, best = way;
    }
    return *nearest;
}

constexpr std::string_view base = "A base: stay on the road, or destroy all its guns",
                           hidden = "Hidden: nobody sees you here",
                           unseen = "Out of sight: keep away until the stars are gone";

bool hunts_player(const objGov& officer) {
    const GameObject* prey = get(officer.target);
    return prey && prey->player >= 0 && officer.soldier.sees;
}

// What a player reads of himself.
bool is_about(const objHumanPlayer& person, std::string_view words) {
    return words == hidden ? person.cover.hides() : words == unseen && is_out_of_sight(person);
}

bool is_met(const Instance& thing, double near, std::string_view words) {
    const objCivilian* guest = as<objCivilian>(&thing);
    const objGov* officer = as<objGov>(&thing);
    const objHumanPlayer* hider = as<objHumanPlayer>(&thing);
    if ((guest && guest->quest != QuestKind::taxi) || (officer && !hunts_player(*officer))) return false;
    if (hider && (!is_about(*hider, words) || hud()[hider->player].hudMenuG != HudMenu::none)) return false;
    const bool digs = is<objDigSpot>(thing);
    return world_view().rect().grown(margin_of(thing)).contains({thing.x, thing.y}) &&
           std::ranges::any_of(players(), [&](const Player& player) {
               const GameObject* body = get(player.obj);
               return body && (!digs || body->typeObj == TypeObj::human) &&
                      point_distance(body->position(), {thing.x, thing.y}) < near;
           });
}

}  // namespace

// During a quest only what belongs to it, and in a fight nothing but who hunts and what hides.
bool FirstMeetings::can_wait(const Instance& thing) const {
    if (is<objEscortHunters>(thing)) return false;
    const objHumanPlayer* hider = as<objHumanPlayer>(&thing);
    const bool of_fight = is<objGov>(thing) || (hider && (hider->cover.hides() || is_out_of_sight(*hider)));
    return quests().inQuest || (fight.running() && !of_fight);
}

// It lasts until for a while no player has fired or lost health.
void FirstMeetings::notice_fight() {
    constexpr double calms_down = 240;
    double now = 0;
    bool fires = false;
    for (const Player& player : players()) {
        const GameObject* body = get(player.obj);
        const objHuman* person = as<objHuman>(body);
        now += body ? body->hp : 0;
        fires |= person && person->wepEquip && person->wepCool.running();
    }
    fight.count(game_speed().gs);
    if (fires || lt(now, health)) fight = calms_down;
    health = now;
}

// Words that have hardly been read come again.
void FirstMeetings::put_off() {
    constexpr double half = 120;
    for (const TextBox& box : text_boxes().stext)
        if (box.number == latest.words && box.time > half) said.pop_back();
    end_text(latest.words);
}

void FirstMeetings::step() {
    notice_fight();
    if (game_flow().allDead) return end_text(latest.words);
    static constexpr struct {
        TypeId (*type)();
        std::string_view words;
        double near = 480;
    } things[] = {{type_of<objEscortHunters>, "Hunters: drive away or shoot", 900},
                  {type_of<objVisPearl>, "A pearl: break its spiked eggs first"},
                  {type_of<objVisCrystal>, "A crystal: shoot it, and its guards", 800},
                  {type_of<objDigSpot>, "Dig here for guns and loot", 130},
                  {type_of<objSyndiWall>, "A cage: its guards drop the key"},
                  {type_of<objSyndiTower>, base},
                  {type_of<objSyndiTurrStation>, base},
                  {type_of<objCivilian>, "Stop here in a yellow taxi"},
                  {type_of<objGov>, "Officers are after you: get out of their sight"},
                  {type_of<objHumanPlayer>, hidden},
                  {type_of<objHumanPlayer>, unseen}};
    const bool warned = std::ranges::any_of(wanted().syndiWarned, &Countdown::running);
    const GameObject* met = get(latest.of);  // it may be broken or left behind, or he has got in
    if (!met || !world_view().rect().grown(std::max(0.0, margin_of(*met))).contains(met->position()))
        end_text(latest.words);
    for (const TextBox& box : text_boxes().stext) {
        if (box.number == latest.words) continue;
        // What a thing tells itself leads further than its lesson.
        if (met && !is<objHuman>(*met) && get(box.follow) == met) return end_text(latest.words);
        return put_off();
    }
    const bool reads = is_shown(latest.words);
    if (reads) {
        const objHumanPlayer* person = as<objHumanPlayer>(met);
        const bool hides = person && (said.back() == hidden || said.back() == unseen);
        if (can_wait(*met) || (hides && !is_about(*person, said.back()))) return put_off();
        const bool of_pockets = person && !hides;
        if (!of_pockets) return;  // those can wait for what he has come to
    }
    for (const auto& [type, words, near] : things) {
        if (std::ranges::count(said, words) > 0 || (warned && words == base)) continue;
        RosterWalk walk(awake_of_kind(type()), next_birth());
        while (Instance* thing = walk.next()) {
            if (can_wait(*thing) || !is_met(*thing, near, words)) continue;
            if (reads) put_off();
            return say(static_cast<GameObject&>(*thing), words, std::string(words));
        }
    }
    if (!reads && !fight.running()) explain_pockets();
}

// What somebody has found. He knows what he came with.
void FirstMeetings::explain_pockets() {
    for (const Player& player : players()) {
        objHuman* person = as<objHuman>(get(player.obj));
        if (!person || quests().inQuest) continue;
        for (const ItemSlot& slot : person->item) {
            const Item& item = item_kind(slot.id);
            const bool known = slot.id == ItemId::grenade || slot.id == ItemId::shovel;
            if (known || item.purpose.empty() || std::ranges::count(said, item.purpose) > 0) continue;
            std::string does(item.purpose);
            does[0] = static_cast<char>(std::tolower(does[0]));
            return say(*person, item.purpose, std::string(item.name) + ": " + does);
        }
    }
}

void FirstMeetings::say(GameObject& about, std::string_view what, std::string words) {
    latest.of = about;
    GameObject& teller = who_tells_of(about);
    const bool of_player = teller.player >= 0;
    latest.words = show_text({.text = std::move(words),
                              .top = of_player ? words_for(teller.player) : c_white,
                              .bottom = make_colour_rgb(255, 160, 64),
                              .time = 240,
                              .follow = teller,
                              .yOffset = of_player ? -100.0 : -64.0});  // above his sign
    said.push_back(what);
}

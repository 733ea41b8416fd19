#include "game/first_meetings.h"

#include <algorithm>
#include <utility>

#include "combat/item_weapon.h"
#include "economy/construction/structures.h"
#include "economy/dig_spot.h"
#include "economy/hidden_pack.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "people/human_weapons.h"
#include "people/items.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/controls.h"
#include "players/hud.h"
#include "quests/kinds.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"

enum class When : unsigned char { in_peace, in_fights, in_quests };  // each also in those before

struct Lesson {
    TypeId (*about)();  // what players come to, or they themselves
    std::string_view words;
    double near = 480;    // so close a player has to be
    double margin = -80;  // so far outside the picture it may be
    bool on_foot = false;
    When when = When::in_peace;
    bool (*applies)(const GameObject& one) = [](const GameObject&) { return true; };
};

namespace {

bool is_built(const GameObject& one) { return as<objConHouse>(&one)->constructed; }
bool is_unknown_base(const GameObject&) {
    return std::ranges::none_of(wanted().syndiWarned, &Countdown::running);
}
bool is_new_pearl(const GameObject& one) { return !as<objVisPearl>(&one)->has_told(); }
bool wants_taxi(const GameObject& one) {
    return as<objCivilian>(&one)->quest == QuestKind::taxi && !quests().inQuest;
}
bool hunts_player(const GameObject& one) {
    const objGov& officer = *as<objGov>(&one);
    const GameObject* prey = get(officer.target);
    return prey && prey->player >= 0 && officer.soldier.sees;
}
bool is_better_gun(const GameObject& one) {
    const objItemWep& gun = *as<objItemWep>(&one);
    const auto is_worse = [&gun](Weapon held) {
        return held == Weapon::none || hwep(held).price < hwep(gun.wep).price;
    };
    return gun.ammo + gun.backup > 0 && std::ranges::any_of(players(), [&](const Player& player) {
               const objHuman* body = as<objHuman>(get(player.obj));
               return body && is_worse(body->wep) && is_worse(body->wep2);
           });
}
bool is_hidden(const GameObject& one) {  // from somebody
    return wanted().in_danger() && as<objHumanPlayer>(&one)->cover.hides();
}
bool pulls_against_friend(const GameObject& one) {
    return std::ranges::any_of(players(), [&one](const Player& player) {
        const GameObject* other = get(player.obj);
        return other && waits_for(one, *other) && waits_for(*other, one);
    });
}
bool waits_for_friend(const GameObject& one) {
    return !pulls_against_friend(one) && std::ranges::any_of(players_in(one), [](int slot) {
        return players()[slot].waits.shown.running();
    });
}
bool was_hit_by_friend(const GameObject& one) {
    const objHuman* shooter = as<objHuman>(get(one.shooter));  // cars only throw friends over
    return shooter && shooter != &one && shooter->player >= 0;
}
bool pulls_in_vain(const GameObject& one) {  // the trigger of a gun that fires once a press
    return !as<objHumanPlayer>(&one)->keepsPressing.running();
}

constexpr std::string_view friend_is_far = "A friend is too far away: dots point to him";
constexpr std::string_view friends_part = "You hold each other back: one must turn round";
constexpr std::string_view base = "A base: stay on the road, or blow up all its guns";
constexpr Lesson lessons[] = {
    {.about = type_of<objHumanPlayer>,
     .words = friends_part,
     .when = When::in_quests,
     .applies = pulls_against_friend},
    {.about = type_of<objVehiclePar>,
     .words = friends_part,
     .when = When::in_quests,
     .applies = pulls_against_friend},
    {.about = type_of<objHumanPlayer>,
     .words = friend_is_far,
     .when = When::in_quests,
     .applies = waits_for_friend},
    {.about = type_of<objVehiclePar>,
     .words = friend_is_far,
     .when = When::in_quests,
     .applies = waits_for_friend},
    {.about = type_of<objEscortHunters>,
     .words = "Hunters: drive away or shoot",
     .near = 900,
     .when = When::in_quests},
    {.about = type_of<objVisPearl>,
     .words = "A pearl: blow up its spiked eggs first",
     .when = When::in_fights,
     .applies = is_new_pearl},
    // Before its guards mind the player, who may not see it yet.
    {.about = type_of<objVisCrystal>,
     .words = "A crystal: shoot it, and its guards",
     .near = 800,
     .margin = 250,
     .when = When::in_fights},
    {.about = type_of<objDigSpot>, .words = "Dig here for guns and loot", .near = 130, .on_foot = true},
    {.about = type_of<objConHouse>,
     .words = "Your house: sleep heals, Set Respawn brings you back",
     .applies = is_built},
    {.about = type_of<objHiddenPack>, .words = "A hidden package: find them all"},
    {.about = type_of<objSyndiWall>,
     .words = "A cage: four guards have its key. Use grenades",
     .when = When::in_fights},
    {.about = type_of<objSyndiTower>, .words = base, .when = When::in_fights, .applies = is_unknown_base},
    {.about = type_of<objSyndiTurrStation>,
     .words = base,
     .when = When::in_fights,
     .applies = is_unknown_base},
    {.about = type_of<objItemWep>,
     .words = "A better gun: take it",
     .near = 350,
     .on_foot = true,
     .when = When::in_fights,
     .applies = is_better_gun},
    {.about = type_of<objHumanPlayer>,
     .words = "Friends' shots and grenades hurt, too",
     .when = When::in_quests,
     .applies = was_hit_by_friend},
    {.about = type_of<objHumanPlayer>,
     .words = "Press again for each shot",
     .when = When::in_fights,
     .applies = pulls_in_vain},
    {.about = type_of<objCivilian>, .words = "Stop here in a yellow taxi", .applies = wants_taxi},
    {.about = type_of<objGov>,
     .words = "Officers are after you: get out of their sight",
     .when = When::in_fights,
     .applies = hunts_player},
    {.about = type_of<objHumanPlayer>,
     .words = "Hidden: nobody sees you here",
     .when = When::in_fights,
     .applies = is_hidden},
    {.about = type_of<objHumanPlayer>,
     .words = "Out of sight: keep away until the stars are gone",
     .when = When::in_fights,
     .applies = is_out_of_sight},
};

bool is_in_picture(const GameObject& one, double margin) {
    return world_view().rect().grown(margin).contains(one.position());
}

bool is_met(const GameObject& one, const Lesson& lesson) {
    const bool reads_menu = one.player >= 0 && hud()[one.player].hudMenuG != HudMenu::none;
    return !reads_menu && is_in_picture(one, lesson.margin) && lesson.applies(one) &&
           std::ranges::any_of(players(), [&](const Player& player) {
               const GameObject* body = get(player.obj);
               return body && (!lesson.on_foot || body->typeObj == TypeObj::human) &&
                      point_distance(body->position(), one.position()) < lesson.near;
           });
}

GameObject* find_met(const Lesson& lesson) {
    RosterWalk walk(awake_of_kind(lesson.about()), next_birth());
    while (Instance* one = walk.next())
        if (is_met(static_cast<GameObject&>(*one), lesson)) return static_cast<GameObject*>(one);
    return nullptr;
}

// It itself, or the player who comes closest while it is out of the picture, or while friends read what their
// keys do: one of them always does. Officers would seem to say it: whom they hunt.
GameObject& who_tells_of(GameObject& thing, bool keys) {
    if (const objGov* officer = as<objGov>(&thing)) return *get(officer->target);
    if (is_in_picture(thing, -80) && !(keys && players().count > 1)) return thing;
    GameObject* nearest = &thing;
    double best = 1e9;
    for (const Player& player : players()) {
        GameObject* body = get(player.obj);
        const double way = body ? point_distance(body->position(), thing.position()) : best;
        if (way < best) nearest = body, best = way;
    }
    return *nearest;
}

}  // namespace

bool FirstMeetings::may_tell(const Lesson* lesson) const {
    const bool hurries = quests().inQuest && quest_rules(quests().curQuest).hurries;
    const When now = hurries ? When::in_quests : wanted().in_danger() ? When::in_fights : When::in_peace;
    return (lesson ? lesson->when : When::in_peace) >= now;
}

// Words that have hardly been read come again.
void FirstMeetings::put_off() {
    constexpr double half = 120;
    for (const TextBox& box : text_boxes().stext)
        if (box.number == latest.words && box.time > half) said.pop_back();
    end_text(latest.words);
}

void FirstMeetings::step() {
    if (game_flow().allDead) return end_text(latest.words);
    GameObject* met = get(latest.of);  // it may be broken or left behind, or he has got in
    const Lesson* lesson = latest.lesson;
    if (!met || !is_in_picture(*met, lesson ? std::max(0.0, lesson->margin) : 0)) put_off();
    bool reads = false, over_world = false, keys = false, speech = false;
    for (const TextBox& box : text_boxes().stext) {
        if (box.number == latest.words) {
            reads = true;
            over_world = box.panel < 0;
            continue;
        }
        if (box.chat) continue;  // somebody always speaks to one of the friends
        // What a thing tells itself leads further than its lesson.
        if (met && !is<objHuman>(*met) && get(box.follow) == met) return end_text(latest.words);
        (box.marks ? keys : speech) = true;
    }
    if (reads) {
        const bool has_changed = lesson && met->player >= 0 && !lesson->applies(*met);
        if (has_changed || !may_tell(lesson) || (over_world && (speech || keys))) return put_off();
        if (lesson || speech || keys) return;  // what he carries can wait for what he has come to
    } else if (speech) {
        return;
    }
    for (const Lesson& next : lessons) {
        if (!may_tell(&next) || std::ranges::count(said, next.words) > 0) continue;
        GameObject* thing = find_met(next);
        if (!thing) continue;
        GameObject& teller = who_tells_of(*thing, keys);
        if (keys && teller.player < 0) continue;
        if (reads) put_off();
        return say(*thing, teller, &next, next.words, std::string(next.words));
    }
    if (!reads && !keys && may_tell(nullptr)) explain_pockets();
}

// What somebody has found, and the key that leads there or uses it. He knows what he came with.
void FirstMeetings::explain_pockets() {
    for (const Player& player : players()) {
        objHuman* person = as<objHuman>(get(player.obj));
        if (!person) continue;
        for (const ItemSlot& slot : person->item) {
            const Item& item = item_kind(slot.id);
            const bool known = slot.id == ItemId::grenade || slot.id == ItemId::shovel;
            if (known || item.purpose.empty() || std::ranges::count(said, item.purpose) > 0) continue;
            const bool chosen = slot.id == person->item[static_cast<std::size_t>(person->itemCur)].id;
            const Control key = chosen ? Control::skill : Control::itemRight;
            const std::string how = item.use ? control_name(person->player, key) + " - " : "";
            return say(*person, *person, nullptr, item.purpose,
                       how + std::string(item.name) + after_colon(item.purpose));
        }
    }
}

void FirstMeetings::say(GameObject& about, GameObject& teller, const Lesson* lesson, std::string_view what,
                        std::string words) {
    latest.of = about;
    latest.lesson = lesson;
    const bool of_player = teller.player >= 0;
    latest.words = show_text({.text = std::move(words),
                              .top = of_player ? words_for(teller.player) : c_white,
                              .bottom = c_orange,
                              .time = 240,
                              .follow = teller,
                              .yOffset = -64,
                              .panel = teller.player});
    said.push_back(what);
}

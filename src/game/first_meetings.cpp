#include "game/first_meetings.h"

#include <algorithm>

#include "economy/dig_spot.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "enemies/crystal.h"
#include "enemies/pearl.h"
#include "enemies/syndi_wall.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "quests/quests.h"
#include "world/players.h"

namespace {

bool is_met(const Instance& thing, double near) {
    const bool digs = is<objDigSpot>(thing);
    if (digs && quests().inQuest) return false;  // that has time
    return world_view().rect().grown(-80).contains({thing.x, thing.y}) &&
           std::ranges::any_of(players(), [&](const Player& player) {
               const GameObject* body = get(player.obj);
               return body && (!digs || body->typeObj == TypeObj::human) &&
                      point_distance(body->position(), {thing.x, thing.y}) < near;
           });
}

// What a key does right here.
bool somebody_reads_a_key() {
    return std::ranges::any_of(players(), [](const Player& player) {
        const objHuman* person = as<objHuman>(get(player.obj));
        return person && person->prompt.is_read();
    });
}

bool speaks(const GameObject& thing, int besides) {
    return std::ranges::any_of(text_boxes().stext, [&](const TextBox& box) {
        return box.number != besides && get(box.follow) == &thing;
    });
}

}  // namespace

// Words that have hardly been read come again.
void FirstMeetings::put_off() {
    constexpr double half = 120;
    for (const TextBox& box : text_boxes().stext)
        if (box.number == latest.words && box.time > half) {
            said.pop_back();
            return end_text(latest.words);
        }
}

void FirstMeetings::step() {
    constexpr std::string_view base = "A base: destroy all its guns";
    static constexpr struct {
        TypeId (*type)();
        std::string_view words;
        double near = 480;
    } things[] = {{type_of<objEscortHunters>, "A hunter is after who you escort: shoot him", 900},
                  {type_of<objVisPearl>, "A pearl: break its spiked eggs first"},
                  {type_of<objVisCrystal>, "A crystal: shoot it to pieces"},
                  {type_of<objDigSpot>, "Something is buried here: dig for guns and loot", 130},
                  {type_of<objSyndiWall>, "A cage: soldiers drop its key card"},
                  {type_of<objSyndiTower>, base},
                  {type_of<objSyndiTurrStation>, base},
                  {type_of<objCivilian>, "Wants a ride: stop here in a yellow taxi"}};
    const bool warned = std::ranges::any_of(wanted().syndiWarned, &Countdown::running);
    const GameObject* met = get(latest.of);  // it may be broken or left behind, or he has got in
    if (!met || !world_view().rect().contains(met->position()) || (warned && said.back() == base))
        end_text(latest.words);
    if (somebody_reads_a_key()) return put_off();
    if (met && speaks(*met, latest.words)) {  // what a thing tells leads further, what a person says does not
        if (is<objHuman>(*met)) return put_off();
        end_text(latest.words);
    }
    if (is_shown(latest.words)) return;  // one after the other
    for (const auto& [type, words, near] : things) {
        if (std::ranges::count(said, words) > 0 || (warned && words == base)) continue;
        RosterWalk walk(awake_of_kind(type()), next_birth());
        while (Instance* thing = walk.next()) {
            const objCivilian* person = as<objCivilian>(thing);
            const bool asks = person && person->quest == QuestKind::taxi && !quests().inQuest;
            if ((person && !asks) || !is_met(*thing, near) || speaks(static_cast<GameObject&>(*thing), 0))
                continue;
            latest.of = static_cast<GameObject&>(*thing);
            latest.words = show_text({.text = std::string(words),
                                      .bottom = make_colour_rgb(255, 160, 64),
                                      .time = 240,
                                      .follow = static_cast<GameObject&>(*thing),
                                      .yOffset = -64});
            said.push_back(words);
            break;
        }
    }
}

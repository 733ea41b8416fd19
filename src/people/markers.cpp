/*
 * Marks that check every step whether they still have a reason to exist, and destroy themselves
 * once their person is gone or their time has run out.
 */
#include "people/markers.h"

#include <algorithm>

#include "effects/text_boxes.h"
#include "quests/quests.h"
#include "vehicles/traffic.h"
#include "world/game_speed.h"
#include "world/players.h"

void objCrippled::create() {
    // The count includes this one, so only the first sets the wait; later ones don't put the
    // ambulance off again.
    if (instance_number<objCrippled>() == 1) traffic().ambuSpawnCool = Traffic::ambuSpawnCoolDef;
}

void objCrippled::step() {
    const objHuman* person = get(target);
    if (!person) return instance_destroy(*this);
    x = person->x;
    y = person->y;
}

// Friends take their time to read, and to agree.
bool objHumQuestion::is_thought_over() const {
    constexpr double beside = 150;
    const objHuman* speaker = quests().inQuest ? nullptr : get_alive(giver);
    return speaker && std::ranges::any_of(players(), [speaker](const Player& player) {
               const GameObject* body = get_alive(player.obj);
               return body && point_distance(body->position(), speaker->position()) < beside;
           });
}

void objHumQuestion::step() {
    if (is_thought_over()) {
        keep_text(words);
        // Refilled on each such step, so the countdown begins only when everybody has left or a
        // quest is running.
        timer = lasts;
    }
    timer.count(game_speed().gs);
    unread.count(game_speed().gs);
    if (!timer.running()) instance_destroy(*this);
}

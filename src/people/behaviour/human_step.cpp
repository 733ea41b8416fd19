#include "effects/world_view.h"
#include "people/behaviour/behaviour.h"

namespace {
// In the order of AiState.
constexpr std::array states = {ai_state_wander, ai_state_idle,    ai_state_flee,    ai_state_quest,
                               ai_state_follow, ai_state_soldier, ai_state_protect, ai_state_escort,
                               ai_state_talk,   ai_state_ambu};
}  // namespace

void ai_human_step(objHuman& person) {
    person.backup = 999;  // never runs out
    person.questChill.count(person.gs);
    if (!person.honker.empty()) answer_horn(person);
    if (person.reeling.running()) {
        stand_still(person);
    } else {
        person.jumpOverReady = true;
        states[static_cast<std::size_t>(person.aiState)](person);
    }
    const double gone = get(person.returnVeh) ? 512 : 256;  // a crew stays as long as its vehicle does
    if (person.destOutsideView && !world_view().rect().grown(gone).contains(person.position()))
        instance_destroy(person);
}

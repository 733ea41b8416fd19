#include "players/action_probe.h"

#include <algorithm>
#include <vector>

#include "people/human.h"
#include "players/controls.h"

namespace {

// Quests first, even beside the car that waits for them; then vehicles and boxes. Who has nothing to say but
// hello waits until none of them has answered, and fruit until there is nobody to greet either. Among equals
// the nearest answers first: of two cars in a jam, the one that the player stands at.
enum class Turn : unsigned char { quests, things, greets, fruit };

Turn turn_of(objAllPar& one) {
    if (one.typeObj == TypeObj::bush) return Turn::fruit;
    const objHuman* person = as<objHuman>(&one);
    if (!person) return Turn::things;
    return person->quest == QuestKind::none || person->escortNo >= 0 ? Turn::greets : Turn::quests;
}

}  // namespace

void objPlayerAction::step() {
    std::vector<objAllPar*> around;
    for (objAllPar& one : instance_place_list<objAllPar>(x, y)) around.push_back(&one);
    std::ranges::stable_sort(around, {}, [this](objAllPar* one) { return one->distance_to_point(x, y); });
    for (const Turn turn : {Turn::quests, Turn::things, Turn::greets, Turn::fruit})
        for (objAllPar* one : around)
            if (turn_of(*one) == turn) ask(*one);
    if (GameObject* actor = get(owner);
        actor && actionUsed) {  // mechs and ships let people out on its release
        take_control(player, Control::action);
        actor->acting().land = false;
    }
    instance_destroy(*this);
}

// Whoever was asked before may have ended any of us.
void objPlayerAction::ask(objAllPar& one) {
    GameObject* actor = get(owner);
    if (!actor || &one == actor || !instance_alive(*this) || !instance_exists(one)) return;
    if (!specificObj.empty() && specificObj != Ref<GameObject>(one)) return;
    if (typ == ActionKind::use)
        one.use(*actor, *this);
    else
        one.drag(*actor, *this);
}

void objPlayerAction::touch_interactive(GameObject& other) {
    if (GameObject* actor = get(owner); actor && actor != &other) other.use(*actor, *this);
}

objPlayerAction& act_around(GameObject& owner, ActionKind typ, double size) {
    auto& probe = instance_create<objPlayerAction>(owner.x, owner.y);
    probe.player = owner.player;
    probe.owner = owner;
    probe.typ = typ;
    probe.image_xscale = probe.image_yscale = size;
    return probe;
}

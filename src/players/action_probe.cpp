#include "players/action_probe.h"

#include "people/human.h"
#include "players/controls.h"

namespace {

// Who has nothing to say but hello waits until nothing else has answered: a vehicle, a box.
bool only_greets(objAllPar& one) {
    const objHuman* person = as<objHuman>(&one);
    return person && (person->quest == QuestKind::none || person->escortNo >= 0);
}

}  // namespace

void objPlayerAction::step() {
    const Hits<objAllPar> around = instance_place_list<objAllPar>(x, y);
    for (const bool greets : {false, true})
        for (objAllPar& one : around)
            if (only_greets(one) == greets) ask(one);
    if (actionUsed) take_control(player, Control::action);  // mechs and ships let people out on its release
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

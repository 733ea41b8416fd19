#include "ui/action_probe.h"

void objPlayerAction::step() {
    for (objAllPar& one : instance_place_list<objAllPar>(x, y)) {
        GameObject* actor = get(owner);
        if (!actor || !instance_alive(*this)) break;  // whoever it has met may end it
        if (&one == actor || !instance_exists(one)) continue;
        if (!specificObj.empty() && specificObj != Ref<GameObject>(one)) continue;
        if (typ == ActionKind::use)
            one.use(*actor, *this);
        else
            one.drag(*actor, *this);
    }
    instance_destroy(*this);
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

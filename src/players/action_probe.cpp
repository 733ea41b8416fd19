#include "players/action_probe.h"

#include <algorithm>
#include <vector>

#include "people/human.h"
#include "players/controls.h"

namespace {

// Quests first, even beside the car that waits for them; then vehicles and boxes. Who has nothing to say but
// hello waits until none of them has answered, and fruit and what lies about until there is nobody to greet
// either. Friends stand about wherever something is to be had: they answer last. Among equals the nearest
// answers first: of two cars in a jam, the one that the player stands at.
enum class Turn : unsigned char { quests, things, greets, fruit, friends };

Turn turn_of(objAllPar& one) {
    if (one.typeObj == TypeObj::bush || one.typePar == TypePar::pickup) return Turn::fruit;
    const objHuman* person = as<objHuman>(&one);
    if (!person) return Turn::things;
    if (person->player >= 0) return Turn::friends;
    return person->quest == QuestKind::none || person->escortNo >= 0 ? Turn::greets : Turn::quests;
}

}  // namespace

std::vector<objAllPar*> objPlayerAction::within_reach() {
    constexpr double most = 64;
    const double size = image_xscale, width = sprite_width();
    const auto grow = [=, this](double by) { image_xscale = image_yscale = size * (1 + 2 * by / width); };
    double past_friend = 0;  // who stands in the way
    for (objHuman& one : instance_place_list<objHuman>(x, y))
        if (one.player >= 0 && one.player != player) past_friend = most;
    std::vector<objAllPar*> found;
    grow(most);
    for (objAllPar& one : instance_place_list<objAllPar>(x, y)) {
        grow(std::min(one.overhang() + past_friend, most));
        if (place_meeting(x, y, one)) found.push_back(&one);
    }
    grow(0);
    return found;
}

void objPlayerAction::step() {
    std::vector<objAllPar*> around;
    if (!actionUsed) around = within_reach();
    std::ranges::stable_sort(around, {}, [this](objAllPar* one) { return one->distance_to_point(x, y); });
    for (const Turn turn : {Turn::quests, Turn::things, Turn::greets, Turn::fruit, Turn::friends})
        for (objAllPar* one : around)
            if (turn_of(*one) == turn) ask(*one);
    if (GameObject* actor = get(owner);
        actor && actionUsed) {  // mechs and ships let people out on its release
        take_control(player, Control::action);
        actor->acting().land = false;
        if (objHuman* person = as<objHuman>(actor)) person->action = 0;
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

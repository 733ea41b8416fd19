#include "players/action_probe.h"

#include <algorithm>
#include <utility>

#include "people/human.h"
#include "players/controls.h"

namespace {
constexpr double most = 96;  // nothing is reached from farther than this
}  // namespace

bool objPlayerAction::reaches(const GameObject& one, Vec2 from, double reach) {
    const double scale = image_xscale, width = sprite_width() / scale;
    image_xscale = image_yscale = 2 * reach / width;
    const bool touches = place_meeting(from.x, from.y, one);
    image_xscale = image_yscale = scale;
    return touches;
}

// From a step ahead. A turned lorry fills less than the box around it, so the reach grows until it touches.
double objPlayerAction::way_to(const GameObject& one) {
    GameObject* actor = get(owner);
    const Vec2 from =
        actor && is<objHuman>(*actor) ? position() + polar(16, actor->acting().aimDir) : position();
    double misses = 0, touches = 2 * most;
    while (touches - misses > 3) {
        const double half = (misses + touches) / 2;
        (reaches(one, from, half) ? touches : misses) = half;
    }
    return touches;
}

std::vector<objPlayerAction::Near> objPlayerAction::all_near() {
    const double reach = sprite_width() / 2;
    double past_friend = 0;  // who stands before a vehicle
    for (objHuman& one : instance_place_list<objHuman>(x, y))
        if (one.player >= 0 && one.player != player) past_friend = 64;
    std::vector<Near> found;
    const auto add = [&](GameObject& one, double more) {
        if (one.crew()) more = std::max(more, past_friend);
        if (player >= 0 && &one == get(specificObj)) more = most;  // he has just run past it
        if (may_ask(one) && reaches(one, position(), reach + more)) found.push_back({&one, way_to(one)});
    };
    const double scale = image_xscale;
    image_xscale = image_yscale = scale * (1 + most / reach);
    const auto entities = instance_place_list<objAllPar>(x, y);
    const auto places = instance_place_list<objInterPar>(x, y);
    image_xscale = image_yscale = scale;
    for (objAllPar& one : entities) add(one, one.reached_from());
    for (GameObject& one : places)
        if (!is<objAllPar>(one)) add(one, one.reached_from());
    std::ranges::stable_sort(found, {}, &Near::way);
    return found;
}

// Whoever was asked before may have ended any of us.
bool objPlayerAction::may_ask(const GameObject& one) const {
    const GameObject* actor = get(owner);
    return actor && &one != actor && instance_alive(*this) && instance_exists(one) &&
           (specificObj.empty() || get(specificObj) == &one);
}

bool objPlayerAction::claim(Turn turn, std::string deed) {
    if (asks) {
        heard = {this, turn, std::move(deed)};
        return false;
    }
    return !std::exchange(actionUsed, true);
}

objPlayerAction::Answer objPlayerAction::best_answer() {
    Answer best;
    GameObject* actor = get(owner);
    asks = true;
    for (const Near& near : all_near()) {
        heard = {};
        near.one->use(*actor, *this);
        if (heard.by && (!best.by || heard.turn < best.turn)) best = {near.one, heard.turn, heard.deed};
    }
    asks = false;
    return best;
}

void objPlayerAction::step() {
    GameObject* actor = get(owner);
    if (actor && typ == ActionKind::drag) {
        for (const Near& near : all_near())
            if (may_ask(*near.one)) near.one->drag(*actor, *this);
    } else if (actor && !actionUsed) {
        if (const Answer best = best_answer(); best.by) best.by->use(*actor, *this);
    }
    actor = get(owner);
    if (actor && actionUsed) {  // mechs and ships let people out on its release
        take_control(player, Control::action);
        actor->acting().land = false;
    }
    instance_destroy(*this);
}

objPlayerAction& act_around(GameObject& owner, ActionKind typ, double size) {
    auto& probe = instance_create<objPlayerAction>(owner.x, owner.y);
    probe.player = owner.player;
    probe.owner = owner;
    probe.typ = typ;
    probe.image_xscale = probe.image_yscale = size;
    return probe;
}

objPlayerAction::Answer answer_around(GameObject& owner) {
    objPlayerAction& probe = act_around(owner);
    const objPlayerAction::Answer best = probe.best_answer();
    instance_destroy(probe);
    return best;
}

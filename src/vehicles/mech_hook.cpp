#include "vehicles/mech_hook.h"

#include "engine/draw.h"
#include "people/human.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "vehicles/vehicle.h"
#include "vehicles/wreck.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {

// Out of the pull, past where it was going.
void sling(objMech& mech) {
    mech.hsadd *= 2;
    mech.vsadd *= 2;
}

}  // namespace

void throw_hook(objMech& mech) {
    if (objMechHook* out = get(mech.myHook)) {
        out->let_go();
        mech.hs = mech.hsadd;
        mech.vs = mech.vsadd;
        return sling(mech);
    }
    auto& hook = instance_create<objMechHook>(mech.x, mech.y);
    hook.image_angle = mech.aimDir;
    hook.owner = mech;
    mech.myHook = hook;
    sfx_play(mech.x, mech.y, snd::hook_launch, 1, 0.8 + random(0.4));
}

void hold_hook(objMech& mech) {
    if (objMechHook* out = get(mech.myHook)) out->drag();
}

void objMechHook::let_go() {
    hook = nullptr;
    hookRet = true;
    if (objMech* mech = get(owner); mech && get(mech->myHook) == this) mech->myHook = nullptr;
}

void objMechHook::step() {
    objMech* mech = get(owner);
    if (!mech) return instance_destroy(*this);
    gs = game_speed().gs;
    modeReset.count(gs);
    if (hookRet)
        return_to(*mech);
    else if (hook.empty())
        fly();
    else
        hold(*mech);
}

void objMechHook::fly() {
    const Vec2 way = polar(27 * gs, image_angle);
    x += way.x;
    y += way.y;
    steps.count(gs);
    if (!steps.running()) let_go();
}

void objMechHook::return_to(objMech& mech) {
    const double home = point_direction(position(), mech.position());
    const Vec2 way = polar(20 * gs, home);
    x += way.x;
    y += way.y;
    image_angle = home + 180 + random_range(-11, 11);
    if (point_distance(position(), mech.position()) < 16) instance_destroy(*this);
}

// The first thing that stands in its way, and people.
void objMechHook::touch(objAllPar& other) {
    const bool creature = other.typePar == TypePar::creature;
    if (!hook.empty() || hookRet || get(owner) == &other || (!other.typeCollision && !creature)) return;
    canDrag = creature || is<objVehiclePar>(other) || is<objWreckPar>(other);
    hook = other;
    hookDir = point_direction(other.position(), position()) - other.image_angle;
    hookDis = point_distance(other.position(), position());
    sfx_play(x, y, snd::hook_catch, 1, 0.9 + random(0.3));
}

void objMechHook::hold(objMech& mech) {
    GameObject* caught = get(hook);
    if (!caught) return let_go();
    caught->moveM = caught->typePar == TypePar::creature ? 0 : 0.9;
    if (objHuman* person = as<objHuman>(caught)) person->torsoIndAdd = 1;

    const bool arrived = point_distance(position(), mech.position()) <= 80;
    if (!arrived) haul(mech, *caught);
    const double turn = hookDir + caught->image_angle;
    const Vec2 place = caught->position() + polar(hookDis, turn);
    x = place.x;
    y = place.y;
    image_angle = turn + 180;

    // A mech stays tied to a vehicle that it has reached.
    const bool vehicle = is<objVehiclePar>(*caught);
    if (!arrived || (vehicle && !drags())) return;
    if (!vehicle) sling(mech);
    mech.myHook = nullptr;
    instance_destroy(*this);
}

// One of the two comes to the other.
void objMechHook::haul(objMech& mech, GameObject& caught) {
    GameObject& moved = drags() ? caught : mech;
    const double way = drags() ? point_direction(caught.position(), mech.position())
                               : point_direction(mech.position(), position());
    if (drags()) {
        caught.hs = caught.vs = caught.spd = 0;
        if (objWreckPar* wreck = as<objWreckPar>(&caught)) wreck->push({}, 0);  // it lay still
    }
    if (ge(point_distance(0, 0, moved.hsadd, moved.vsadd), 13)) return;
    const Vec2 pull = polar(3 * gs, way);
    moved.hsadd += pull.x;
    moved.vsadd += pull.y;
}

void objMechHook::draw_hook() const {
    if (const objMech* mech = get(owner))
        draw_sprite_ext(spr::px_line, 0, mech->x, mech->y, point_distance(mech->position(), position()), 3,
                        point_direction(mech->position(), position()), Color{0x808080}, 0.9);
    draw_self(*this);
}

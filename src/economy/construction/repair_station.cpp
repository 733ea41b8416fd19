/*
 * Runs a repair station that serves one customer. The droid arrives packed, unfolds and creates
 * its pad, and the two keep references to each other. The pad decides whom to take in, by itself
 * or on request, and notes the body; the droid sees that in its next step and flies over the body
 * point by point. When it is through, it frees the body, replaces the pad with a decal and fades
 * away.
 */
#include "economy/construction/repair_station.h"

#include <cmath>

#include "effects/decals.h"
#include "effects/look.h"
#include "effects/particle_systems.h"
#include "engine/draw.h"
#include "players/action_probe.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "vehicles/outline.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

// ---- Pad

void objRepairBot::create() {
    objAllPar::create();
    typeObj = TypeObj::repair;
    typeCollision = typeBCollision = false;
}

void objRepairBot::animation_end() {
    image_speed = 0;
    // Stays on the last frame instead of unfolding again.
    image_index = sprite_get_number(sprite_index) - 1;
}

void objRepairBot::step() {
    if (instance_exists(repair)) return;
    for (objVehiclePar& car : instance_place_list<objVehiclePar>(x, y)) {
        // Only cars driven by a player or standing empty are taken unasked, and only if they
        // hardly move and have something to mend.
        const bool parks = (car.player >= 0 || car.human.empty()) && lt(std::abs(car.spd), 0.5);
        // With several cars on the pad the first one gets it: take_in() checks again and turns the
        // others away.
        if (parks && (lt(car.hp, car.maxHp) || !car.dents.empty())) take_in(car);
    }
}

void objRepairBot::use(GameObject& by, objPlayerAction& probe) {
    // can_mend() comes first, so that the action isn't claimed for something that would be
    // refused.
    if (can_mend(by) && probe.claim(Turn::things, "Repair")) take_in(by);
}

bool objRepairBot::can_mend(GameObject& by) const {
    const Acting& body = by.acting();
    const bool too_fast = is<objVehiclePar>(by) && gt(by.spd, 2);
    // take_in() relies on the droid being found here. A body without points is refused because
    // mending would end at once with nothing done.
    return get(myDroid) && body.canRepair && !instance_exists(repair) && !instance_exists(body.repair) &&
           !too_fast && !body_points(by.sprite_index, 1).fill.empty();
}

void objRepairBot::take_in(GameObject& by) {
    if (!can_mend(by)) return;
    by.acting().repair = *this;
    repair = by;
    get(myDroid)->node = 0;
}

// ---- Droid

void objRepairTop::create() {
    // step() moves the frames on by itself, at game speed, and uses the last one as the sign to
    // unfold.
    image_speed = 0;
    sfx_play(x, y, snd::droid_arrive, 1, 0.9 + random(0.3));
}

void objRepairTop::step() {
    const double gs = game_speed().gs;
    if (state == State::done) {
        image_alpha -= 0.1 * gs;
        if (le(image_alpha, 0)) instance_destroy(*this);
        return;
    }
    if (state == State::packed) {
        image_index += gs;
        if (ge(image_index, sprite_get_number(sprite_index) - 1)) unfold();
        return;
    }
    image_xscale = image_yscale += (1 - image_xscale) * eased(0.1, gs);
    objRepairBot* pad = get(myStation);
    if (!pad) return;
    if (GameObject* body = get(pad->repair)) return mend(*pad, *body);
    // The body is gone: the pad is freed for the next one, and the droid circles until then.
    pad->repair = nullptr;
    hover(*pad);
}

void objRepairTop::unfold() {
    auto& pad = instance_create<objRepairBot>(x, y);
    pad.myDroid = *this;
    myStation = pad;
    sprite_index = spr::repair_droid;
    image_index = 0;
    image_xscale = image_yscale = 0.1;
    state = State::ready;
}

void objRepairTop::fly_to(Vec2 goal, double direction, double share) {
    const double gs = game_speed().gs;
    image_angle += angle_difference(direction, image_angle) * eased(0.2, gs);
    x += (goal.x - x) * eased(share, gs);
    y += (goal.y - y) * eased(share, gs);
}

void objRepairTop::hover(const objRepairBot& pad) {
    // A point that circles the pad at a distance of 64; the droid chases it, turned 90 degrees
    // from its line of flight.
    const Vec2 goal = pad.position() + polar(64, look().time);
    fly_to(goal, point_direction(position(), goal) + 90, 0.2);
}

// Over every point of the body in turn: at each of them it gets an equal share of its strength back.
void objRepairTop::mend(objRepairBot& pad, GameObject& body) {
    const std::vector<Vec2>& points = body_points(body.sprite_index, 1).fill;
    const double gs = game_speed().gs;
    body.x += (pad.x - body.x) * eased(0.05, gs);
    body.y += (pad.y - body.y) * eased(0.05, gs);
    // The points are looked up anew in each step, so a change to a sprite with fewer of them ends
    // the work here rather than reading past the end.
    if (node >= points.size()) return finish(pad, body);

    const Vec2 goal = body.position() + rot_cord(points[node].x, points[node].y, body.chassiDir);
    const double distance = point_distance(position(), goal);
    fly_to(goal, point_direction(position(), goal), 0.5);
    if (distance > 8) return;
    x = goal.x;
    y = goal.y;
    // With 40 points and a maxHp of 100 each gives 2.5. All of them together restore the full
    // strength, so clamp() cuts off what a lightly damaged body doesn't need.
    body.hp = clamp(body.hp + body.maxHp / static_cast<double>(points.size()), 0, body.maxHp);
    ParticleSystems& systems = particle_systems();
    part_particles_create(systems.psMid, x, y, systems.types.ptRepair, 1);
    part_particles_create(systems.psMid, x, y, systems.types.ptCrash, 2);
    if (++node == points.size()) finish(pad, body);
}

void objRepairTop::finish(objRepairBot& pad, GameObject& body) {
    if (objVehiclePar* vehicle = as<objVehiclePar>(&body)) vehicle->smooth_dents();
    body.acting().repair = nullptr;
    state = State::done;
    // The decal copies the pad's look, so it has to be made before the pad is destroyed.
    add_decal({pad.sprite_index, pad.image_index, pad.x, pad.y, pad.image_xscale, pad.image_yscale,
               pad.image_angle, Color{0x404040}, 0.9 * pad.image_alpha});
    instance_destroy(pad);
}

/*
 * Moves people by one step per call and works out their speed from where they really ended up.
 * Callers give a goal and a pace; the step goes straight to an intermediate stop if there is one,
 * or else feels its way round obstacles. Strolling builds on this by waiting for moving cars and
 * hurrying across the road, and a separate test tells whether a goal can be reached in a straight
 * line.
 */
#include <cmath>

#include "people/behaviour/behaviour.h"
#include "vehicles/vehicle.h"
#include "world/road_tiles.h"
#include "world/shore.h"

namespace {

// Legs, body and collisions go by the speed that came out of the step.
void take_speed(objHuman& person, Vec2 before, bool run) {
    person.run = run;
    const Vec2 way = person.position() - before;
    // Undoes the scaling by gs: a step of 2 at gs 0.5 gives a speed of 4. At gs 0 the speed is 0
    // instead of a division by zero.
    const double pace = person.gs > 0 ? 1 / person.gs : 0;
    person.hs = way.x * pace;
    person.vs = way.y * pace;
    person.hmove = sign(way.x);
    person.vmove = sign(way.y);
    // Without movement the old aimDir stays, since a zero step has no direction.
    if (way.x != 0 || way.y != 0) person.aimDir = point_direction({}, way);
}

}  // namespace

// Nobody who acts by itself walks into the sea, but who is escorted follows his friend through it.
bool swims(const objHuman& person) { return person.escortNo >= 0; }

void ai_human_move(objHuman& person, double x, double y, double spd, bool run) {
    const Vec2 before = person.position();
    const double length = spd * person.moveM * person.gs;
    person.aiWalkCol.count(person.gs);
    if (const std::optional<Vec2> stop = next_stop(person, {x, y})) {
        const Vec2 step = polar(length, point_direction(before, *stop));
        person.x += step.x;
        person.y += step.y;
    } else if (person.aiWalkCol.running()) {
        // While aiWalkCol runs, the step avoids everything under objAllPar; otherwise only
        // objObstaclePar.
        person.mp_potential_step_object<objAllPar>(x, y, length);
    } else {
        person.mp_potential_step_object<objObstaclePar>(x, y, length);
    }
    // The step is taken back and the direction turned by 30. take_speed then finds no movement, so
    // the speeds become 0. Someone with onWater already set is not held back.
    if (!person.onWater && !swims(person) && is_on_water(person)) {
        person.x = before.x;
        person.y = before.y;
        person.set_direction(person.direction() + 30);
    }
    take_speed(person, before, run);
}

// Goes straight through whatever is in the way, with no test for obstacles or water.
void ai_human_move_nocol(objHuman& person, double x, double y, double spd, bool run) {
    const Vec2 before = person.position();
    const Vec2 way = polar(spd * person.moveM * person.gs, point_direction(before, {x, y}));
    person.x += way.x;
    person.y += way.y;
    take_speed(person, before, run);
}

void stand_still(objHuman& person) { person.hmove = person.vmove = person.hs = person.vs = 0; }

void look_around(objHuman& person, bool restless) {
    person.wander.headChill.count(person.gs);
    if (person.wander.headChill.running()) return;
    person.wander.headChill = 30 + random(30);
    person.headDirAdd = restless ? choose(0, 45, -45) : choose(0, 0, 22, -22);
    if (restless) person.aimDir += choose(0, 0, 0, 22, -22);
}

// Would the next steps lead into the side of a car that drives past?
static bool lets_car_pass(const objHuman& person, Vec2 goal) {
    const Vec2 ahead = person.position() + polar(40, point_direction(person.position(), goal));
    if (!on_carriageway(ahead.x, ahead.y)) return false;
    // Cars at a speed of 1 or less don't count, or a parked car would hold people up for good.
    for (const objVehiclePar& car : collision_circle_list<objVehiclePar>(ahead.x, ahead.y, 24))
        if (gt(std::fabs(car.spd), 1)) return true;
    return false;
}

void stroll_to(objHuman& person, Vec2 goal) {
    if (lets_car_pass(person, goal)) return stand_still(person);
    const bool hurries = on_carriageway(person.x, person.y);
    ai_human_move(person, goal.x, goal.y, hurries ? HumanMind::aiCiviRunSpd : HumanMind::aiCiviSpd, hurries);
}

bool has_way_to(const objHuman& person, Vec2 goal) {
    // Two parallel lines, 24 to either side, must both be free, which leaves a corridor 48 wide.
    // Only objObstaclePar blocks it.
    const Vec2 shoulder = polar(24, point_direction(person.position(), goal) + 90);
    const auto blocked = [&](Vec2 from, Vec2 to) {
        return person.collision_line<objObstaclePar>(from.x, from.y, to.x, to.y) != nullptr;
    };
    return !blocked(person.position() + shoulder, goal + shoulder) &&
           !blocked(person.position() - shoulder, goal - shoulder);
}

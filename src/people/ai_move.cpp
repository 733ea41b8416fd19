/*
 * Moves a person one step towards a place, round obstacles or straight through them. Speed and aim
 * then follow from how far it really came, so who is blocked has no speed.
 */
#include "people/human.h"

namespace {

// Legs, body and collisions go by the speed that came out of the step.
void take_speed(objHuman& person, Vec2 before, bool run) {
    person.run = run;
    person.aiWalkCol -= person.gs;
    const Vec2 way = person.position() - before;
    // 3 pixels at a gs of 0.5 make a speed of 6. A gs of 0 gives none, instead of dividing by
    // zero.
    const double pace = person.gs > 0 ? 1 / person.gs : 0;
    person.hs = way.x * pace;
    person.vs = way.y * pace;
    person.hmove = sign(way.x);
    person.vmove = sign(way.y);
    if (way.x != 0 || way.y != 0) person.aimDir = point_direction({}, way);
}

}  // namespace

void ai_human_move(objHuman& person, double x, double y, double spd, bool run) {
    const Vec2 before = person.position();
    person.mp_potential_step_object<objObstaclePar>(x, y, spd * person.moveM * person.gs);
    take_speed(person, before, run);
    if (person.position() == before) person.aimDir = person.direction();  // looks for a way
}

// The step keeps its full length, however near the goal is.
void ai_human_move_nocol(objHuman& person, double x, double y, double spd, bool run) {
    const Vec2 before = person.position();
    const Vec2 way = polar(spd * person.moveM * person.gs, point_direction(before, {x, y}));
    person.x += way.x;
    person.y += way.y;
    take_speed(person, before, run);
}

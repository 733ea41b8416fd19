// Away from danger: in zigzags, with a look back and a scream now and then.
#include "people/behaviour/behaviour.h"
#include "world/sfx.h"

namespace {

// True while it looks back.
bool look_back(objHuman& person) {
    if (person.flee.look.holds(person.gs)) {
        person.chassiDir -= 2 * person.gs;
        if (person.flee.look.running()) return true;
        person.flee.lookChill = 50 + random(200);
        sfx_play(person.x, person.y, person.flee.scream, 0.5, person.flee.pitch, {250, 1000});
        return false;
    }
    person.flee.lookChill.count(person.gs);
    if (!person.flee.lookChill.running()) person.flee.look = 20 + random(30);
    return false;
}

// As straight as walls and the coast allow.
Vec2 way_out(const objHuman& person, double away) {
    constexpr double ahead = 48;
    for (const double turn : {0, 45, -45, 90, -90, 135, -135}) {
        const Vec2 place = person.position() + polar(ahead, away + turn);
        if (!world_grid().look_at(place.x, place.y).water && has_way_to(person, place)) return place;
    }
    return person.position() + polar(ahead, away);
}

void run_away(objHuman& person, double away) {
    person.flee.dirTmr.count(person.gs);
    if (!person.flee.dirTmr.running()) {
        person.flee.dirAdd = choose(0, 22, -22, 45, -45);
        person.flee.dirTmr = 40 + random(60);
    }
    const bool looks_back = look_back(person);
    if (!looks_back) person.hum_run();
    const Vec2 goal = way_out(person, away + person.flee.dirAdd);
    ai_human_move(person, goal.x, goal.y, HumanMind::aiCiviRunSpd * (looks_back ? 0.5 : 1), person.run);
    if (looks_back) person.aimDir = wrap_angle(person.aimDir + 180);
}

}  // namespace

void ai_state_flee(objHuman& person) {
    const Vec2 danger = person.flee.danger;
    const bool near = point_distance(person.position(), danger) < person.flee.dis;
    person.headDirAdd = 0;
    person.dragging = nullptr;
    person.flee.tmr.count(person.gs);
    if (near) run_away(person, point_direction(danger, person.position()));
    if (!near || !person.flee.tmr.running()) {
        person.wander.chill = 50 + random(500);
        person.wander.giveUp = 0;  // its old goal may lie back there
        person.aimDir = point_direction(person.position(), danger);
        person.aiState = person.flee.prev;
        stand_still(person);
    }
    // Who is being escorted would rather not be left behind.
    const GameObject* leader = get(person.follow);
    if (person.escortNo >= 0 && leader &&
        (leader->typeObj == TypeObj::vehicle || point_distance(person.position(), leader->position()) > 300))
        person.aiState = AiState::escort;

    person.torsoIndAdd = 1;
    person.walkWobb = {.am = 8, .spd = 18};
}

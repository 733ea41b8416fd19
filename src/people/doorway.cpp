#include "people/doorway.h"

#include "people/entrance.h"
#include "world/game_speed.h"

namespace {

void turn_to(objHuman& person, double head, double body) {
    person.headDir = person.aimDir = person.wepDir = head;
    person.chassiDir = person.legDir = body;
}

}  // namespace

void objHumanEnter::create() {
    objHuman::create();
    goal = position();
    collide = typeCollision = typeBCollision = typeAiTarget = false;
}

void objHumanEnter::step() {
    gs_step(*this);
    spd = 0;
    const double way = point_distance(position(), goal);
    if (way > 2) {
        if (exitObj) headA = std::min(1.0, headA + 0.05 * gs);
        walk(way);
    } else if (exitObj) {
        return enter_street();
    } else {
        legInd = 0;
        headA -= 0.05 * gs;
        if (le(headA, 0)) return instance_destroy(*this);
    }
    torsoA = wepA = legA = headA;
}

// Turns first, then goes.
void objHumanEnter::walk(double way) {
    const double dir = point_direction(position(), goal);
    if (std::abs(angle_difference(headDir, dir)) < 11 && gt(headA, 0.9)) {
        spd = maxSpd * 0.5;
        const Vec2 stride = polar(std::min(way, spd * gs), dir);
        x += stride.x;
        y += stride.y;
        legInd += 0.3 * gs;
    }
    chassiDir += angle_difference(dir, chassiDir) * eased(0.1, gs);
    headDir += angle_difference(dir, headDir) * eased(0.2, gs);
    legDir += angle_difference(dir, legDir) * eased(0.1, gs);
    wepDir = headDir;
}

void objHumanEnter::enter_street() {
    auto& person = static_cast<objHuman&>(instance_create(exitObj, x, y));
    human_extract(person, human_compress(*this));
    turn_to(person, headDir, chassiDir);
    if (const objEntrance* door = get(wander.entrance)) {
        person.wander.type = Wander::toEntrance;
        person.wander.entrance = door;
        person.aiState = AiState::wander;
    }
    instance_destroy(*this);
}

void walk_out_of_door(Vec2 door, double dir, const HumanRecord& record, objEntrance* goal) {
    auto& person = instance_create<objHumanEnter>(door.x, door.y);
    human_extract(person, record);
    turn_to(person, dir, dir);
    const Vec2 street = door + polar(32, dir);
    person.goal = street;
    person.exitObj = record.type;
    person.wander.entrance = goal;
    person.headA = person.torsoA = person.legA = person.wepA = 0;
}

void walk_into_door(objHuman& person, objEntrance& door) {
    door.open();
    auto& figure = instance_create<objHumanEnter>(person.x, person.y);
    human_extract(figure, human_compress(person));
    turn_to(figure, person.headDir, person.chassiDir);
    figure.goal = door.position();
    instance_destroy(person);
}

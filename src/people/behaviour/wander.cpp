// People stroll through the district where they live, along the pavements, and go home now and then.
#include "effects/club_light.h"
#include "effects/world_view.h"
#include "people/behaviour/behaviour.h"
#include "people/crowd.h"
#include "people/danger.h"
#include "people/doorway.h"
#include "people/entrance.h"
#include "world/day_clock.h"
#include "world/road_tiles.h"

namespace {

using Wander = HumanMind::Wander;

// Music draws people at night.
objLightClub* club_near(Vec2 at, double reach) {
    auto* club = day_clock().night ? instance_nearest<objLightClub>(at.x, at.y) : nullptr;
    return club && point_distance(club->position(), at) < reach ? club : nullptr;
}

// A place for the next steps. Who walks on a pavement mostly goes on along the street, to the left or right
// of the cars.
Vec2 imagine_goal(const objHuman& person, const Cell& here) {
    if (const objLightClub* club = club_near(person.position(), 900); club && choose(false, true))
        return club->position() + polar(120 + random(100), random(360));
    const double reach = 128 + random(800);
    const Vec2 far = person.position() + polar(reach, random(360));
    if (here.roadSpr < 0 || choose(false, false, true)) return far;
    constexpr double pavement = 106;  // from the middle of the street
    const double side = choose(pavement, -pavement);
    const double x = cell_pos(pos_cell(person.x)), y = cell_pos(pos_cell(person.y));
    const bool across = here.roadH != 0 && (here.roadV == 0 || choose(false, true));
    return across ? Vec2{far.x, y + (person.y > y ? pavement : -pavement)}
                  : Vec2{x + (person.x > x ? pavement : side), far.y};
}

bool is_good_goal(const objHuman& person, Vec2 goal) {
    const Cell cell = world_grid().look_at(goal.x, goal.y);
    return !cell.water && !cell.block && cell.biome == person.biomeStart && !on_carriageway(goal.x, goal.y) &&
           !person.collision_circle<objAllPar>(goal.x, goal.y, 16);
}

// Players see people in the streets and before clubs, not in yards and out of the picture.
bool is_lively(Vec2 goal) {
    return world_view().rect().contains(goal) &&
           (world_grid().look_at(goal.x, goal.y).roadSpr >= 0 || club_near(goal, 220));
}

bool is_light(Vec2 goal) {
    const auto* lamp = day_clock().night ? instance_nearest<objLightPar>(goal.x, goal.y) : nullptr;
    return !lamp || point_distance(lamp->position(), goal) < 220;
}

void choose_goal(objHuman& person) {
    const Cell here = world_grid().look_at(person.x, person.y);
    person.wander.giveUp = 300;
    for (int tries = 24; tries > 0; --tries) {
        const Vec2 goal = imagine_goal(person, here);
        if ((tries > 12 && !is_lively(goal)) || (tries > 18 && !is_light(goal))) continue;
        if (!is_good_goal(person, goal)) continue;
        if (tries > 8 && !has_way_to(person, goal)) continue;  // out of a gap no way is straight
        person.wander.to = goal;
        person.wander.chill = choose(false, true) ? 10 + random(20) : 50 + random(500);
        return;
    }
    person.wander.giveUp = 0;
    person.wander.chill = 50 + random(100);
}

// Not through the door that it has just come out of.
void think_of_home(objHuman& person) {
    objEntrance* door = instance_nearest_nth<objEntrance>(person.x, person.y, 1 + irandom(2));
    if (!door || point_distance(person.position(), door->position()) < 128) return;
    person.wander.entrance = door;
    person.wander.type = Wander::toEntrance;
}

void choose_way(objHuman& person) {
    if (person.wander.type == Wander::about && !person.police && choose(false, false, true))
        think_of_home(person);
    const objEntrance* door = get(person.wander.entrance);
    if (!door || !has_way_to(person, door->position() + polar(32, door->image_angle))) {
        person.wander.type = Wander::about;
        person.wander.entrance = nullptr;
        return choose_goal(person);
    }
    person.wander.giveUp = 2000;
    person.wander.to = door->position();
}

// True once it has gone inside.
bool go_home(objHuman& person) {
    objEntrance* door = get(person.wander.entrance);
    if (door && ge(person.wander.giveUp.steps(), 2)) {
        if (point_distance(person.position(), door->position()) >= 58) return false;
        walk_into_door(person, *door);
        return true;
    }
    person.wander.type = Wander::about;
    person.wander.entrance = nullptr;
    person.wander.giveUp = 0;
    return false;
}

// Who comes near shots, or has only just got away from them, runs on.
bool keeps_away(objHuman& person) {
    const Crowd::Scare* scare =
        person.police || !person.aiFlees ? nullptr : crowd().scare_near(person.position());
    if (scare) flee_from(person, scare->at, Crowd::scareReach, 400);
    return scare;
}

}  // namespace

void ai_state_wander(objHuman& person) {
    if (keeps_away(person)) return;
    if (person.wander.type == Wander::toEntrance) person.wander.chill = 0;
    const bool rests = person.wander.chill.holds(person.gs);
    look_around(person, rests);
    ai_randomly_talk(person);
    if (rests) {
        stand_still(person);
        if (on_carriageway(person.x, person.y)) person.wander.chill = person.wander.giveUp = 0;
        return;
    }
    person.wander.giveUp.count(person.gs);
    const Vec2 goal = person.wander.to;
    constexpr double close = 32;  // somebody else may stand there by now
    if (point_distance(person.position(), goal) < close || !person.wander.giveUp.running())
        choose_way(person);
    if (person.wander.type == Wander::toEntrance && go_home(person)) return;
    stroll_to(person, person.wander.to);
}

// Standing at a post, following a leader, guarding somebody, being brought to a safe place.
#include <cmath>

#include "people/behaviour/behaviour.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "vehicles/crew.h"
#include "world/players.h"

// Who was pushed away or has fled comes back.
void keep_post(objHuman& person) {
    const Vec2 post = person.idle.at;
    if (point_distance(person.position(), post) >= 16) return stroll_to(person, post);
    person.aimDir = person.idle.aim;
    stand_still(person);
}

namespace {

// Who stands before a station fights offenders whom he sees, and comes back when he has lost them.
bool takes_up_arms(objHuman& officer) {
    if (officer.soldier.seeTmr.holds(officer.gs)) return false;
    officer.soldier.seeTmr = 10;
    if (!ai_police_find_target(officer)) return false;
    officer.soldier.prev = officer.aiState;
    officer.soldier.tmr = 100;
    officer.aiState = AiState::soldier;
    return true;
}

}  // namespace

void ai_state_idle(objHuman& person) {
    if (person.police && takes_up_arms(person)) return;
    person.jumpOverReady = false;  // a post is on this side of the fence
    look_around(person, person.wander.chill.running());
    ai_randomly_talk(person);
    keep_post(person);
}

namespace {

void follow_on_foot(objHuman& person, const objHuman& leader) {
    person.stay_here();
    constexpr double aside = 54;
    Vec2 place = leader.position() + polar(aside, leader.chassiDir + person.aiFollowDir);
    double near = 6;
    if (leader.collision_line<objObstaclePar>(leader.x, leader.y, place.x, place.y)) {
        place = leader.position();  // there is a wall beside him
        near = aside;
    }
    const double distance = point_distance(person.position(), place);
    if (distance >= 150) return ai_human_move(person, place.x, place.y, HumanMind::aiCiviRunSpd, true);
    if (distance >= near) return stroll_to(person, place);
    person.aimDir = leader.aimDir;
    stand_still(person);
}

void follow_vehicle(objHuman& person, GameObject& vehicle) {
    if (point_distance(person.position(), vehicle.position()) > 64)
        return ai_human_move(person, vehicle.x, vehicle.y, HumanMind::aiCiviRunSpd, true);
    stand_still(person);
    const Crew* crew = vehicle.crew();
    if (crew && !crew->is_full()) get_in(person, vehicle);
}

}  // namespace

void ai_state_follow(objHuman& person) {
    GameObject* leader = get(person.follow);
    look_around(person, !leader);
    if (!leader) {
        stand_still(person);
        person.aiFollowForget.count(person.gs);
        if (!person.aiFollowForget.running()) person.aiState = AiState::wander;
        return;
    }
    person.aiFollowForget = 100;
    if (const objHuman* human = as<objHuman>(leader))
        follow_on_foot(person, *human);
    else if (leader->typeObj == TypeObj::vehicle)
        follow_vehicle(person, *leader);
    else
        stand_still(person);
}

// Whom nothing leads to his friend gets over what is in the way, as players do.
static void climb_out(objHuman& person) {
    const double patience = person.detour.stops.empty() ? 150 : 600;  // while it goes a way round
    const GameObject* leader = get(person.follow);
    if (lt(person.detour.stuck, patience) || person.boards() || !leader ||
        point_distance(person.position(), leader->position()) < 150)
        return;
    person.detour = {};
    person.step_aside();
}

// Friends who wait in a car beside its leader take it along: he may want to leave it the last seat.
static void join_friends(objHuman& person) {
    const objHuman* leader = as<objHuman>(get(person.follow));
    if (!leader) return;
    for (int slot = 0; slot < players().count; ++slot) {
        GameObject* car = get_alive(players()[slot].obj);
        if (car && car->typeObj == TypeObj::vehicle && !car->crew()->is_full() && !is_away(slot) &&
            lt(std::fabs(car->spd), 1) && point_distance(car->position(), leader->position()) < 150)
            person.follow = car;
    }
}

// The last steps to the goal it runs by itself.
void ai_state_escort(objHuman& person) {
    person.aiFlees = false;
    join_friends(person);
    const Vec2 goal = quests().escortGoal;
    if (point_distance(person.position(), goal) > 300)
        ai_state_follow(person);
    else
        ai_human_move(person, goal.x, goal.y, HumanMind::aiCiviRunSpd, true);
    climb_out(person);
}

// A bodyguard shares the enemies of the one it protects, and never loses sight of its own.
void ai_state_protect(objHuman& person) {
    person.soldier.reTargetTmr = 500;
    const objHuman* client = get(person.protect);
    if (client) {
        person.idle.aim = client->idle.aim;
        GameObject* enemy = get(client->target);
        if (enemy && person.target.empty()) fight(person, *enemy);
    }
    if (!person.target.empty())
        ai_state_soldier(person);
    else if (!client)
        person.aiState = AiState::wander;
    else if (point_distance(person.position(), client->position()) > person.protectDisStay)
        ai_human_move(person, client->x, client->y, HumanMind::aiCiviSpd, true);
    else
        ai_state_idle(person);
}

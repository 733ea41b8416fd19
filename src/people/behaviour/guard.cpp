// Guards of the syndicate who have nobody to fight: they face who comes with a drawn weapon, warn him, and go
// back to their posts.
#include "enemies/syndi.h"
#include "enemies/tower.h"
#include "enemies/turret.h"
#include "people/behaviour/behaviour.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "world/players.h"

namespace {

// Past his comrades: one of them tells the others.
bool has_in_sight(const objHuman& guard, const objHuman& one) {
    const auto hides = [](const objAllPar& thing) {
        return thing.typeCollision && thing.typePar == TypePar::fixed && !thing.typeJumpOver;
    };
    return !one.cover.hides() &&
           !guard.collision_line_blocker<objAllPar>(guard.x, guard.y, one.x, one.y, {}, hides);
}

objHuman* armed_player_near(const objHuman& guard) {
    constexpr double watches = 450;
    for (const Player& player : players()) {
        objHuman* one = as<objHuman>(get(player.obj));
        if (one && one->wepEquip && one->wep != Weapon::none &&
            point_distance(guard.position(), one->position()) < watches && has_in_sight(guard, *one))
            return one;
    }
    return nullptr;
}

// So that one blast doesn't reach all of them.
void spread_out(objHuman& guard) {
    constexpr double apart = 100, from_post = 150;
    Vec2 away;
    for (const objSyndi& one : guard.collision_circle_list<objSyndi>(guard.x, guard.y, apart))
        away = away + guard.position() - one.position();
    const Vec2 goal = guard.position() + polar(16, point_direction({}, away));
    if (point_distance({}, away) > 8 && point_distance(goal, guard.idle.at) < from_post)
        ai_human_move(guard, goal.x, goal.y, HumanMind::aiCiviSpd, false);
}

// Only who has done nothing yet is warned.
void threaten(const objHuman& guard, objHuman& player) {
    if (guard.soldier.hasFought[static_cast<std::size_t>(player.player)])
        player.syndiEnemy = syndiEnemyTmrDef;
    else
        threaten_guard(player);
}

}  // namespace

void stand_guard(objHuman& guard) {
    constexpr double too_close = 240, at_post = 16, guarded = 450;
    const double from_post = point_distance(guard.position(), guard.idle.at);
    objHuman* armed = from_post < guarded ? armed_player_near(guard) : nullptr;  // whom he followed may go
    if (armed) {
        spread_out(guard);
        guard.headDirAdd = 0;
        guard.aimDir = point_direction(guard.position(), armed->position());
        if (point_distance(guard.position(), armed->position()) < too_close) threaten(guard, *armed);
    } else if (from_post > at_post) {
        ai_human_move(guard, guard.idle.at.x, guard.idle.at.y, HumanMind::aiCiviSpd, false);
    } else {
        guard.aimDir = guard.idle.aim;
        look_around(guard, false);
    }
}

GameObject* enemy_of_comrade(const objHuman& guard) {
    constexpr double calls = 350, gun_is_heard = 250;
    GameObject* found = nullptr;
    const auto ask = [&](const GameObject& one, const Ref<GameObject>& target, double reach) {
        GameObject* enemy = get(target);
        if (!found && &one != &guard && enemy && enemy->acting().syndiEnemy.running() &&
            point_distance(guard.position(), one.position()) < reach)
            found = enemy;
    };
    for (const objSyndi& one : instances<objSyndi>())
        if (one.soldier.sees) ask(one, one.target, calls);
    for (const objSyndiTurrStation& gun : instances<objSyndiTurrStation>())
        ask(gun, gun.target, gun_is_heard);
    for (const objSyndiTower& gun : instances<objSyndiTower>()) ask(gun, gun.target, gun_is_heard);
    return found;
}

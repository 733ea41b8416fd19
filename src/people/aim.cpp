#include "people/aim.h"

#include <algorithm>
#include <cmath>
#include <limits>

#include "combat/firing.h"
#include "effects/world_view.h"
#include "enemies/slime.h"
#include "enemies/tower.h"
#include "enemies/visitors.h"
#include "engine/input.h"
#include "people/behaviour/behaviour.h"
#include "people/human.h"
#include "people/wanted.h"
#include "players/controls.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "world/placement.h"

bool has_fallen(const GameObject& one) { return gt(one.maxHp, 0) && le(one.hp, 0); }

namespace {

// Him or a friend. An officer who chooses anew has no target for a moment, and a soldier may have found
// somebody else on his way.
bool fights(objAllPar& one, const objHuman& player) {
    if (one.syndi && player.syndiEnemy.running()) return true;
    const GameObject* target = whom_it_fights(one);
    return target ? player.is_friend(*target) : one.police && wanted().hunts_players();
}

// Else his aim only follows his way, and tells nothing.
bool aims_himself(const objHuman& player) {
    return has_mouse(player.player) || aiming_stick(player.player).speed() > 0.1;
}

double off_line(const objHuman& player, double way, const GameObject& one) {
    return std::abs(angle_difference(way, point_direction(player.position(), one.position())));
}
double off_aim(const objHuman& player, const GameObject& one) { return off_line(player, player.aimDir, one); }

// Of the enemies the one with the least cost, which follows from how far away and how far off the aim he is.
constexpr double never = std::numeric_limits<double>::infinity();
template <class... Types, class Cost>
objAllPar* find_enemy(const objHuman& player, const Cost& cost) {
    objAllPar* best = nullptr;
    double least = never;
    const auto ask = [&](objAllPar& one) {
        if (one.player >= 0 || !fights(one, player)) return;
        const double costs =
            cost(one, point_distance(player.position(), one.position()), off_aim(player, one));
        if (costs < least) least = costs, best = &one;
    };
    const auto ask_all = [&](auto&& all) {
        for (objAllPar& one : all) ask(one);
    };
    (ask_all(instances<Types>()), ...);
    return best;
}

bool can_be_fought(const objAllPar& one) {
    return (one.typeAiTarget || is<objSyndiTower>(one)) && !has_fallen(one);
}

// An egg, a car: something that the pointer lies on, but nobody who fights him.
bool points_at_other(const objHuman& player) {
    if (!has_mouse(player.player)) return false;
    for (objAllPar& one : player.collision_circle_list<objAllPar>(mouse_x(), mouse_y(), 8))
        if (one.typeAiTarget && !fights(one, player)) return true;
    return false;
}

bool is_left(objAllPar& one) {
    const Crew* crew = one.crew();
    return crew && crew->human.empty();
}

bool is_in_picture(const GameObject& one) { return world_view().rect().contains(one.position()); }

// Wherever in the picture he can be hit, but rather where he aims himself, else in the open. On foot or from
// a post, only then at the wheel.
objAllPar* find_attacker(const objHuman& player) {
    const bool aims = aims_himself(player);
    return find_enemy<objAllPar>(player, [aims, &player](objAllPar& one, double away, double off) {
        constexpr double reach = 1200, at_the_wheel = 10000, in_cover = 600;
        if (!can_be_fought(one) || is_left(one) || away > reach || !can_be_hit(player, one)) return never;
        if (!aims && !sees(player, one)) away += in_cover;
        return away * (aims ? 1 + off / 30 : 1) + (one.crew() ? at_the_wheel : 0);
    });
}

// In the picture, though it hunts somebody else.
objAllPar* nearest_creature(const objHuman& player) {
    objVisPar* best = nullptr;
    const auto away = [&player](const objVisPar& one) {
        return point_distance(player.position(), one.position());
    };
    for (objVisPar& one : instances<objVisPar>())
        if (can_be_fought(one) && (!best || away(one) < away(*best)) && can_be_hit(player, one)) best = &one;
    return best;
}

// Where a shot will meet it, if it goes on as it does.
Vec2 ahead_of(const GameObject& one, Vec2 muzzle, double shot_speed) {
    constexpr double longest = 15;  // steps
    const double flight = std::min(longest, point_distance(muzzle, one.position()) / shot_speed);
    return one.position() + Vec2{one.hs, one.vs} * flight;
}

}  // namespace

// On whom his aim is locked, or who stands close to the line of it. No thumb points as well as a mouse.
const GameObject* meant_by(const objHuman& player) {
    if (const GameObject* locked = get(player.lockOn)) return locked;
    const double most = has_mouse(player.player) ? 56 : 90;
    const GameObject* enemy =
        find_enemy<objHuman, objVisPar>(player, [most](const objAllPar& one, double away, double off) {
            constexpr double reach = 700, widest = 20;
            const double beside = dsin(off) * away;
            return le(one.hp, 0) || away > reach || off > widest || beside >= most ? never : beside;
        });
    return enemy && !points_at_other(player) ? enemy : nullptr;
}

// Who fights players, else the first creature or gun close to the line. Passers-by, cars and all others need
// to be aimed at plainly.
objAllPar* find_lock(const objHuman& player, bool wants) {
    if (objAllPar* attacker = find_attacker(player)) return attacker;
    const bool aims = aims_himself(player);
    if (objAllPar* creature = aims ? nullptr : nearest_creature(player)) return creature;
    const auto first = [&player, aims](double beside, bool anybody) {
        constexpr double step = 16, widest = 45;
        constexpr int steps = 128;
        return player.collision_circle_along<objAllPar>(
            player.x, player.y, beside, player.aimDir, step, steps, [&](objAllPar& one) {
                return off_aim(player, one) < widest && one.typeAiTarget && one.player < 0 &&
                       !has_fallen(one) && (one.crew() ? anybody && aims : anybody || one.vis || one.syndi) &&
                       can_be_hit(player, one);
            });
    };
    objAllPar* enemy = first(64, false);
    return enemy || !wants ? enemy : first(8, true);
}

bool can_be_hit(const objHuman& player, const GameObject& one) {
    return is_in_picture(one) && has_view_of(player, one);
}

bool is_attacked(const objHuman& player) {
    return find_enemy<objHuman, objVisPar, objVehiclePar>(player, [](objAllPar& one, double, double) {
        return can_be_fought(one) && !is_left(one) && is_in_picture(one) ? 0 : never;
    });
}

bool is_harmless(const objHuman& player, objAllPar& one) {
    return is_left(one) || !(one.vis || one.syndi || fights(one, player));
}

bool is_in_fight(objAllPar& one) {
    if (one.player >= 0 || !can_be_fought(one)) return false;
    if (one.vis || one.syndi || (one.police && wanted().hunts_players())) return !is_left(one);
    const GameObject* target = whom_it_fights(one);
    return (target && target->player >= 0) || std::ranges::any_of(players(), [&one](const Player& player) {
               GameObject* body = get(player.obj);
               return body && get(body->acting().lockOn) == &one;
           });
}

bool points_at(const GameObject& player, const objHuman& other) {
    const Acting& acting = const_cast<GameObject&>(player).acting();
    const objHuman* person = as<objHuman>(&player);
    if (person ? meant_by(*person) : get(acting.lockOn)) return false;
    constexpr double beside = 40;
    if (has_mouse(player.player)) return point_distance(other.position(), {mouse_x(), mouse_y()}) < beside;
    const Vec2 away = other.position() - player.position();
    const Vec2 ahead = rot_cord(away.x, away.y, -acting.aimDir);
    return ahead.x > 0 && std::abs(ahead.y) < beside;
}

// Where he fired are creatures, or the syndicate or criminals who fight him, or were a moment ago, and the
// pointer isn't on what he hit.
bool is_stray_shot(const GameObject& shot, objAllPar& hit) {
    const objHuman* player = as<objHuman>(get(shot.shooter));
    if (!player || player->player < 0) return false;
    const bool in_fight = fights(hit, *player) && !is_left(hit);
    if (shot.explosion || hit.syndi || in_fight) return false;
    constexpr double reach = 900, widest = 20, on_it = 40;
    if (has_mouse(player->player) && point_distance(hit.position(), {mouse_x(), mouse_y()}) < on_it)
        return false;
    if (wanted().firesOn[static_cast<std::size_t>(player->player)].running()) return true;
    const bool flies = shot.hs != 0 || shot.vs != 0;  // he may aim elsewhere by now
    const double fired = flies ? point_direction({}, {shot.hs, shot.vs}) : player->aimDir;
    for (objAllPar& one : instances<objAllPar>()) {
        const objHuman* person = as<objHuman>(&one);
        const bool hunts = (one.syndi || (person && person->criminal)) && fights(one, *player);
        if ((one.vis || hunts) && can_be_fought(one) && off_line(*player, fired, one) < widest &&
            point_distance(player->position(), one.position()) < reach)
            return true;
    }
    return false;
}

// The muzzle lies beside the eyes, so a player's shot is turned to meet what he means.
double aim_of_shot(const objHuman& person, Vec2 muzzle) {
    if (person.by_ai()) return person.headDir;
    constexpr double usual = 300, most = 20;
    const Vec2 eyes = person.position();
    const GameObject* enemy = meant_by(person);
    const Vec2 pointed_at =
        has_mouse(person.player) ? Vec2{mouse_x(), mouse_y()} : eyes + polar(usual, person.aimDir);
    const Vec2 goal = enemy ? ahead_of(*enemy, muzzle, firing(person.wep).shot.speed) : pointed_at;
    if (point_distance(eyes, goal) < point_distance(eyes, muzzle) + 16) return person.headDir;
    const double aim = enemy ? person.aimDir : point_direction(eyes, goal);
    return person.headDir + clamp(angle_difference(point_direction(muzzle, goal), aim), -most, most);
}

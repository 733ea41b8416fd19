/*
 * Turns enemies away from a badly hurt player towards the nearest healthy one they may attack. The
 * players are sorted into hurt and well first; then each enemy that fights a hurt one looks for
 * another among the well and, if it finds none, keeps its target. The covered flags of the players
 * are set anew in the same call.
 */
#include "enemies/drawn_fire.h"

#include <algorithm>

#include "effects/world_view.h"
#include "enemies/slime.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "vehicles/vehicle.h"
#include "world/players.h"

namespace {

bool is_badly_hurt(const GameObject& player) {
    const objHuman* person = as<objHuman>(&player);
    // At most a third of hp and no armour left: with maxHp 90 that begins at 30. What isn't a
    // person, such as a vehicle, never counts as badly hurt.
    return person && le(person->hp, person->maxHp / 3) && le(person->armor, 0);
}

bool is_enemy_of(const objAllPar& one, GameObject& player) {
    if (one.syndi) return player.acting().syndiEnemy.running();
    if (one.police) return wanted().of_player(player.player);
    return one.vis || is<objEscortHunters>(one);
}

// Visitors hunt whom they don't see, too.
bool can_turn_to(const objAllPar& enemy, GameObject& player) {
    return !player.acting().cover.hides() && world_view().shows(player.position()) &&
           is_enemy_of(enemy, player) && (enemy.vis || has_view_of(enemy, player));
}

void turn_to(objAllPar& enemy, GameObject& player) {
    if (objVisSlime* slime = as<objVisSlime>(&enemy)) slime->stick = nullptr;
    if (objHuman* person = as<objHuman>(&enemy))
        fight(*person, player);
    else if (objVehiclePar* car = as<objVehiclePar>(&enemy))
        hunt(*car, player);
    else
        enemy.acting().target = player;
}

// For this step: two who are hurt by one blast count as friends who live.
void cover_friends() {
    // One player who doesn't live takes the cover from all. With a single player there is nobody
    // else who plays on, so covered is false.
    const bool all_live = std::ranges::all_of(players(), &Player::lives);
    for (Player& player : players()) {
        const auto plays_on = [&](const Player& one) { return &one != &player && one.is_followed(); };
        player.covered = all_live && std::ranges::any_of(players(), plays_on);
    }
}

}  // namespace

void draw_fire_off_wounded() {
    // Stands before the early return, so that the flags are renewed even when nobody is hurt.
    cover_friends();
    std::vector<GameObject*> well;
    bool anybody_hurt = false;
    for (const Player& player : players()) {
        GameObject* body = get_alive(player.obj);
        if (!body || body->player < 0 || !player.is_followed()) continue;  // nothing hurts who rests
        if (is_badly_hurt(*body))
            anybody_hurt = true;
        else
            well.push_back(body);
    }
    if (!anybody_hurt || well.empty()) return;
    for (objAllPar& enemy : instances<objAllPar>()) {
        const GameObject* target = whom_it_fights(enemy);
        // Those with a player number of their own are left alone, as are those that fight no
        // player.
        if (!target || target->player < 0 || enemy.player >= 0 || !is_badly_hurt(*target)) continue;
        GameObject* nearest = nullptr;
        double best = 0;
        for (GameObject* one : well) {
            const double distance = point_distance(enemy.position(), one->position());
            // Distance goes first, so that the view is tested only for one who would be nearer; at
            // equal distance the earlier one stays.
            if ((nearest && distance >= best) || !can_turn_to(enemy, *one)) continue;
            nearest = one;
            best = distance;
        }
        if (nearest) turn_to(enemy, *nearest);
    }
}

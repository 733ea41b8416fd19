// Finding somebody to fight, and searching for who got away.
#include <span>

#include "effects/look.h"
#include "enemies/syndi.h"
#include "enemies/visitors.h"
#include "people/behaviour/behaviour.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "sounds/people.h"
#include "vehicles/car.h"
#include "world/players.h"
#include "world/sfx.h"

static void call_out(const objHuman& person, SoundId words, double pitch) {
    sfx_play(person.x, person.y, words, 1, pitch + random_range(-0.1, 0.1), {250, 1000});
}

void shout(objHuman& person) {
    call_out(person, choose(person.soldier.call, person.soldier.shout), person.soldier.pitch);
}

void be_puzzled(objHuman& person) {
    call_out(person, choose(snd::huh_1, snd::huh_2, snd::huh_3), person.soldier.huhPitch);
}

namespace {

bool is_ahead(const objHuman& person, const GameObject& one) {
    const double side = angle_difference(person.headDir, point_direction(person.position(), one.position()));
    return std::abs(side) < HumanMind::seeAngle;
}

// How far officers recognise a player whom they remember: by the drawn weapon, by the speed, or only close
// by.
double known_from(GameObject& player) {
    if (is<objVehiclePar>(player) && gt(player.spd, DriverMind::aiDriveMaxSpd)) return 1e6;
    const objHuman* person = as<objHuman>(&player);
    const bool armed = person && person->wepEquip && person->wep != Weapon::none;
    return HumanMind::seeDis * (armed ? 1 : 0.3);
}

// The view to a possible target: over low things, but not past people or through bushes where somebody hides.
bool has_view_to(const objHuman& person, const GameObject& target) {
    const auto hides = [&target](objAllPar& one) {
        const bool low = one.typeJumpOver && one.typePar != TypePar::fixed &&
                         one.typeObj != TypeObj::breakable && !one.acting().cover.hides();
        return one.typeCollision && !low && !one_target(one, target);
    };
    return !person.collision_line_blocker<objAllPar>(person.x, person.y, target.x, target.y, {}, hides);
}

// One possible enemy in each step, from the nearest on.
GameObject* next_enemy(objHuman& person) {
    const TypeId of_police[] = {type_of<objVisPar>(), type_of<objGov>(), type_of<objPopoPar>()};
    const TypeId of_syndicate[] = {type_of<objVisPar>(), type_of<objSyndi>()};
    for (const TypeId family : person.syndi ? std::span<const TypeId>(of_police) : of_syndicate) {
        const int count = instance_number(family);
        if (count == 0) continue;
        if (person.soldier.checkNo > count) person.soldier.checkNo = 1;
        return static_cast<GameObject*>(find_nearest(person.x, person.y, person.soldier.checkNo++, family));
    }
    return nullptr;
}

bool is_enemy(const objHuman& person, const GameObject& one) {
    return one.typeAiTarget && (one.active || one.police) && one.team != person.team &&
           one.team != Team::civil && point_distance(person.position(), one.position()) < HumanMind::seeDis &&
           has_view_to(person, one);
}

// The nearest one of another side. The syndicate minds only players who have provoked it, and passers-by who
// were drawn into a fight only who has hurt them.
GameObject* nearest_hostile_player(const objHuman& person) {
    GameObject* nearest = nullptr;
    double best = HumanMind::seeDis;
    for (const Player& player : players()) {
        GameObject* one = get(player.obj);
        if (!one || one->team == person.team) continue;
        const double distance = point_distance(person.position(), one->position());
        if (distance < best) nearest = one, best = distance;
    }
    if (!nearest || nearest->acting().cover.hides()) return nullptr;
    if (person.syndi && !nearest->acting().syndiEnemy.running()) return nullptr;
    if (!person.syndi && person.soldier.tmr && get(person.shooter) != nearest) return nullptr;
    return has_view_to(person, *nearest) ? nearest : nullptr;
}

GameObject* choose_target(objHuman& person) {
    if (person.police)
        if (GameObject* offender = ai_police_find_target(person)) return offender;
    GameObject* enemy = next_enemy(person);
    if (enemy && is_enemy(person, *enemy)) return enemy;
    if (person.police) return nullptr;
    GameObject* player = nearest_hostile_player(person);
    return player || !person.syndi ? player : enemy_of_comrade(person);
}

// At any distance, and close by even if it can't fire at him: over the roof of a car. With its weapon ready
// it looks round for who is a few steps away.
bool has_before_it(const objHuman& officer, GameObject& offender) {
    constexpr double few_steps = 200;
    const double way = point_distance(officer.position(), offender.position());
    const bool looks = is_ahead(officer, offender) || (officer.wepEquip && way < few_steps);
    if (!looks || offender.acting().cover.hides()) return false;
    return sees(officer, offender) || (way < HumanMind::seeDis && has_view_of(officer, offender));
}

}  // namespace

void keep_watch(const objHuman& officer) {
    for (const WantedEntry& entry : wanted().wanted)
        if (GameObject* one = get(entry.offender); one && has_before_it(officer, *one))
            police_sees(officer, *one);
}

// The nearest offender whom it sees ahead, at any distance. Friends who fight side by side share its fire:
// the more officers have one for a target, the farther he seems. Or a player who is not hunted any more but
// still remembered, and is from now on.
GameObject* ai_police_find_target(objHuman& officer) {
    const auto way = [&officer](const GameObject& one) {
        double sum = point_distance(officer.position(), one.position());
        for (const objGov& other : instances<objGov>())
            if (&other != &officer && get(other.target) == &one) sum += 100;
        return sum;
    };
    const auto nearer = [&way](const GameObject& one, const GameObject* than) {
        return !than || way(one) < way(*than);
    };
    GameObject* found = nullptr;
    for (const WantedEntry& entry : wanted().wanted) {
        GameObject* one = get(entry.offender);
        if (one && one != &officer && entry.level > 0 && nearer(*one, found) && has_before_it(officer, *one))
            found = one;
    }
    if (found) return found;
    for (int slot = 0; slot < players().count; ++slot) {
        GameObject* one = get(players()[slot].obj);
        const int notoriety = wanted().notorAm[static_cast<std::size_t>(slot)];
        if (!one || one->player != slot || one->acting().cover.hides())
            continue;  // who rides along is hidden
        if (notoriety <= 0 || wanted().of_player(slot)) continue;
        if (!nearer(*one, found) || !is_ahead(officer, *one) ||
            point_distance(officer.position(), one->position()) >= known_from(*one) || !sees(officer, *one))
            continue;
        wanted_add(one, notoriety * 2, notoriety * 2);
        found = one;
    }
    return found;
}

void ai_find_target(objHuman& person) {
    GameObject* target = choose_target(person);
    if (!target) return;
    fight(person, *target);
    person.search.left = 0;
    person.soldier.reTargetTmr = 50 + random(100);
    person.soldier.cantSeeTmr = HumanMind::Soldier::cantSeeTmrDef;
    shout(person);
}

// ---- Searching: to where the target was last, then from spot to spot around there.

namespace {

void search_here(objHuman& person) {
    be_puzzled(person);
    const Vec2 next = person.search.middle + random_way(50, 301);
    person.search.to = next;
    person.search.start = true;
    person.search.chill = 50 + irandom(100);
}

}  // namespace

bool ai_search_target(objHuman& person) {
    if (!person.search.left.holds(person.gs)) return false;
    if (person.search.chill.holds(person.gs)) {
        look_around(person, true);
        return true;
    }
    if (point_distance(person.position(), person.search.to) <= 64) {
        search_here(person);
        return true;
    }
    const double pace = person.search.start ? 0.7 : 0.9;
    ai_human_move(person, person.search.to.x, person.search.to.y, person.maxSpd * pace, false);
    const double sway = 4 * look().sinn[19];
    person.chassiDir += sway;
    person.headDir -= sway;
    return true;
}

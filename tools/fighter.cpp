/*
 * Plays as a person would, through keys, mouse or gamepad, and never moves the body directly. The
 * aiming goes through point_at, while the methods that choose a direction leave it to run to turn
 * it into keys or stick. They share way and straight, the direction and how long it still holds,
 * so calling one changes what the next does. Times are counted in calls, not seconds. Moving and
 * aiming need a living me(). The free functions at the end find room near the player and place an
 * officer.
 */
#include "fighter.h"

#include <cmath>
#include <optional>

#include "combat/item_weapon.h"
#include "effects/world_view.h"
#include "enemies/egg.h"
#include "enemies/line.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/slime.h"
#include "enemies/slime_bomb.h"
#include "enemies/triangle.h"
#include "enemies/worm.h"
#include "engine/input.h"
#include "keys_player.h"
#include "people/human_weapons.h"
#include "people/kinds.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "world/grid.h"
#include "world/players.h"

namespace {

// What bites or cuts, and is close.
std::optional<Vec2> at_his_heels() {
    std::optional<Vec2> nearest;
    // Things at this distance or beyond do not count.
    double best = 170;
    for (const objAllPar& one : instances<objAllPar>()) {
        const auto* bomb = as<objVisSlimeBomb>(&one);
        // A bomb about to come down within 130 outranks everything else and ends the search.
        if (bomb && point_distance(bomb->goal, me()->position()) < 130) return bomb->goal;
        if (is<objGigaWorm>(one) && point_distance(one.position(), me()->position()) < 470) {
            // Leaves best alone, so that anything found within 170 still replaces the worm.
            if (!nearest) nearest = one.position();  // its blades come so far
            continue;
        }
        const bool cuts = is<objGigaWormAtk>(one) || is<objEgg>(one) || is<objVisSlimeBombFloor>(one);
        if (!cuts && !is<objVisSlime>(one) && !is<objVisRunner>(one)) continue;
        // An egg counts as 60 farther off than it is, so it matters only within 110.
        const double far = point_distance(one.position(), me()->position()) + (is<objEgg>(one) ? 60 : 0);
        if (far < best) best = far, nearest = one.position();
    }
    return nearest;
}

// Nobody runs into thorns that he sees.
double round_vines(double way) {
    const Vec2 here = me()->position();
    // Tries the wanted way first and then ever larger turns to either side, but not straight back.
    // If all are blocked he keeps his way.
    for (const double turn : {0, 45, -45, 90, -90, 135, -135}) {
        const Vec2 ahead = here + polar(70, wrap_angle(way + turn));
        if (!me()->collision_line<objVisLineVine>(here.x, here.y, ahead.x, ahead.y) &&
            !me()->collision_line<objVisPearlVine>(here.x, here.y, ahead.x, ahead.y))
            return way + turn;
    }
    return way;
}

// Out of the way of what flies slowly enough to be dodged.
std::optional<double> past_bolt() {
    for (const objVisTriBullet& bolt : instances<objVisTriBullet>()) {
        const Vec2 way = me()->position() - bolt.position();
        const double far = point_distance(0, 0, way.x, way.y),
                     flight = point_direction(0, 0, bolt.hs, bolt.vs);
        const double off = angle_difference(point_direction(0, 0, way.x, way.y), flight);
        // Skips bolts that are far off, flying elsewhere or due to pass more than 45 to the side.
        // At a distance of 100, 30 degrees off means 50 and is ignored; 20 degrees means 34 and is
        // dodged.
        if (far > 180 || std::abs(off) > 60 || far * std::abs(std::sin(off * 3.14159 / 180)) > 45) continue;
        // At right angles to the flight, towards the side he is already on, in steps of 45 as keys
        // allow: flight 10 with off 20 gives 100, rounded to 90.
        return std::round((flight + (off > 0 ? 90 : -90)) / 45) * 45;
    }
    return {};
}

}  // namespace

Fighter::Fighter(Hand device) : hand(device) {
    if (has_mouse()) return;
    input_gamepad_connect();
    players()[0].device = Device::gamepad;
    players()[0].pad = 0;
}

void Fighter::fight(const GameObject* enemy) {
    const int reaction = hand == Hand::clumsy ? 24 : 15;
    // Counts calls in a row with the same enemy, so it must compare before foe is overwritten. A
    // new enemy or none starts again at 0.
    watched = enemy && get(foe) == enemy ? watched + 1 : 0;
    foe = Ref<const GameObject>();
    if (enemy) foe = *enemy;
    const bool shoots = watched >= reaction;
    if (shoots) point_at(enemy->position());
    // Four calls down and four up. Without an enemy this is false, which lets go of the trigger.
    const bool down = shoots && watched % 8 < 4;
    if (has_mouse()) return input_mouse_button(mb_left, down);
    input_gamepad_button(0, gp::shoulderr, down);
    if (hand == Hand::lock) input_gamepad_button(0, gp::shoulderl, shoots);
}

void Fighter::run_about(Vec2 home, bool goes_there) {
    if (hand != Hand::clumsy)
        if (const std::optional<double> aside = past_bolt()) {
            // Makes him choose a new way as soon as the bolt is past.
            straight = fleeing = 0;
            return run(*aside);
        }
    if (const std::optional<Vec2> near = at_his_heels()) {
        straight = 0;
        // Keeps one way of escape for 12 calls instead of wavering with each.
        if (--fleeing <= 0) {
            fleeing = 12;
            way = std::round((point_direction(*near, me()->position()) + choose(0, 20, -20)) / 45) * 45;
        }
        return run(way);
    }
    const Vec2 here = me()->position();
    // Since straight is now 30, the choice below is skipped and the random way lasts long enough
    // to get him free.
    if (goes_there && is_stuck(here)) straight = 30, way = std::round(random(360) / 45) * 45;
    if (--straight <= 0) {
        straight = goes_there ? 15 : 40 + irandom(60);
        const bool far = goes_there || point_distance(here, home) > 200;
        way = far ? std::round(point_direction(here, home) / 45) * 45 : choose(0, 90, 180, 270);
    }
    run(way);
}

// As the game tells him.
bool Fighter::needs_gun() {
    const objHuman* body = on_foot();
    // A gun without rounds is worth nothing, whatever its price.
    const auto worth = [](Weapon gun, int rounds) { return rounds > 0 ? hwep(gun).price : 0; };
    const int held = body ? worth(body->wep, body->ammo + body->backup) : 0,
              other = body ? worth(body->wep2, body->ammo2 + body->backup2) : 0;
    // Follows straight as it counts down, so the key is let go and pressed again rather than held.
    const bool changes = body && other > held && straight % 20 < 10;
    has_mouse() ? hold('1', changes) : input_gamepad_button(0, gp::face4, changes);
    if (!body || (held > 0 && !(loots && std::max(held, other) < 10))) return false;
    const objItemWep* nearest = nullptr;
    const auto way = [&](const objItemWep& gun) { return point_distance(gun.position(), body->position()); };
    for (const objItemWep& gun : instances<objItemWep>())
        if (worth(gun.wep, gun.ammo + gun.backup) > held && (!nearest || way(gun) < way(*nearest)))
            nearest = &gun;
    if (nearest) run_about(nearest->position(), true);
    // True means that run_about has already steered him in this call.
    return nearest;
}

void Fighter::leave(const GameObject* enemy, bool runs) {
    if (enemy && --straight <= 0) {
        straight = 30;
        way = std::round(point_direction(enemy->position(), me()->position()) / 45) * 45;
    }
    run(way, runs);
}

void Fighter::dodge(const GameObject* enemy) {
    const Vec2 here = me()->position();
    // Asked on every call, even when straight has run out, because is_stuck counts its calls.
    const bool stuck = is_stuck(here);
    if (--straight <= 0 || stuck) {
        straight = 30 + irandom(60);
        const double past =
            enemy && !stuck ? point_direction(here, enemy->position()) + choose(90, -90) : random(360);
        way = std::round(past / 45) * 45;
    }
    // Eight turns make a full circle, so with no permitted way he ends up facing as before.
    for (int turns = 0; turns < 8 && is_forbidden(here + polar(150, way)); ++turns) way += 45;
    run(way);
}

void Fighter::let_go() {
    for (const int key : {int{'W'}, int{'A'}, int{'S'}, int{'D'}, int{vk::shift}}) hold(key, false);
    input_mouse_button(mb_left, false);
    if (has_mouse()) return;
    for (const int axis : {gp::axislh, gp::axislv, gp::axisrh, gp::axisrv}) input_gamepad_axis(0, axis, 0);
    for (const int button : {gp::shoulderr, gp::shoulderl, gp::stickl})
        input_gamepad_button(0, button, false);
}

bool Fighter::is_stuck(Vec2 here) {
    // Only each sixteenth call measures; those between answer false. Less than 25 covered since
    // the last measurement means stuck.
    if (++walked <= 15) return false;
    const bool stuck = point_distance(here, was) < 25;
    was = here;
    walked = 0;
    return stuck;
}

void Fighter::run(double where, bool runs) {
    if (hand != Hand::clumsy) where = round_vines(where);
    const Vec2 push = lxy(wrap_angle(where));
    if (has_mouse()) {
        // With a limit of 0.5 a diagonal, 0.71 both ways, presses two keys, and a straight way
        // one.
        hold('D', push.x > 0.5), hold('A', push.x < -0.5), hold('S', push.y > 0.5), hold('W', push.y < -0.5);
        return hold(vk::shift, runs);
    }
    input_gamepad_axis(0, gp::axislh, push.x);
    input_gamepad_axis(0, gp::axislv, push.y);
    // Pressed for one call and then released, and only while he is not running yet.
    clicks = runs && !clicks && on_foot() && !on_foot()->run;
    input_gamepad_button(0, gp::stickl, clicks);
}

void Fighter::point_at(Vec2 at) {
    // The error of the hand stays the same for 15 to 35 calls, then a new one is drawn: an offset
    // for the mouse, an angle for the stick.
    if (--steady <= 0) {
        steady = 15 + irandom(20);
        slip = polar(random(hand == Hand::clumsy ? 80 : 12), random(360));
        turn = random_range(-4, 4);
    }
    if (has_mouse()) return point_mouse_at(at + slip);
    const Vec2 push = lxy(wrap_angle(point_direction(me()->position(), at) + turn));
    input_gamepad_axis(0, gp::axisrh, push.x);
    input_gamepad_axis(0, gp::axisrv, push.y);
}

Vec2 free_place(double distance) {
    for (int tries = 0;; ++tries) {
        const double way = distance > 0 ? distance : random_range(300, 550);
        const Vec2 at = me()->position() + polar(way, random(360));
        const bool taken =
            world_grid().look_at(at.x, at.y).water || collision_circle<objAllPar>(at.x, at.y, 24);
        // Gives up after some 300 tries, so the place returned can still be taken.
        if (!taken || tries > 300) return at;
    }
}

void send_officer(Vec2 at, const HumanKind& kind) {
    auto& officer = instance_create<objGov>(at.x, at.y);
    human_extract(officer, new_human(kind));
    // Set after human_extract, so that the record does not overwrite them.
    officer.aiState = AiState::soldier;
    officer.chassiDir = officer.headDir = officer.aimDir = point_direction(at, me()->position());
    officer.destOutsideView = false;
}

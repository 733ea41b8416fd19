/*
 * Runs a clawed visitor through one of three states in each step: a leap aside, a swing of the
 * claw, or a chase that gives way to wandering when it has no prey. step() picks the state from
 * dash, atk and target, and the states hand over through these fields: pursue() starts a swing,
 * swing_claw() ends it, evade() starts a leap that begins one step later. The moving methods set
 * aimDir, and turn() comes after them to let head, body and legs follow. Hits and vehicles both
 * take hp and then call death(), which does nothing until breaks() agrees.
 */
#include "enemies/runner.h"

#include "combat/bullets.h"
#include "combat/flash_dmg.h"
#include "effects/lights.h"
#include "effects/shake.h"
#include "enemies/gore.h"
#include "environment/breaking.h"
#include "environment/plants.h"
#include "people/danger.h"
#include "players/profiles.h"
#include "ship/ship.h"
#include "sounds/enemies.h"
#include "sprites/effects.h"
#include "sprites/enemies.h"
#include "vehicles/car.h"
#include "vehicles/crew.h"
#include "vehicles/mech.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

namespace {
enum Torso : int { idle = 0, dashing = 3 };  // frames; 1 and 2 are hurt
constexpr double arm = 48;                   // it strikes whoever is this close
}  // namespace

void objVisRunner::create() {
    objVisPar::create();
    typeObj = TypeObj::runner;
    image_xscale = image_yscale = 1;
    hp = maxHp = 10;
    // Both points start where it stands, so wander() takes it as arrived and picks the next point
    // around here.
    home = wanderTo = position();
}

void objVisRunner::step() {
    gs_step(*this);
    cola -= cola * eased(0.2, gs);
    show_wounds(*this, dripTmr);
    moveM += (1 - moveM) * eased(0.2, gs);
    justShged.count(gs);
    // The leap shuts out the whole other branch: while it lasts, atkCool, dashCool and reeling
    // stand still and no prey is looked for.
    if (dash.holds(gs)) {
        leap_aside();
    } else {
        if (atk) {
            swing_claw();
        } else {
            torsoInd = idle;
            atkCool.count(gs);
            const GameObject* hunted = get(target);
            // Prey has to be seen within 200 but is let go only at 800, and sight is not checked
            // again in between, so cover does not end a chase.
            if (hunted && point_distance(position(), hunted->position()) < looseDis) {
                if (evades) evade();
                pursue(*hunted);
            } else {
                target = nullptr;
                look_for_prey();
                wander();
            }
        }
        // Comes after the movement: the cap on moveM slows the steps that follow, and the hurt
        // frame wins over the frame set above.
        if (reeling.holds(gs)) {
            torsoInd = torsoHurtInd;
            if (gt(moveM, 0.6)) moveM = 0.6;
        }
        dashCool.count(gs);
    }
    turn();
    drift(0.1);
}

// ---- Prey: people; only where there are none, ships, mechs and cars

void objVisRunner::look_for_prey() {
    for (const TypeId kind :
         {type_of<objHuman>(), type_of<objShip>(), type_of<objMech>(), type_of<objCarParent>()}) {
        // The first kind with an instance ends the loop, even if the one looked at is out of
        // sight. While a single person exists, no ship is considered.
        if (instance_number(kind) == 0) continue;
        GameObject& one = static_cast<GameObject&>(*find_nearest(x, y, aiCheckNo, kind));
        if (sees(one)) target = one;
        // With three people it looks at the nearest, the second and the third, then 4 > 3 sends it
        // back to 1. This spreads the sight checks over several steps.
        if (++aiCheckNo > instance_number(kind)) aiCheckNo = 1;
        return;
    }
}

bool objVisRunner::sees(const GameObject& one) const {
    if (!one.typeAiTarget || !one.active || point_distance(position(), one.position()) >= seeDis)
        return false;
    // A blocker must collide and must not count as one target with the prey, which would otherwise
    // hide itself. What can be jumped over hides prey only if it is fixed, breakable, or gives
    // cover at the moment.
    const auto hides = [&one](objAllPar& other) {
        return other.typeCollision && !one_target(other, one) &&
               (other.typePar == TypePar::fixed || other.typeObj == TypeObj::breakable ||
                !other.typeJumpOver || other.acting().cover.hides());
    };
    return !collision_line_blocker<objAllPar>(x, y, one.x, one.y, {.exact = false}, hides);
}

// ---- Walking

void objVisRunner::walk(Vec2 to, double pace) {
    const Vec2 before = position();
    mp_potential_step_object<objObstaclePar>(to.x, to.y, walkSpd * pace * moveM * gs);
    // Taken from the way really gone, since the path may bend around obstacles. If it is stuck,
    // the old aimDir stays.
    if (position() != before) aimDir = point_direction(before, position());
}

void objVisRunner::wander() {
    // On the way wanderTmr runs and wanderChill is refilled; after arrival it is the other way
    // round. A point not reached in 100 steps is given up by making the present place the goal,
    // which the next step counts as arrival.
    if (point_distance(position(), wanderTo) > walkSpd) {
        wanderTmr.count(gs);
        wanderChill = 10;
        if (!wanderTmr.running()) {  // it does not get there
            wanderTo = position();
        }
        return walk(wanderTo, 1);
    }
    wanderTmr = 100;
    wanderChill.count(gs);
    if (!wanderChill.running()) choose_wander_point();
}

void objVisRunner::choose_wander_point() {
    constexpr int most_tries = 21;
    // Both ends count, so there are up to 22 tries. If all are blocked the last point stays, and
    // the time limit in wander() ends the attempt.
    for (int tries = 0; tries <= most_tries; ++tries) {
        const Vec2 point = home + random_way(50, 100);
        wanderTo = point;
        if (!collision_line<objObstaclePar>(x, y, wanderTo.x, wanderTo.y)) break;
    }
}

// ---- Attack

void objVisRunner::pursue(const GameObject& hunted) {
    const double distance = point_distance(position(), hunted.position());
    // While the claw rests it backs off: the negative pace leads away from a point near the prey,
    // shifted by evadeFrom so that the retreats differ. walk() points aimDir along that way, which
    // is why aimDir is turned to the prey again below.
    if (atkCool.running()) {
        torsoDir += choose(11, -11);
        walk(hunted.position() + evadeFrom, -0.8);
    } else if (distance > arm) {
        torsoDir += choose(8, -8);
        headDir += choose(11, -11);
        walk(hunted.position(), 1);
    } else {
        sfx_play(x, y, snd::runner_attack, 1, 0.8 + random(0.4));
        atk = true;
        atked = false;
    }
    aimDir = point_direction(position(), hunted.position());
    // Home moves along with the chase, so once the prey is lost new wander points lie around here.
    home = position();
}

void objVisRunner::swing_claw() {
    const int frames = sprite_get_number(spr::runner_torso_attack);
    if (lt(torsoInd, frames - 1)) {
        torsoInd += 0.5 * gs;
        // atked keeps it to one strike in a swing. With a sprite of eight frames and a gs of 1,
        // the frame grows by 0.5 a step, the strike comes at 4.5 in the ninth step, and the swing
        // is over once 7 is reached.
        if (gt(torsoInd, frames * 0.5) && !atked) strike();
        return;
    }
    atk = false;
    atkCool = 20 + random(20);
    torsoInd = idle;
    evadeFrom = {random_range(-50, 50), random_range(-50, 50)};
}

void objVisRunner::strike() {
    atked = true;
    // The claw lands 24 ahead along torsoDir, not towards the prey, so it can miss whoever gets
    // round it faster than the body turns.
    const Vec2 claw = position() + polar(24, torsoDir);
    auto& reach = instance_create<objDmgPar>(claw.x, claw.y);
    reach.sprite_index = spr::claw_slash;
    reach.image_angle = torsoDir;
    reach.image_xscale = reach.image_yscale = 0.4;
    reach.shooter = *this;
    reach.team = team;
    // This makes hurt() of another runner ignore the blow.
    reach.vis = true;
    reach.start = gs;  // two steps at every frame rate
    reach.disSpd = 1 / gs;

    ef_fade(claw, spr::claw_slash, c_white, {.angle = torsoDir, .size = 0.4, .growth = 0.03, .disSpd = 0.15});
}

// ---- Leaping aside

void objVisRunner::evade() {
    const objBulletPar* shot = instance_nearest<objBulletPar>(x, y);
    // Just the nearest bullet is judged. If that one is its own team's or too far off, the others
    // are not looked at.
    if (!shot || dashCool.running() || shot->team == team || shot->vis ||
        point_distance(position(), shot->position()) >= 150)
        return;
    // Sideways to the shot: 68 to 112 degrees off the line to it, on either side. At 8 a step, the
    // 5 to 10 steps carry it some 40 to 80.
    dashDir = point_direction(position(), shot->position()) + choose(90, -90) + random_range(-22, 22);
    dash = 5 + random(5);
    dashCool = 30;
}

void objVisRunner::leap_aside() {
    torsoInd = dashing;
    // Drops a swing in progress and the pause too, so it may attack as soon as it has landed. The
    // move below goes straight on, without the search around obstacles that walk() makes.
    atk = false;
    atkCool = 0;
    aimDir = dashDir;
    const Vec2 way = polar(8 * gs, dashDir);
    x += way.x;
    y += way.y;
}

// The head leads, the body follows.
void objVisRunner::turn() {
    // Each part closes a share of its gap, the legs the smallest, so they lag behind. The jolts
    // that pursue() and hurt() give to torsoDir wear off here as well.
    headDir += angle_difference(aimDir, headDir) * eased(0.2, gs);
    torsoDir += angle_difference(headDir, torsoDir) * eased(0.15, gs);
    legDir += angle_difference(headDir, legDir) * eased(0.05, gs);
}

// ---- What happens to it

void objVisRunner::touch(objAllPar& other) {
    if (!height_check(*this, other)) return;
    other.contact(*this);
    // The other's contact() may have destroyed it, so it is pushed out only if it still lives.
    if (instance_alive(*this)) move_outside_ev(*this, other, 64, 8, 2);
}

void objVisRunner::throw_blood(double slow, int pieces) {
    throw_gore(position(), image_blend,
               {.slow = slow, .size = 1.3, .sizeMore = 0.3, .growth = -0.07, .spin = 22}, pieces);
}

void objVisRunner::hurt(GameObject& by) {
    io = by;
    if (by.vis) return;
    cola = 2;
    hp -= by.dmg;
    if (GameObject* attacker = get(shooter)) xp_add(attacker->player, by.dmg * 0.5, *attacker);
    reeling = 7;
    atk = false;
    atkCool = 0;
    shake_obj(*this, 5, 0.2);
    torsoDir += choose(60, -60);
    torsoHurtInd = choose(1, 2);
    if (instance_exists(by.shooter)) target = by.shooter;
    cry(*this, 1.5, 1.8);
    throw_blood(0.8, 4);
    death(by);
    objAllPar::hurt(by);
}

void objVisRunner::contact(GameObject& by) {
    io = by;
    if (!height_check(*this, by)) return;
    stumble_over(*this, by);
    if (!has_hull(by)) return;
    hsadd = by.hs;
    vsadd = by.vs;
    shooter = by;
    // The hp check keeps a dead one from dying twice, and justShged keeps one collision from
    // counting again in each step of contact.
    if (gt(impact_speed(by), 1) && gt(hp, 0) && !justShged.running()) get_run_over(by);
}

void objVisRunner::get_run_over(GameObject& by) {
    alarm_people(by.position(), 200, nullptr);
    justShged = 20;
    by.spd *= 0.7;
    // An impact speed of 5 with no dmg takes 4 of its 10 hp, one of 12.5 takes them all.
    hp -= impact_speed(by) * 0.8 + by.dmg;
    cola = 2;
    reeling = 7;
    light_flash(position(), c_red, {.size = 0.4, .growth = -0.2, .alpha = 0.7});
    sfx_play(x, y, snd::vis_ram, gt(hp, 0) ? 0.5 : 1, 0.8 + random(0.4), {250, 1000});
    death(by);
}

void objVisRunner::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    throw_blood(0.9, 8);
    for (const double frame : {0, 1, 2}) {
        ef_fade(position(), spr::fx_splat, image_blend,
                {.frame = frame,
                 .angle = random(360),
                 .size = {1, 1.5},
                 .growth = 0.1,
                 .start = 2,
                 .disSpd = 0.2});
    }
    sfx_play(x, y, snd::runner_death, 1, 0.9 + random(0.2));
    fading_stain(position(), visCol, 1);
    instance_destroy(*this);
}

void objVisRunner::draw_body() const {
    const auto part = [this](SpriteId sprite, double frame, double direction) {
        draw_sprite_ext(sprite, frame, x + xshake, y + yshake, 1, 1, direction, image_blend, image_alpha);
    };
    part(spr::runner_legs, 0, legDir);
    part(atk ? spr::runner_torso_attack : spr::runner_torso, torsoInd, torsoDir);
    part(spr::runner_head, 0, headDir);
    // The shake is added here too, or the eyes would slip off the trembling head.
    const Vec2 face = Vec2{x + xshake, y + yshake} + polar(3, headDir);
    for (const double side : {-1.0, 1.0}) {
        const Vec2 eye = face + polar(5.5 * side, headDir + 90);
        draw_sprite_ext(spr::visitor_eye, 0, eye.x, eye.y, 0.5, 0.5, headDir, make_colour_rgb(190, 255, 235),
                        image_alpha);
    }
}

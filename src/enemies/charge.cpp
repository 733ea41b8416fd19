/*
 * Drives a ramming visitor through three states: gather() turns it to its prey and builds up
 * charge, rush() carries it straight on, and reel() leaves it open while chargeCool runs. step()
 * picks the state, and stop_rush() leads into reeling, whether time is up, something heavy was hit
 * or the shield broke. Hits go to the shield or the body by state and direction.
 */
#include "enemies/charge.h"

#include <cmath>

#include "combat/strike.h"
#include "effects/particle_systems.h"
#include "enemies/gore.h"
#include "environment/breaking.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/sfx.h"

void objVisCharge::create() {
    objVisPar::create();
    typeObj = TypeObj::charge;
    hp = maxHp = 10;
    dmg = 3;
}

void objVisCharge::step() {
    if (!live()) return;
    drift(0.4);
    chargeHitCool.count(gs);
    if (chargeCool.holds(gs)) return reel();
    size += (2 - size) * eased(0.2, gs);
    eye.look(bodyAng, 24 * charge / chargeDef, gs);
    if (chargeAttack)
        rush();
    else
        gather();
}

// Away from its prey, turning, while the shield grows back.
void objVisCharge::reel() {
    // Filled anew in each reeling step; hits go to the body meanwhile, so the shield is whole when
    // chargeCool ends.
    chargeHp = chargHpDef;
    chargeSz -= chargeSz * eased(0.2, gs);
    size += (1.5 - size) * eased(0.1, gs);
    image_index += gs;
    bodyAng += 3 * gs;
    if (const GameObject* hunted = get(target)) {
        const Vec2 back = polar(gs, point_direction(hunted->position(), position()));
        x += back.x;
        y += back.y;
    }
}

void objVisCharge::gather() {
    const GameObject* hunted = prey();
    chargeSz += ((hunted ? 1 : 0) - chargeSz) * eased(0.2, gs);
    if (!hunted) return;
    bodyAng += angle_difference(point_direction(position(), hunted->position()), bodyAng) * eased(0.1, gs);
    image_index += charge / chargeDef * 5 * gs;
    if (lt(charge, chargeDef)) {
        charge += gs;
        // The glow rises over the last 50 of the charge: at 150 it is 0, at 175 a half, at 200
        // one. Below 150 the value is negative.
        glow((charge - chargeDef + 50) / 50);
        return;
    }
    // Fully charged, it waits at full glow until takes_turn() lets it go.
    if (!takes_turn(*hunted)) return glow(1);
    charge = 0;
    chargeAttack = true;
    dashPitch = 0.9 + random(0.3);
    typeCollision = false;  // it goes right through people, who would be carried along else
    chargeAttackTime = chargeAttackDef;
    sfx_play(x, y, choose(snd::vis_alert_1, snd::vis_alert_2), 1, 0.9 + random(0.3));
}

void objVisCharge::rush() {
    sound_dash(whirl, 1 - chargeAttackTime.steps() / chargeAttackDef);
    if (chargeEfTmr.due(gs, 2)) {
        ef_fade<objFadeEfGround>(position(), spr::visitor_charge_shield, c_black,
                                 {.frame = 1, .alpha = 0.8, .angle = bodyAng, .disSpd = 0.05});
    }
    // With gs 1, about 50 steps of 10 pixels make a rush of some 500. rush() doesn't aim again;
    // only hits change bodyAng on the way.
    const Vec2 way = polar(chargeSpd * gs, bodyAng);
    x += way.x;
    y += way.y;
    if (!chargeAttackTime.holds(gs)) stop_rush(chargeCoolDef);
}

// Each end of a rush has to pass through here, since nothing else here turns typeCollision back
// on. charge isn't touched: when the shield breaks while gathering, the strength built up so far
// stays, and gathering goes on from there after the rest.
void objVisCharge::stop_rush(double rest) {
    chargeAttack = false;
    typeCollision = true;
    chargeCool = rest;
    whirl.stop();
}

namespace {
constexpr PassesThrough passes{.creatures = true};
}  // namespace

// It goes right through people and what breaks. Heavier things it shoves, and stops.
void objVisCharge::touch(objAllPar& other) {
    if (!height_check(*this, other)) return;
    if (other.typeCollision) {
        if (chargeAttack && !chargeHitCool.running() && !other.vis) {
            // Ten steps between blows, else whatever it overlaps would be struck in each step of
            // the rush.
            chargeHitCool = 10;
            attack(*this, other);
        }
        if (chargeAttack && !passes(other) && other.typeObj != TypeObj::breakable) {
            const Vec2 push = polar(chargeSpd * other.weightM, bodyAng);
            other.hsadd += push.x;
            other.vsadd += push.y;
            stop_rush(chargeCoolDef);
            if (!other.vis)  // its own nest stops it softly
                sfx_play(x, y, snd::vis_ram, 1, 0.9 + random(0.3));
        }
    }
    objVisPar::touch(other);
}

// While it reels it can be run down.
void objVisCharge::contact(GameObject& by) {
    io = by;
    if (!chargeCool.running() || !has_hull(by)) return;
    shooter = by;
    hsadd += by.hs * 4;
    vsadd += by.vs * 4;
    // An impact speed of 10 costs 3 of its 10 hit points.
    hp -= impact_speed(by) * 0.3;
    throw_gore<objFadeEfGround>(position(), image_blend, gore_chip);
    death(by);
}

void objVisCharge::shield_takes(GameObject& by) {
    chargeHp -= by.dmg;
    for (int i = 0; i < 3; ++i)
        part_particles_create(particle_systems().psMid, random_near(by.position(), 2),
                              particle_types().ptCrash, 1);
    by.impact();
    by.death(*this);
    // A broken shield means 80 steps of reeling, against 100 when the rush runs out or meets
    // something heavy.
    if (le(chargeHp, 0)) stop_rush(chargeCoolDef * 0.8);
}

void objVisCharge::hurt(GameObject& by) {
    io = by;
    if (chargeAttack) {
        // In the rush the shield takes hits from all sides, and each throws it off course: dmg 3
        // turns it by 15 degrees one way or the other.
        bodyAng += choose(by.dmg, -by.dmg) * 5;
        return shield_takes(by);
    }
    if (immortal) return;
    hsadd += by.hs * 0.2;
    vsadd += by.vs * 0.2;
    // The side the hit comes from. If it looks at 0, a shot flying at 180 comes from 0 and meets
    // the shield; one flying at 80 comes from 260, which is 100 off, and reaches the body. For a
    // blast its place counts, not its flight.
    const double from =
        by.explosion ? point_direction(position(), by.position()) : point_direction(0, 0, by.hs, by.vs) + 180;
    constexpr double shield_covers = 85;  // to either side of where it looks
    if (chargeCool.running() || std::abs(angle_difference(from, bodyAng)) > shield_covers)
        return objVisPar::hurt(by);
    const double worn = 1 - chargeHp / chargHpDef;
    sfx_play(x, y, snd::deflect, 1, 0.8 + 0.3 * worn + random(0.1));
    shield_takes(by);
}

void objVisCharge::flinch(GameObject&) {
    eye.angle += choose(45, -45);
    bodyAng += choose(11, -11);
}

void objVisCharge::death(GameObject& by) {
    if (breaks(*this, by)) burst(15);
}

void objVisCharge::draw_body() const {
    draw_sprite_ext(spr::visitor_ram, image_index, x, y, size, size, bodyAng, image_blend, image_alpha);
    draw_sprite_ext(spr::visitor_charge_shield, chargeAttack || chargeCool.running() ? 1 : 0, x, y, chargeSz,
                    chargeSz, bodyAng + eye.tremble, worn_armour(chargeHp / chargHpDef), image_alpha);
    eye.draw(*this);
}

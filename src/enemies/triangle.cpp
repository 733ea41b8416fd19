/*
 * Moves a creature along a ring around its prey and lets it spit bolts from there. One timer rules
 * the attack: it drives the glow, releases the bolt when it runs out and is set back by a hit
 * during the glow. The bolt is an instance of its own that flies straight, strikes what it meets,
 * and ends by fading, by hitting or by being shot.
 */
#include "enemies/triangle.h"

#include "combat/strike.h"
#include "effects/shake.h"
#include "effects/tweens.h"
#include "enemies/gore.h"
#include "people/danger.h"
#include "sounds/enemies.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

void objVisTri::create() {
    objVisPar::create();
    typeObj = TypeObj::slime;
    typeCollision = false;
    hp = maxHp = 30;
    dmg = 2;
}

void objVisTri::step() {
    if (!live()) return;
    image_index += gs;
    eye.look(bodyAng, 8, gs);
    drift(0.2);
    const GameObject* hunted = prey();
    if (!hunted) {
        // Forgetting the ring makes it start from where it then is when it finds prey again.
        onRing = false;
        return;
    }
    shootTmr.count(gs);
    // At 35 steps left this gives 0.2, at 0 it gives 1.2. While it waits for its turn the timer
    // stays run out, and so the glow stays full.
    glow(1.2 - shootTmr.steps() / glows);
    if (!shootTmr.running() && takes_turn(*hunted)) spit(*hunted);
    circle(*hunted);
}

void objVisTri::circle(const GameObject& hunted) {
    if (!onRing) {
        // Starts at its own bearing from the prey, 11 degrees to one side, so it need not cross
        // the ring first.
        angRot = point_direction(hunted.position(), position()) + choose(11, -11);
        onRing = true;
    } else if (le(point_distance(position(), hunted.position()), disKeep)) {
        angRot += angRotDir * gs * 0.5;
    }
    angRotDirTmr.count(gs);
    if (!angRotDirTmr.running()) {
        // Turning back every 50 to 70 steps, at half a degree a step, it swings over an arc of
        // some 25 to 35 degrees.
        angRotDir = -angRotDir;
        angRotDirTmr = 50 + random(20);
    }
    const Vec2 goal = hunted.position() + polar(disKeep, angRot);
    mp_potential_step_object<objObstaclePar>(goal.x, goal.y, 2 * gs);
    image_angle += 12 * angRotDir * gs;
    bodyAng = direction();
}

void objVisTri::spit(const GameObject& hunted) {
    shootTmr = shootTmrDef;
    shake_obj(*this, 6, 0.2);
    auto& bolt = instance_create<objVisTriBullet>(x, y);
    // Aimed at where the prey is now, without lead; at 4 pixels a step there is time to walk out
    // of the way.
    bolt.image_angle = point_direction(position(), hunted.position());
    const Vec2 flight = polar(4, bolt.image_angle);
    bolt.hs = flight.x;
    bolt.vs = flight.y;
    bolt.shooter = *this;
    sfx_play(x, y, snd::tri_shot, 1, 0.9 + random(0.4));
}

// Shots of its own kind do nothing to it.
void objVisTri::hurt(GameObject& by) {
    if (by.vis)
        objAllPar::hurt(by);
    else
        objVisPar::hurt(by);
}

void objVisTri::flinch(GameObject& by) {
    // A hit with fewer than 35 steps left costs it the bolt and puts the timer back to 80. That
    // includes a bolt that is ready and waits for its turn.
    if (shootTmr.steps() < glows) {
        shootTmr = shootTmrDef;
        gore_ring(position(), visCol, 0.1);
        sfx_play(x, y, snd::bolt_end, 0.6, 0.8 + random(0.1), {250, 1000});
    }
    image_angle += choose(22, -22);
    const GameObject* attacker = get(by.shooter);
    // Pushed away from the attacker if he still exists, otherwise from the shot. A damage of 10
    // gives a push of 18.
    const Vec2 from = attacker ? attacker->position() : by.position();
    const Vec2 push = polar(by.dmg + 8, point_direction(from, position()));
    hsadd = push.x;
    vsadd = push.y;
}

void objVisTri::contact(GameObject& by) {
    io = by;
    if (by.typeCollision) shove(*this, by, 3);
}

// Two bodies that turn against each other.
void objVisTri::draw_body() const {
    const Vec2 at = position() + Vec2{xshake, yshake};
    draw_sprite_ext(sprite_index, image_index, at.x, at.y, image_xscale * 1.2, image_yscale * 1.2,
                    -image_angle, image_blend, image_alpha * 0.8);
    draw_sprite_ext(sprite_index, image_index, at.x, at.y, image_xscale * 0.9, image_yscale * 0.9,
                    image_angle * 0.5, image_blend, image_alpha);
    eye.draw(*this);
}

// ---- Bolt

void objVisTriBullet::create() {
    objAllPar::create();
    gs_init(*this);
    dmg = 3;
    vis = true;
    team = Team::visitors;
    typeCollision = false;
    image_speed = 0;
    image_blend = visCol;
    // One step later, so that spit() has set its fields; the flash then uses xstart and ystart, as
    // the bolt has moved on.
    set_alarm(0, 1);
}

void objVisTriBullet::on_alarm(int) {
    light_flash({xstart, ystart}, image_blend,
                {.size = 0.1, .growth = 0.1, .alpha = 0.8, .start = 1, .disSpd = 0.2});
}

void objVisTriBullet::step() {
    gs_step(*this);
    x += hs * gs;
    y += vs * gs;
    image_angle += 16 * gs;
    if (gget_block(x / 256, y / 256) == 1) impact();
    // With start at 150 and 4 pixels a step it gets about 600 pixels far before it fades.
    if (!hold_and_fade(*this, start, 0.1, gs)) death(*this);
}

void objVisTriBullet::hit(objAllPar& other) {
    // Passes through visitors and through whoever fired it.
    if (height_check(*this, other) && !other.vis && get(shooter) != &other && other.typeBCollision)
        strike(*this, other);
}

void objVisTriBullet::hit_mark() { alarm_people(position(), 700, get(shooter)); }

// Only a flash: death() is what ends the bolt.
void objVisTriBullet::impact() {
    light_flash(position(), image_blend, {.size = 0.2, .growth = 0.2, .alpha = 0.4, .start = 1});
}

void objVisTriBullet::death(GameObject& by) {
    io = by;
    // Several ways lead here; the check keeps flash and sound from coming twice.
    if (!instance_alive(*this)) return;
    light_flash(position(), image_blend,
                {.size = 0.6, .growth = -0.05, .alpha = 0.8, .start = 5, .disSpd = 0.05});
    sfx_play(x, y, snd::bolt_end, 0.3, 0.95 + random(0.15), {250, 1000});
    instance_destroy(*this);
}

// Shot down: it spins away to the side.
void objVisTriBullet::hurt(GameObject& by) {
    if (by.team == team) return;
    const double aside = point_direction(0, 0, hs, vs) + choose(45, -45);
    // What spins away is just a fading picture, at 4 * 0.3 = 1.2 pixels a step; the bolt itself
    // ends below.
    const Vec2 flight = polar(point_distance(0, 0, hs, vs) * 0.3, aside);
    ef_fade(position(), sprite_index, image_blend,
            {.angle = image_angle, .growth = -0.01, .speed = flight, .spin = 8, .start = 5, .disSpd = 0.05});
    objAllPar::hurt(by);
    death(by);
}

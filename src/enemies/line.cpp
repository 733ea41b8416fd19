/*
 * Moves a creature through rest, whirl and dash, and leaves a vine along each dash. launch() makes
 * the vine at the starting point and ties the two together by references on both sides; while they
 * hold, the vine stretches after the creature. let_go() clears both references, after which the
 * vine lies loose and withers on its own timer. step() runs either dash() or wind_up(), and a
 * collision can end the dash early.
 */
#include "enemies/line.h"

#include "combat/strike.h"
#include "effects/fade_effects.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"

// ---- Vine

void objVisLineVine::create() {
    Vine::create();
    typePar = TypePar::vine;
    typeJumpOver = true;  // or who is fenced in would have no way out
    hp = maxHp = 30;
    image_xscale = 0;
    image_alpha = 0;  // not before its owner has moved
}

void objVisLineVine::follow() {
    // While the owner exists it pulls the end along and the timer stands still. Once loose, a vine
    // that was hardly stretched goes without a trace, and a longer one lies there for 500 steps
    // more.
    if (const objVisLine* end = get(owner)) return reach(end->position());
    owner = nullptr;
    if (lt(image_xscale, 0.1)) return instance_destroy(*this);
    time.count(gs);
    if (time.running()) return;
    leave_trace();
    dest = true;
}

void objVisLineVine::vanish() {
    leave_trace();
    instance_destroy(*this);
}

void objVisLineVine::leave_trace() const {
    // The trace copies the frame, angle and stretch, so it takes over just where the vine lay.
    ef_fade<objFadeEfFloor>(position(), sprite_index, image_blend,
                            {.frame = image_index,
                             .alpha = 0.6,
                             .angle = image_angle,
                             .size = {image_xscale, image_yscale},
                             .start = 150,
                             .disSpd = 0.005});
}

// ---- Creature

void objVisLine::create() {
    objVisPar::create();
    typeObj = TypeObj::line;
    typeCollision = false;
    hp = maxHp = 20;
    dmg = 1;
}

void objVisLine::step() {
    if (!live()) return;
    image_index += gs;
    const GameObject* hunted = prey();
    spikeAng += spin * gs;
    // The whirl dies down towards a slow backward turn. What wind_up() or dash() puts into spin
    // further down shows from the next step on.
    spin += (-0.05 - spin) * eased(0.2, gs);
    drift(0.3);
    eye.look(hunted ? point_direction(position(), hunted->position()) : bodyAng, 8, gs);
    if (charge)
        dash();
    else if (hunted)
        wind_up(*hunted);
}

void objVisLine::wind_up(const GameObject& hunted) {
    // Resting refills chargeSpin, so the whirl begins with its full 50 steps; with 25 of them left
    // the glow is at 0.5. After that it glows fully until takes_turn() lets it launch. Without
    // prey none of this runs, and the rest does not count down.
    if (chargeTmr.holds(gs)) {
        chargeSpin = chargeSpinDef;
    } else if (chargeSpin.holds(gs)) {
        glow(1 - chargeSpin.steps() / chargeSpinDef);
        spin = 5;
        image_angle += 16 * gs;
    } else if (takes_turn(hunted)) {
        launch(hunted);
    } else {
        glow(1);
    }
}

void objVisLine::launch(const GameObject& hunted) {
    // The old vine must be loosed first, or it would still have this creature as its owner and be
    // dragged along in the new dash.
    let_go();
    charge = true;
    dashPitch = 0.9 + random(0.3);
    chargeTmr = chargeTmrDef;
    // The sign is read before the count goes down. For the first five dashes, with 5 down to 1, it
    // is 1, and the aim lies 45 degrees beside the prey, on the side drawn for this creature.
    bodyAng = point_direction(position(), hunted.position()) + chargeAimDis * sign(superCharge);
    const double length = 128 + random(128);

    auto& vine = instance_create<objVisLineVine>(x, y);
    vine.owner = *this;
    vine.image_angle = bodyAng;
    lineVine = vine;

    --superCharge;
    if (superCharge == 0) spin = 48;
    const Vec2 end = position() + polar(length, superCharge < 0 ? bodyAng + 180 : bodyAng);
    chargeTo = end;
    set_direction(point_direction(position(), end));  // or it would begin in a curve
}

void objVisLine::dash() {
    sound_dash(whirl, 1 - chargeTmr.steps() / chargeTmrDef);
    mp_potential_step_object<objObstaclePar>(chargeTo.x, chargeTo.y, chargeSpd * gs);
    bodyAng = direction();
    spin = 32;
    chargeTmr.count(gs);
    // A dash over 200 pixels ends after about 19 steps, within 12 pixels of its goal, and the 31
    // steps left on the timer become the rest. The longest dash, 256 pixels, needs about 25 steps,
    // so there is time for detours. Without its vine it goes on until the timer has run out.
    const bool there = point_distance(position(), chargeTo) < chargeSpd + 2 && instance_exists(lineVine);
    if (!there && chargeTmr.running()) return;
    charge = false;
    whirl.stop();
}

void objVisLine::let_go() {
    if (objVisLineVine* vine = get(lineVine)) vine->owner = nullptr;
    lineVine = nullptr;
}

void objVisLine::touch(objAllPar& other) {
    if (!height_check(*this, other)) return;
    if (other.typeObj == TypeObj::breakable) {
        other.hp -= 2;
        other.death(*this);
        if (instance_alive(other)) shake_obj(other, 2, 0.1);
    }
    const bool stopped = move_outside_ev(*this, other, 64, 8, 2, {.creatures = true, .vines = true});
    // What stops it ends the dash and costs a full rest and whirl. As the vine is let go, this
    // fails at the next touch, so leaning on an obstacle does not restart the rest over and over.
    if (stopped && !other.vis && instance_exists(lineVine)) {
        let_go();
        charge = false;
        whirl.stop();
        chargeSpin = chargeSpinDef;
        chargeTmr = chargeTmrDef;
    }
    other.contact(*this);
}

void objVisLine::contact(GameObject& by) {
    io = by;
    if (!by.typeCollision || by.vis) return;
    shove(*this, by, 1);
    if (lt(spin, 16)) spin = 16;
    if (atkTmr.holds(gs)) return;
    atkTmr = 30;  // each feels the other: it counts twice in a step
    attack(*this, by);
}

void objVisLine::hurt(GameObject& by) {
    objVisPar::hurt(by);
    // In a dash the vine stays tied, because dash() takes its arrival as valid only while lineVine
    // exists.
    if (!immortal && !charge) let_go();
}

void objVisLine::flinch(GameObject&) {
    spikeAng += choose(22, -22);
    spin = 16;
}

void objVisLine::draw_body() const {
    const auto layer = [this](SpriteId sprite, double size, double angle, Color colour) {
        draw_sprite_ext(sprite, image_index, x, y, image_xscale * size, image_yscale * size, angle, colour,
                        image_alpha);
    };
    // Drawn from back to front: the smaller bright blob leaves a dark rim of the larger one around
    // it.
    layer(spr::visitor_spikes, 0.35, spikeAng, image_blend);
    layer(spr::visitor_blob, 1.1, image_angle, merge_colour(image_blend, c_black, 0.7));
    layer(spr::visitor_blob, 0.8, image_angle, image_blend);
    eye.draw(*this);
}

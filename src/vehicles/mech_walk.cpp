// How a mech moves, and how its body follows.
#include <cmath>

#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "engine/draw.h"
#include "sounds/people.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "vehicles/mech.h"
#include "vehicles/mech_hook.h"
#include "vehicles/wreck.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/sfx.h"
#include "world/shore.h"

void objMech::walk() {
    mechSz = 1;
    accelerate();
    be_pulled();
    dash();
    move();
    turn();
    stride();
    aim_guns();
}

void objMech::accelerate() {
    const auto push = [this](double& speed, double input) {
        if (lt(speed * sign(input), maxSpd)) speed += input * gs;
        if (input == 0) speed -= speed * eased(0.4, gs);
    };
    push(hs, hmove);
    push(vs, vmove);
    spd = point_distance(0, 0, hs, vs);
    if (le(spd, maxSpd)) return;
    hs *= maxSpd / spd;
    vs *= maxSpd / spd;
    spd = maxSpd;
}

// On the rope nobody walks: the pilot swings.
void objMech::be_pulled() {
    const objMechHook* rope = get(myHook);
    const bool pulled = rope && rope->pulls();
    if (pulled) {
        hsadd += hmove * 1.9 * gs;
        vsadd += vmove * 1.9 * gs;
        hs = vs = spd = 0;
        mechSz = 1.1;
    }
    const double fades = eased(pulled ? 0.15 : 0.1, gs);
    hsadd -= hsadd * fades;
    vsadd -= vsadd * fades;
}

// ---- Dash

void objMech::begin_dash() {
    if (overCharge.running() || is_dashing() || dashCool.running()) return;
    dashDir = steers() ? way_steered() : chassiDir;
    dashTmr = 13;
    use_energy(10, 40);
    sfx_play(x, y, snd::mech_dash, 1, 0.9 + random(0.2), {500, 1500});
    if (objMechHook* rope = get(myHook)) rope->let_go();
}

// The body follows the dash, with a jet behind it.
void objMech::dash() {
    dashCool.count(gs);
    if (!is_dashing()) return;
    constexpr double dashSpd = 12;
    if (player >= 0) {
        ParticleSystems& air = particle_systems();
        const double behind = wrap_angle(chassiDir + 180);
        ParticleType& jet = air.types.ptEngineBurst[static_cast<std::size_t>(player)];
        jet.direction = {behind, behind, 0, 22};
        jet.speed = {0.3 * dashSpd, 0.45 * dashSpd, -1, 5};
        jet.life_min = 0.5916 * dashSpd;
        jet.life_max = 1.0563 * dashSpd;
        const Vec2 back = position() + polar(sprite_get_width(spr::mech_torso) / 2, behind);
        part_particles_create(air.psMid, back.x, back.y, jet, 1);
    }
    const Vec2 burst = polar(dashSpd, dashDir);
    hsadd = burst.x;
    vsadd = burst.y;
    aimDir = dashDir;
    dashTmr.count(gs);
    if (!is_dashing()) dashCool = dash_pause;
}

// ---- Step

// It strides over people, and under its ship.
objAllPar* objMech::obstacle_at(Vec2 at) const {
    for (objAllPar& one : instance_place_list<objAllPar>(at.x, at.y))
        if (stops_machines(one) && one.typeObj != TypeObj::ship && height_check(*this, one)) return &one;
    return nullptr;
}

// It treads down what people leap over, and pushes wrecks.
static bool is_underfoot(const objAllPar& one) {
    return one.typeObj == TypeObj::wreck || (one.typeJumpOver && one.typePar == TypePar::fixed);
}

// Pulls and dashes carry it into things: there it hits them, and is pushed out.
void objMech::move() {
    const auto walk = [this](double& place, double& speed, Vec2 ahead) {
        objAllPar* obstacle = obstacle_at(position() + ahead * moveM);
        if (!obstacle) {
            place += speed * moveM * gs;
            return;
        }
        if (is_dashing())
            ram(*obstacle);
        else if (is_underfoot(*obstacle))
            obstacle->contact(*this);
        speed = 0;
    };
    walk(x, hs, {hs, 0});
    walk(y, vs, {0, vs});
    x += hsadd * gs;
    y += vsadd * gs;
}

void objMech::turn() {
    if (steers()) legDir += angle_difference(way_steered(), legDir) * eased(0.2, gs);
    chassiDir += angle_difference(aimDir, chassiDir) * eased(is_dashing() ? 0.28 : 0.1, gs);
    headDir += angle_difference(aimDir, headDir) * eased(is_dashing() ? 0.36 : 0.2, gs);
    image_angle = chassiDir = wrap_angle(chassiDir);
}

// Feet swing against each other, and each step is felt. On the rope both are stretched towards the hook.
void objMech::stride() {
    const auto swing = [this](double left, double right, double share) {
        legRunXs1 += (left - legRunXs1) * eased(share, gs);
        legRunXs2 += (right - legRunXs2) * eased(share, gs);
    };
    const objMechHook* rope = get(myHook);
    if (rope && rope->pulls()) {
        legDir = point_direction(position(), rope->position());
        runStep = 0;
        swing(-1, -1, 0.2);
    } else if (gt(spd, 0.2)) {
        runStep += spd * 0.05 * gs;
        const double reach = std::sin(runStep * 0.8);
        swing(reach, -reach, 0.3);
    } else {
        runStep = 0;
        swing(0, 0, 0.1);
    }
    torsoAdd = lxy(chassiDir) * legRunXs1 * 2;

    if (is_dashing() || le(spd, 0.5)) return;
    if (!stepTmr.due(gs, 25)) return;
    const Vec2 sole = foot(*this, legRunXs1 > 0 ? 1 : -1, mechSz);
    if (is_on_water(*this)) {
        const Color water = generation().waterCol;
        for (const double size : {0.7, 1.1})
            ef_wsplash<objFadeEfWater>(sole, size, merge_colour(water, c_white, 0.8), water, 0.6);
        sfx_play(x, y, choose(snd::step_ocean_1, snd::step_ocean_2), 0.8, 0.6 + random(0.2), {250, 1000});
        return;
    }
    tread(sole);
    shake_obj(*this, 2.5, 0.2);
    sfx_play(x, y, snd::mech_step, 0.4, 0.8 + random(0.4), {250, 1000});
}

// A print that stays, and dust from under the sole.
void objMech::tread(Vec2 at) {
    ef_fade<objFadeEfDecal>(at, spr::mech_print, c_black,
                            {.alpha = 0.36, .angle = legDir, .size = 1.4, .start = 300, .disSpd = 0.005});
    for (int way = 0; way < 360; way += 60)
        ef_blown_dust(at + polar(18, legDir + way), polar(2.2, legDir + way), 0.4, 0.6);
}

void objMech::aim_guns() {
    energyCol = looks.headCol;
    aim_rep(*this, headDir);
    const Vec2 barrel = polar(32, repDir);
    const Vec2 left = shoulder(*this, 1, mechSz) + barrel, right = shoulder(*this, -1, mechSz) + barrel;
    shoot1 = left;
    shoot1b = right;
}

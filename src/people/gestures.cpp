// What people do with both hands: they dig, or hold the device of an open menu.
#include "economy/dig_spot.h"
#include "effects/fade_effects.h"
#include "people/human.h"
#include "people/items.h"
#include "players/controls.h"
#include "sounds/economy.h"
#include "sprites/economy.h"
#include "sprites/effects.h"
#include "sprites/people.h"
#include "world/game_speed.h"
#include "world/sfx.h"

namespace {

using Dig = objHuman::Dig;

void throw_earth(Vec2 at, FadeLooks looks) {
    looks.frame = irandom(sprite_get_number(spr::fx_rubble) - 1);
    looks.angle = random(360);
    ef_fade<objFadeEfFloor>(at, spr::fx_rubble, earth_colour, looks);
}

void throw_clods(Vec2 at, double dir, double to_either_side, double slowest, double faster) {
    for (int i = 0; i < 5; ++i) {
        const double size = 0.4 + random(0.2);
        const double side = random_range(-to_either_side, to_either_side);
        const Vec2 way = polar(slowest + random(faster), dir + side);
        throw_earth(at, {.size = size,
                         .growth = 0.01,
                         .speed = way,
                         .speedM = 0.9,
                         .spin = random_range(-8, 8),
                         .start = 5});
    }
}

void play(const objHuman& person, SoundId sound, double pitch) {
    sfx_play(person.x, person.y, sound, 1, pitch);
}

Vec2 blade(const objHuman& person) { return person.position() + polar(32, person.aimDir); }

void strike(objHuman& person) {
    const Vec2 at = blade(person);
    play(person, snd::dig, 0.8 + random(0.5));
    throw_earth(at, {.size = 1.3, .start = 100, .disSpd = 0.005});
    throw_clods(at, 0, 180, 0, 5);
    objDigSpot* spot = buried_near(person);
    if (!spot) return;
    play(person, snd::dig, 0.6 + random(0.2));
    spot->io = person;
    spot->dig();
}

void swing(objHuman& person, double body, double body_speed, double hands, double hands_speed) {
    person.chassiDir +=
        angle_difference(person.aimDir + body, person.chassiDir) * eased(body_speed, person.gs);
    person.wepDir += angle_difference(person.aimDir + hands, person.wepDir) * eased(hands_speed, person.gs);
}

bool wants_to_walk(objHuman& person) {
    const bool could = std::exchange(person.canAim, false);
    control_step(person, false);
    person.canAim = could;
    return person.steers();
}

// Lifts the shovel, thrusts it into the earth and throws that aside, until what is buried there comes up. A
// hit ends it, and so does who wants to walk on.
void dig(objHuman& person) {
    Dig& dig = person.dig;
    const bool leaves = wants_to_walk(person);
    person.hs = person.vs = person.hmove = person.vmove = 0;
    person.wepDraSpr = spr::item_shovel;
    person.wepInd = dig.phase == Dig::Phase::strike;
    dig.left.count(person.gs);
    bool over = person.reeling.running();
    switch (dig.phase) {
        case Dig::Phase::lift:
            swing(person, -135, 0.1, -90, 0.2);
            if (!dig.left.running()) dig = {.phase = Dig::Phase::strike, .left = 25};
            break;
        case Dig::Phase::strike:
            swing(person, 11, 0.3, -90, 0.4);
            if (le(dig.left.steps(), 10) && !dig.struck) {
                dig.struck = true;
                strike(person);
            }
            if (dig.left.running()) break;
            play(person, snd::dirt_throw, 0.8 + random(0.5));
            throw_clods(blade(person), person.aimDir - 90, 33, 4, 5);
            dig = {};
            if (leaves || !buried_near(person)) dig = {.phase = Dig::Phase::recover, .left = 20};
            break;
        case Dig::Phase::recover:
            swing(person, -70, 0.2, -220, 0.2);
            over |= !dig.left.running();
            break;
    }
    if (!over) return;
    person.customA = objHuman::Gesture::none;
    person.wepInd = 0;
}

}  // namespace

// Not with the device of an open menu in its hands.
void use_shovel(objHuman& person) {
    if (person.customA != objHuman::Gesture::none) return;
    person.customA = objHuman::Gesture::shovel;
    person.dig = {};
    if (const objDigSpot* spot = buried_near(person))
        person.aimDir = point_direction(person.position(), spot->position());
}

void play_gesture(objHuman& person) {
    if (person.customA == objHuman::Gesture::none) return;
    person.torsoIndAdd = 2;
    if (person.customA == objHuman::Gesture::shovel)
        dig(person);
    else
        person.wepDraSpr = spr::held_device;
}

/*
 * Gives players back the rounds they shot into soft bodies. StuckRounds counts the hits of one
 * weapon at a time and drops them as an objLooseRounds, which fills the pocket of whoever touches
 * it and has that weapon in either hand.
 */
#include "economy/loose_rounds.h"

#include <algorithm>
#include <utility>

#include "combat/bullets.h"
#include "people/human.h"
#include "players/hud.h"
#include "sounds/combat.h"

void objLooseRounds::create() {
    objItemPar::create();
    image_speed = 0;
    image_xscale = image_yscale = 0.7;
    image_blend = make_colour_rgb(255, 214, 110);
}

void objLooseRounds::contact(GameObject& by) {
    io = by;
    objHuman* person = as<objHuman>(&by);
    if (!person || person->by_ai()) return;
    const bool second = person->wep != wep;
    if (second && person->wep2 != wep) return;
    int& pocket = second ? person->backup2 : person->backup;
    const int most = hwep(wep).backup;
    // With a full pocket the rounds stay on the ground; otherwise all are used up, even if only
    // some fit.
    if (pocket >= most) return;
    pocket = std::min(pocket + count, most);
    hud().refresh();
    be_taken({.colour = image_blend, .text = "+" + std::to_string(count), .sound = snd::ammo_refill});
}

void StuckRounds::take(const GameObject& shot, Vec2 falls_to) {
    const objHuman* by = as<objHuman>(get(shot.shooter));
    if (!by || by->by_ai() || shot.object_index() != type_of<objBullet>()) return;
    // The old weapon's rounds must fall out before wep changes, or they would count as the new
    // one's.
    if (by->wep != wep) fall_out(falls_to);
    wep = by->wep;
    if (++count >= hwep(wep).magazine) fall_out(falls_to);
}

void StuckRounds::fall_out(Vec2 at) {
    if (count == 0) return;
    auto& rounds = instance_create<objLooseRounds>(at.x, at.y);
    rounds.wep = wep;
    rounds.count = std::exchange(count, 0);
}

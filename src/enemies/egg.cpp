/*
 * Runs an egg that swells while a timer counts down, hatches creatures of two kinds in turn,
 * stings those who lean on it unless they are visitors, and bursts into runners. step() drives the
 * timer and the looks and calls hatch(), which winds the timer up again. hurt() takes off both
 * health and waiting time, then hands over to death(). There the pearl and the vine are told, if
 * the egg still has them, before it goes.
 */
#include "enemies/egg.h"

#include "combat/strike.h"
#include "effects/decals.h"
#include "effects/look.h"
#include "effects/shake.h"
#include "effects/world_view.h"
#include "enemies/gore.h"
#include "enemies/pearl.h"
#include "enemies/pearl_fort.h"
#include "enemies/runner.h"
#include "enemies/swarm.h"
#include "environment/breaking.h"
#include "players/profiles.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/players.h"
#include "world/sfx.h"

void objEgg::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::egg;
    typePar = TypePar::creature;
    typeCollision = false;
    typeAiTarget = true;
    team = Team::visitors;
    vis = true;
    hp = maxHp = 40;
    dmg = 3;
    image_speed = 0;
    image_blend = visCol;
}

void objEgg::step() {
    gs_step(*this);
    // rest() can set the timer above 200, so the share is held at 1. Right after a hatching the
    // body aims at 0.6 of its size, with 100 steps left at 1 - 0.4 * 0.5 = 0.8, and at full size
    // once the next creature is due.
    const double waits = std::min(1.0, spawnTmr / spawnTmrDef);
    const double body = 1 - 0.4 * waits;
    xsw += (body - xsw) * eased(0.2, gs);
    ysw += (body - ysw) * eased(0.2, gs);
    const auto wave = static_cast<std::size_t>(wobbno);
    xs = xsw + look().sinn[wave] * 0.05;
    ys = ysw - look().sinn[wave + 1] * 0.05;
    spikexs += (1 - 0.3 * waits - spikexs) * eased(0.1, gs);
    cola -= cola * eased(0.2, gs);
    show_wounds(*this, dripTmr);

    if (spawned == maxSpawn) return;
    if (gt(spawnTmr, 0)) {
        spawnTmr -= gs;
        return;
    }
    // What hatches far from the players would be gone at once.
    const bool seen = world_view().rect().grown(256).contains(position());
    // The timer stays run out until this and the other conditions hold, so the creature comes in
    // the first step that allows it. The limit grows with the players: 10 for one would be 20 for
    // two. Eggs are not objVisPar themselves and take up no room.
    const bool room = instance_number<objVisPar>() < swarm().visEggCount * players().count;
    if (game_flow().ready && seen && room) hatch();
}

void objEgg::hatch() {
    const Vec2 at = random_near(position(), 1);
    instance_create(second ? spawnObj2 : spawnObj1, at.x, at.y);
    second = !second;
    spikexs = 0.3;
    spawnTmr = spawnTmrDef;
    ++spawned;
}

void objEgg::contact(GameObject& by) {
    io = by;
    if (!by.typeCollision) return;
    shove(*this, by, 3);
    // Visitors are pushed off but not stung. For others a sting starts a pause of 30, while the
    // shell swells and turns at each contact.
    if (by.vis) return;
    if (!atkTmr.holds(gs)) {
        atkTmr = 30;
        attack(*this, by);
    }
    spikexs = 1.3;
    spikeang += 24 * gs;
    ang -= 12 * gs;
}

void objEgg::hurt(GameObject& by) {
    io = by;
    (choose(false, true) ? xsw : ysw) -= 0.3;
    hp -= by.dmg;
    if (GameObject* attacker = get(shooter)) xp_add(attacker->player, by.dmg, *attacker);
    cola = 3;
    spikeang += choose(11, -11);
    ang += choose(11, -11);
    // Hits hurry the next hatching: 25 damage brings it 25 steps nearer.
    spawnTmr -= by.dmg;
    spikexs = 0.8;
    shake_obj(*this, 4, 0.5);
    throw_gore(by.position(), image_blend,
               {.spread = 4, .speed = 3, .size = 1, .sizeMore = 0.5, .growth = -0.07, .spin = 22});
    cry(*this, 0.4, 0.6);
    // The health is already lowered here: at 30 of 40 the body is a quarter of the way through its
    // frames.
    breakInd = sprite_get_number(sprite_index) * (1 - hp / maxHp);
    by.impact();
    by.death(*this);
    // This comes last because it may destroy the egg.
    death(by);
}

void objEgg::death(GameObject& by) {
    if (!breaks(*this, by)) return;
    // A vine that was cut has cleared owner, so the pearl does not count the same egg twice.
    if (objVisPearl* pearl = get_alive(owner)) pearl->egg_lost();
    if (objVisPearlVine* held = get_alive(vine)) held->dest = true;

    const Color dark = merge_colour(visCol, c_black, 0.5);
    splat_ground(position(), dark, 2 + random(0.5));
    add_decal({spr::egg_shell, 0, x, y, 1, 1, random(360), merge_colour(dark, c_black, 0.5), 0.8});
    sfx_play(x, y, snd::egg_burst, 1, 0.9 + random(0.3));
    let_runners_out();
    throw_gore(position(), dark, gore_shard, 16);
    instance_destroy(*this);
}

void objEgg::let_runners_out() {
    for (int left = 4 + irandom(3); left > 0; --left) {
        const Vec2 at = random_near(position(), 1);
        auto& runner = instance_create<objVisRunner>(at.x, at.y);
        runner.aimDir = random(360);
        if (instance_exists(shooter)) runner.target = shooter;
    }
}

// Hits shake its shell and its body apart.
void objEgg::draw_egg() const {
    draw_sprite_ext(spr::egg_shell, 0, x + xshake, y + yshake, spikexs, spikexs, spikeang, image_blend,
                    image_alpha);
    draw_sprite_ext(spr::egg_body, breakInd, x - xshake, y - yshake, xs, ys, ang, image_blend, image_alpha);
}

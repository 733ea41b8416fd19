/*
 * Swims an egg over the water and, once it has met a cell of block 1, looks ahead in each step for
 * a shore to leap to. From then on step() takes the flying branch instead, which carries the egg
 * to its goal and replaces it with a creature. An egg that finds no shore fades away after the
 * alarm.
 */
#include "enemies/swimming_egg.h"

#include <cmath>

#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "sounds/enemies.h"
#include "sprites/enemies.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

void objEggSwim::create() {
    image_speed = 0;
    image_alpha = 0.6;
    image_blend = visCol;
    image_xscale = image_yscale = 0.6;
    // After 1000 steps on_alarm sets dest; from 0.6 the egg then fades by 0.1 a step, so it is
    // gone about 6 steps later at gs 1.
    set_alarm(0, 1000);
}

void objEggSwim::step() {
    const double gs = game_speed().gs;
    ang += (eject ? 16 : 8) * gs;
    spikeang += (eject ? 32 : 16) * gs;
    if (eject)
        fly(gs);
    else
        swim(gs);
}

void objEggSwim::swim(double gs) {
    if (dest) image_alpha -= 0.1 * gs;
    if (le(image_alpha, 0) || !world_view().rect().grown(256).contains(position()))
        return instance_destroy(*this);
    x += hs * gs;
    y += vs * gs;
    const double sway = look().sinn[15] * 2;
    xadd = sway * vs;
    yadd = sway * hs;

    if (gget_block(x / 256, y / 256) != 1) return;
    // The first step over such a cell only arms the egg; looking for a shore starts with the next
    // one.
    if (!ejectReady) {
        ejectReady = true;
        return;
    }
    constexpr double looks_ahead = 128, near_players = 20;  // pixels, and steps of the path
    const Vec2 ahead = position() + polar(looks_ahead, point_direction(0, 0, hs, vs));
    // Distance along the path of the players, not in pixels: with gridNoOn at 50, cells numbered
    // 31 to 69 will do.
    const double far_off = world_grid().look_at(ahead.x, ahead.y).no - game_flow().gridNoOn;
    if (gget_block(ahead.x / 256, ahead.y / 256) == 0 && std::abs(far_off) < near_players) leap(ahead);
}

// Into the middle of that cell, more or less.
void objEggSwim::leap(Vec2 ashore) {
    sfx_play(x, y, snd::egg_leap, 1, 0.8 + random(0.5));
    eject = true;
    image_alpha = 1;
    xadd = yadd = 0;
    // Must be above 0, because fly() hatches the egg as soon as z is not. With zs at 3 and a pull
    // of 0.1 the leap lasts about 60 steps at gs 1.
    z = 1;
    zs = 3;
    goal = Vec2{cell_pos(pos_cell(ashore.x)), cell_pos(pos_cell(ashore.y))} + random_way(0, 64);
}

void objEggSwim::fly(double gs) {
    if (le(z, 0)) {
        sfx_play(x, y, snd::egg_hatch, 1, 0.8 + random(0.4));
        static_cast<objVisPar&>(instance_create(any_visitor(), x, y)).isSwarm = true;
        return instance_destroy(*this);
    }
    zs -= 0.1 * gs;
    z += zs * gs;
    x += (goal.x - x) * eased(0.05, gs);
    y += (goal.y - y) * eased(0.05, gs);
}

void objEggSwim::draw_egg(Vec2 at) const {
    at = at + Vec2{xadd, yadd};
    const double size = image_xscale + z * 0.01;
    draw_sprite_ext(spr::egg_body, 0, at.x, at.y, size, size, ang, image_blend, image_alpha);
    draw_sprite_ext(spr::egg_shell, 0, at.x, at.y, size, size, spikeang, image_blend, image_alpha);
}

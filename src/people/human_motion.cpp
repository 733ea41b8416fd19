#include "effects/draw_lists.h"
#include "effects/fade_effects.h"
#include "effects/look.h"
#include "environment/wall.h"
#include "people/human.h"
#include "sounds/environment.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/sfx.h"
#include "world/shore.h"
#include "world/weather.h"

// A player's own legs. Accelerates towards where the player steers, up to a cap that also holds diagonally,
// and brakes on an axis that is let go.
void objHuman::player_human_step() {
    double cap = maxSpd;
    if (run) cap = runSpd + (wep == Weapon::none || !wepEquip);
    const double push = (swim ? accSwim : acc) * gs;
    const auto accelerate = [&](double& speed, double steer) {
        if ((steer > 0 && lt(speed, cap)) || (steer < 0 && gt(speed, -cap))) speed += push * steer;
    };
    accelerate(hs, hmove);
    accelerate(vs, vmove);
    const double length = point_distance(0, 0, hs, vs);
    if (gt(length, cap)) hs *= cap / length, vs *= cap / length;

    if (swim) fric = fricSwim;
    if (hmove == 0) hs -= hs * eased(fric, gs);
    if (vmove == 0) vs -= vs * eased(fric, gs);
    x += hs * moveM * gs;
    y += vs * moveM * gs;
    notice_dead_end();
}

// What pushes from outside, by hits, blasts and recoil, wears off.
void objHuman::slide() {
    hsadd -= hsadd * eased(fric, gs);
    vsadd -= vsadd * eased(fric, gs);
    x += hsadd * gs;
    y += vsadd * gs;
    spd = point_distance(0, 0, hs, vs);
}

// Legs and body follow the way that was made.
void objHuman::move_body() {
    headA = torsoA = wepA = 1;
    legA = !outOfWindow;
    if (swim)
        swim_on();
    else
        walk_on();
    meet_water();
    cam.zoom = camZoomDef;
    if (run) {
        cam.zoom += 0.05;
        if (!swim) lean_into_run();
    }
}

// Slow people take short steps, and no foot slides: the shorter the step, the more frames for each pixel. Who
// stops draws the legs in before they stand.
void objHuman::walk_on() {
    const bool walks = gt(spd, 0.5) && canMove;
    const double step_length = walks ? clamp(0.5 + spd / 3, 1, 1.5) : 0.2;
    legXs += (step_length - legXs) * eased(0.35, gs);
    if (!walks) {
        walkWobb.am = 0;
        if (lt(legXs, 0.4)) legInd = 0;
        return;
    }
    legInd += spd * 0.3 / std::max(legXs, 1.0) * gs;
    legDir = point_direction(0, 0, hs, vs);
    if (steps.tmr.due(gs, run ? 15 : 20)) {
        const double wet = player < 0 ? 1 : 1 + weather().rainA;  // players hear their own through rain
        sfx_play(x, y, steps.next(), (run ? 0.45 : 0.35) * wet, 0.8 + random(0.5), {100, 500});
    }
}

// Head and body lean forward, and the body turns as fast as the head.
void objHuman::lean_into_run() {
    const double wave = look().sinn[19] * spd * 0.5;
    headAdd = lxy(cd) * (16 + wave);
    torsoAdd = lxy(cd) * (12 - wave * 0.3);
    walkWobb.spd = 19;
    chassiDir = headDir;
    wepDisM = 1.1;
}

// ---- Swimming

namespace {
constexpr double wake_steps = 8;

void splash(Vec2 at, double range, double size, double white, double alpha) {
    const Color water = generation().waterCol;
    ef_splash(random_near(at, range), size, merge_colour(water, c_white, white),
              merge_colour(water, c_white, 0.4), alpha);
}
}  // namespace

// Head, shoulders and arms show above the water; the sea draws the rest, see draw_sea().
void objHuman::swim_on() {
    const auto& wave = look().sinn;
    allSz = 0.85 + wave[5] * 0.1;
    const double stroke = wave[16] * spd;
    const Vec2 ahead = position() + lxy(cd) * 40;
    const bool at_wall = collision_point<objWall>(ahead.x, ahead.y) != nullptr;
    strokes.lean += (!at_wall - strokes.lean) * eased(0.2, gs);
    torsoAdd = lxy(cd) * (18 - stroke * 0.5) * strokes.lean;
    torsoScale = {0.2, -0.05};
    headAdd = lxy(cd) * (34 + stroke) * strokes.lean;

    if (gt(spd, 0.5)) {
        legInd += (spd * 0.2 + run * 0.05) * gs;
        if (!cover.hides() && wakeTmr.due(gs, wake_steps))
            ef_wake(position(), chassiDir, spd * moveM * wake_steps, 0.3, 0.45, generation().waterCol);
        if (steps.tmr.due(gs, 25 - spd * 2.5)) {
            const bool seen = !cover.hides();
            sfx_play(x, y, steps.next(), 1, seen ? 0.7 + random(0.7) : 0.4 + random(0.2), {100, 1000});
            if (seen) {
                splash(position() + headAdd * 1.2, 4, 1, 0.4, 0.5);
                ef_splash(random_near(position() - lxy(cd) * 12, 4), 0.5, c_white, c_white, 0.3);
            } else {
                ef_wsplash(random_near(position(), 4), 1.2, c_white, generation().waterCol, 0.1);
            }
        }
    } else {
        legInd += 0.2 * gs;
    }
    strokes.reach += (clamp(spd - 0.5, 0, 1) - strokes.reach) * eased(0.1, gs);
    strokes.turn = wrap_angle(strokes.turn + (2.5 + 2 * spd) * gs);
    draw_lists().swimmer.push_back(*this);

    legA = wepA = 0;
    if (cover.hides()) headA = torsoA = aimA = 0;
    const double kick = wave[19] * 11 * spd;
    legDir += angle_difference(chassiDir + 180 + kick, legDir) * eased(0.1, gs);
    headDirAdd = kick * 0.1;
    leg = lying_legs();
    if (!onWater) {
        climb_out();
        splash(position(), 8, 1, 0.8, 0.6);
        splash(position() + headAdd, 8, 1, 0.8, 0.6);
    }
}

void objHuman::climb_out() {
    sfx_play(x, y, snd::water_splash, 1, 0.8 + random(0.5), {250, 1000});
    swim = false;
    leg = looks.legDefSpr;
    allSz = 0.7;
    headDirAdd = 0;
}

// Every way into open water is a leap, followed by a splash.
void objHuman::meet_water() {
    if (!onWater) {
        justLeftShore = 3;
        return;
    }
    const bool on_shore = collision_point<objShorePar>(x, y) != nullptr;
    if (on_shore) {
        if (swim)
            climb_out();
        else
            justLeftShore = 3;
        return;
    }
    if (swim) return;
    if (seated()) {  // the boat has left the bank
        justLeftShore = 0;
        return;
    }
    if (!justLeftShore.running() && !leaps() && canSwim) {
        swim = true;
        sfx_play(x, y, snd::water_splash, 1, 0.8 + random(0.5), {250, 1000});
        splash(position(), 2, 1, 0.8, 0.6);
    }
    justLeftShore.count(gs);
    if (justLeftShore.running()) {
        begin_leap(*this, point_direction(0, 0, hs, vs));
        justLeftShore = 0;
        jump.extra = run ? 20 : 5;
    }
}

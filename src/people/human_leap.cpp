#include <algorithm>
#include <cmath>

#include "effects/text_boxes.h"
#include "environment/fence.h"
#include "people/human.h"
#include "players/controls.h"
#include "sounds/people.h"
#include "vehicles/vehicle.h"
#include "world/grid.h"
#include "world/placement.h"
#include "world/sfx.h"

static constexpr double jumpOverSpd = 5;

// Straight over what is in the way: to one of eight sides.
void objHuman::leap_over(GameObject& obstacle) {
    if (jump.cool.running() || leaps()) return;
    // Players leap where they want to go: who has been running along a fence gets over it all the same.
    const bool steered = !by_ai() && (hmove != 0 || vmove != 0);
    const double way = steered ? point_direction(0, 0, hmove, vmove) : point_direction(0, 0, hs, vs);
    const bool across = !eq(hs, 0) && place_meeting(x + hs, y, obstacle);
    const bool down = !eq(vs, 0) && place_meeting(x, y + vs, obstacle);
    if (!across && !down) return;
    // Nobody leaps over a person who leaps.
    if (const objHuman* person = as<objHuman>(&obstacle); person && person->leaps()) return;
    begin_leap(obstacle, round_even(way / 45) * 45);
}

// The bodies of vehicles reach over who touches them: players leap before they would slide below one.
void objHuman::leap_at_vehicle() {
    constexpr double take_off = 20;
    if (by_ai() || !(run || jumpOverReady) || leaps() || jump.cool.running() || !collide || seated() ||
        onWater || lt(spd, 1))
        return;
    const double way = point_direction(0, 0, hs, vs);
    const Vec2 ahead = position() + polar(take_off, way);
    objVehiclePar* vehicle = instance_place<objVehiclePar>(ahead.x, ahead.y);
    if (!vehicle || !vehicle->typeJumpOver || !height_check(*this, *vehicle) || lies_below(*vehicle)) return;
    begin_leap(*vehicle, round_even(way / 45) * 45);
}

// Whoever wants over a fence ahead gets over it, also from a stand, or reads why not. What he wants to throw
// at somebody whom he aims at flies over it.
void objHuman::vault_fence() {
    constexpr double reach = 72;
    if (seated() || swim || boards() || leaps() || !canMove || !lockOn.empty()) return;
    const bool steers = hmove != 0 || vmove != 0;
    const double way = steers ? point_direction(0, 0, hmove, vmove) : aimDir;
    objAllPar* fence = nullptr;
    // Who goes along a fence means it, too, and who only has to press a key may look anywhere.
    double across = 0, far = 0, off = steers || !has_mouse(player) ? 100 : 181;
    for (objAllPar& one : collision_circle_list<objAllPar>(x, y, reach)) {
        if (!is_fence(one)) continue;
        const Vec2 to = rot_cord(one.x - x, one.y - y, -one.image_angle);  // along it, and across
        const double over = one.image_angle + (to.y < 0 ? 90 : 270),
                     past_end = std::max(0.0, std::abs(to.x) - one.sprite_width() / 2),
                     turn = std::abs(angle_difference(way, over)) + past_end;
        if (turn >= off) continue;
        fence = &one;
        across = over;
        off = turn;
        far = std::abs(to.y);
    }
    if (!fence) return;
    if (!fence->typeJumpOver) {
        say_too_high();
        return keep_from_throwing();
    }
    begin_leap(*fence, across);
    jump.extra = far / jumpOverSpd;  // at least up to it
}

void objHuman::say_too_high() {
    if (is_shown(weaponHint)) return;
    weaponHint = show_text({.text = "Too high to vault", .time = 60, .follow = *this, .yOffset = 64});
}

// On a gamepad the button that leaps is the one that throws.
void objHuman::keep_from_throwing() {
    if (has_mouse(player)) return;
    take_control(player, Control::skill);
    gren.swing = gren.strength = 0;
}

void objHuman::begin_leap(GameObject& over, double dir) {
    sfx_play(x, y, snd::human_jump, 0.7 * leaps_heard.gain(), 0.8 + random(0.5), {200, 700});
    jump = {.over = over, .dir = dir, .from = position(), .cool = jump.cool};
    hs = vs = 0;
    keep_from_throwing();
}

void objHuman::end_leap(double cool, bool heard) {
    if (heard) sfx_play(x, y, steps.next(), 0.6, 0.8 + random(0.5), {250, 800});
    jump.over = nullptr;
    jump.cool = cool;
    leg = looks.legDefSpr;
    image_xscale = image_yscale = looks.scaleDef;
}

// In the air until the obstacle is behind. The body grows as it rises.
void objHuman::leap() {
    jump.cool.count(gs);
    if (!leaps()) return;

    headAdd = lxy(chassiDir) * -12;
    torsoAdd = lxy(chassiDir) * -8;
    wepA = 0;
    torsoIndAdd = 1;
    leg = lying_legs();  // they swing past what is below, and land ahead
    legInd = 0;
    legXs = 1;
    legDir = jump.dir + 180 + std::min(jump.tmr * 5, 120.0);
    hs = vs = 0;
    aimDir = jump.dir;

    const GameObject* obstacle = get(jump.over);
    const bool above = obstacle && obstacle != this && place_meeting(x, y, *obstacle);
    lies = above || !jump.start || jump.extra.running();
    if (!lies) {  // comes down
        image_xscale -= 0.05 * gs;
        if (le(image_xscale, looks.scaleDef)) end_leap(10, true);
        image_yscale = image_xscale;
        return;
    }
    fly_over();
    if (above) jump.start = true;
    jump.tmr += gs;
    if (gt(jump.tmr, 5)) jump.start = true;
    if (gt(jump.tmr, 70) && !jump.extra.running()) end_leap(50, true);  // lost its way
    image_yscale = image_xscale;
}

void objHuman::fly_over() {
    jump.extra.count(gs);
    const double way = jump.dir;
    const auto blocks = [this](const objAllPar& one) {
        return one.typeCollision && jump.over != Ref<GameObject>(&one) && !one.typeJumpOver &&
               one.typeObj != TypeObj::bush && one.typePar != TypePar::creature &&
               one.typePar != TypePar::pickup;
    };
    const Vec2 ahead = position() + polar(jumpOverSpd, way);
    bool blocked = false;
    for (const objAllPar& one : instance_place_list<objAllPar>(ahead.x, ahead.y)) blocked |= blocks(one);
    if (blocked) {
        if (world_grid().look_at(x, y).water) return end_leap(10, false);
        if (jump.tmr > 0) jump.dir = point_direction(jump.from, position());  // away from where it began
    }
    x += lx(way) * jumpOverSpd * gs;
    y += ly(way) * jumpOverSpd * gs;
    if (lt(image_xscale, looks.scaleDef + 0.2)) image_xscale += 0.025 * gs;
}

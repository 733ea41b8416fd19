#include <algorithm>
#include <cmath>

#include "effects/text_boxes.h"
#include "environment/fence.h"
#include "environment/wall.h"
#include "people/human.h"
#include "people/items.h"
#include "players/controls.h"
#include "sounds/people.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/sfx.h"

static constexpr double jumpOverSpd = 5, landing_steps = 4, longest = 70;

// From the land, as swimmers get up there.
static bool leads_to_sea(const GameObject& wall, Vec2 from, double way) {
    constexpr double behind = 96;
    const Vec2 at = from + polar(behind, way);
    return is<objWall>(wall) && world_grid().look_at(at.x, at.y).water;
}

// And not along it.
bool objHuman::pushes_at_fence(const GameObject& one) const {
    return player >= 0 && steers() && is_fence(one) && std::abs(ly(way_steered() - one.image_angle)) > 0.7;
}

// Who walks against a low one stops there.
void objHuman::tell_how_to_leap(const GameObject& obstacle) {
    const bool low = obstacle.typeJumpOver && pushes_at_fence(obstacle);
    const bool quay = player >= 0 && steers() && !swim && leads_to_sea(obstacle, position(), way_steered());
    if ((low || quay) && !leaps() && !is_shown(hint))
        show_hint(control_name(player, Control::boost) + " - Vault", 40);
}

// Straight over what is in the way: to one of eight sides. Players who run against a high fence read why they
// don't.
void objHuman::leap_over(GameObject& obstacle) {
    // Players leap where they want to go: who has been running along a fence gets over it all the same.
    const double way = !by_ai() && steers() ? way_steered() : point_direction(0, 0, hs, vs);
    if (!obstacle.typeJumpOver && (by_ai() || !leads_to_sea(obstacle, position(), way))) {
        if (pushes_at_fence(obstacle)) say_too_high();
        return;
    }
    if (onWater || jump.cool.running() || leaps() || reaches_for(obstacle)) return;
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
    if (!vehicle || !vehicle->typeJumpOver || !height_check(*this, *vehicle) || lies_below(*vehicle) ||
        reaches_for(*vehicle))
        return;
    begin_leap(*vehicle, round_even(way / 45) * 45);
}

// Walls close much of the shore. Who swims straight against one gets up there, wherever he can stand behind
// it. Before a house, players are led along the wall to the end of that.
void objHuman::climb_quay(GameObject& obstacle) {
    constexpr double step = 8, farthest = 160;
    const Vec2 goes = by_ai() ? Vec2{hs, vs} : Vec2{hmove, vmove};
    if (!is<objWall>(obstacle) || leaps() || jump.cool.running() || goes == Vec2{}) return;
    const double way = point_direction({}, goes), ahead = obstacle.image_angle + 90,
                 up = std::abs(angle_difference(way, ahead)) < 90 ? ahead : ahead + 180;
    if (std::abs(angle_difference(way, up)) > 30) return;
    enum Ground { free, quay, taken };
    const auto ground = [this](Vec2 at) {
        Ground found = world_grid().look_at(at.x, at.y).water ? quay : free;
        for (const objAllPar& one : instance_place_list<objAllPar>(at.x, at.y))
            if (one.typeCollision) found = std::max(found, is<objWall>(one) ? quay : taken);
        return found;
    };
    const auto way_to_ground = [&ground](Vec2 from, double dir) {  // 0: there is none
        for (double far = step; far < farthest; far += step)
            if (const Ground found = ground(from + polar(far, dir)); found != quay)
                return found == free ? far : 0;
        return 0.0;
    };
    for (const double turn : {0, 30, -30, 60, -60, 90, -90}) {
        const double far = way_to_ground(position(), up + turn);
        if (far == 0) continue;
        climb_out();
        begin_leap(obstacle, up + turn);
        jump.extra = far / jumpOverSpd;
        return;
    }
    if (by_ai()) return;
    constexpr double body = 24, most = 6 * body, pull = 0.5;
    for (double aside = body; aside <= most; aside += body)
        for (const double side : {up + 90, up - 90}) {
            const Vec2 from = position() + polar(aside, side);
            if (!world_grid().look_at(from.x, from.y).water || way_to_ground(from, up) == 0) continue;
            hsadd += pull * lx(side);
            vsadd += pull * ly(side);
            return;
        }
}

// Whoever wants over a fence ahead gets over it, also from a stand, or reads why not. What he wants to throw
// at somebody whom he aims at flies over it, and on a gamepad the button throws wherever he can't leap.
void objHuman::vault_fence() {
    constexpr double reach = 72, early = 12;  // steps before he touches it
    const double runs_up = run ? early * spd : 0;
    if (seated() || swim || boards() || leaps() || !canMove || !lockOn.empty()) return;
    const double way = steers() ? way_steered() : aimDir;
    objAllPar* fence = nullptr;
    // Who goes along a fence means it, too, and who only has to press a key may look anywhere. But on a
    // gamepad the same button throws: who aims elsewhere wants that.
    double across = 0, far = 0, off = steers() || !has_mouse(player) ? 100 : 181;
    if (aiming_stick(player).speed() > 0.5) off = 45;
    for (objAllPar& one : collision_circle_list<objAllPar>(x, y, reach + runs_up)) {
        if (!is_fence(one) && !is<objWall>(one)) continue;
        const Vec2 to = rot_cord(one.x - x, one.y - y, -one.image_angle);  // along it, and across
        const double over = one.image_angle + (to.y < 0 ? 90 : 270),
                     past_end = std::max(0.0, std::abs(to.x) - one.sprite_width() / 2),
                     turn = std::abs(angle_difference(way, over)) + past_end;
        if (turn >= off || !(is_fence(one) || leads_to_sea(one, position(), over))) continue;
        fence = &one;
        across = over;
        off = turn;
        far = std::abs(to.y);
    }
    if (!fence) return;
    if (!fence->typeJumpOver && is_fence(*fence)) {
        if (has_mouse(player)) say_too_high();
        return;
    }
    if (run && far > reach) return keep_from_throwing();  // his run takes him over
    begin_leap(*fence, across);
    jump.extra = far / jumpOverSpd;  // at least up to it
}

// Who would press the button that vaults low ones learns what it does here.
void objHuman::say_too_high() {
    if (is_shown(hint)) return;
    const ItemId held = item[static_cast<std::size_t>(itemCur)].id;
    const bool throws = !has_mouse(player) && (held == ItemId::grenade || held == ItemId::sonido);
    const std::string over = throws ? ": " + control_name(player, Control::skill) + " throws over it" : "";
    show_hint("This fence is too high" + over, throws ? 100 : 60);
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
    end_text(hint);
    if (&over != this) jump.grip = way_over(over).from + 24;
    keep_from_throwing();
}

void objHuman::end_leap(double cool, bool heard) {
    if (heard) sfx_play(x, y, steps.next(), 0.6, 0.8 + random(0.5), {250, 800});
    jump.over = nullptr;
    jump.high = waist = 0;
    jump.cool = cool;
    leg = looks.legDefSpr;
    legInd = 4;  // one foot ahead
    if (onWater) return;
    hs = lx(jump.dir) * jumpOverSpd;  // runs on
    vs = ly(jump.dir) * jumpOverSpd;
}

// In the air until the obstacle is behind.
void objHuman::leap() {
    if (!leaps()) return lower_arms();

    wepA = 0;
    hs = vs = 0;
    aimDir = jump.dir;
    const GameObject* obstacle = get(jump.over);
    const bool above = obstacle && obstacle != this && place_meeting(x, y, *obstacle);
    if (above || !jump.start || jump.extra.running()) {
        fly_over();
        if (!leaps()) return;
        jump.landing = landing_steps;
        if (above) jump.start = true;
        if (gt(jump.tmr, 5)) jump.start = true;
        if (gt(jump.tmr, longest) && !jump.extra.running()) return end_leap(50, true);  // lost its way
    } else if (jump.landing.ends(gs)) {
        return end_leap(10, true);
    }
    jump.tmr += gs;
    pose_leap();
}

void objHuman::fly_over() {
    jump.extra.count(gs);
    const double way = jump.dir;
    const bool up_quay = as<objWall>(get(jump.over)) != nullptr;
    const auto blocks = [&](const objAllPar& one) {
        return one.typeCollision && jump.over != Ref<GameObject>(&one) && !one.typeJumpOver &&
               !(up_quay && is<objWall>(one)) && one.typeObj != TypeObj::bush &&
               one.typePar != TypePar::creature && one.typePar != TypePar::pickup;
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
}

// ---- How it looks

namespace {
// 0 up to `from`, 1 from `to` on, and soft between them.
double rises(double at, double from, double to) {
    const double share = clamp((at - from) / (to - from), 0, 1);
    return share * share * (3 - 2 * share);
}
}  // namespace

// Pixels ahead to where it first touches what it leaps over, and to where it has just left that behind.
objHuman::Span objHuman::way_over(const GameObject& obstacle) const {
    constexpr double farthest = 300;
    const auto meets = [&](double ahead) {
        const Vec2 there = position() + lxy(jump.dir) * ahead;
        return place_meeting(there.x, there.y, obstacle);
    };
    Span way{0, farthest};
    while (way.to > 0 && !meets(way.to - jumpOverSpd)) way.to -= jumpOverSpd;
    while (way.from < way.to && !meets(way.from)) way.from += jumpOverSpd;
    return way;
}

// Everything follows from how long it has been on the way and how long it still is: so the pose flows, over a
// fence as over a long car. The body turns about its middle over the right hand, which stays on what is
// below: head first, then with the hips on the left, then feet first. These touch down ahead, and it comes
// upright.
void objHuman::pose_leap() {
    const GameObject* obstacle = get(jump.over);
    const bool dives = obstacle == this;
    double flies = jump.extra.steps();
    if (obstacle && !dives) {
        const double along = lx(jump.dir) * obstacle->hs + ly(jump.dir) * obstacle->vs;  // it may drive
        flies = std::max(flies, way_over(*obstacle).to / std::max(jumpOverSpd - along, 1.0));
    }
    constexpr double hurry = 2;  // and turn, or be gone: the pose catches up
    jump.left = std::max(std::min(flies + jump.landing.steps(), longest - jump.tmr), jump.left - hurry * gs);

    const double since = jump.tmr, left = jump.left, share = since / (since + left);
    const double high = jump.high = rises(since, 1, 8) * rises(left, 0, 8),
                 crouch = rises(since, 0, 2) - rises(since, 2, 6),
                 flat = rises(since, 0, 8) * (dives ? 1 : rises(left, -4, 10)),
                 swing = dives ? 0 : rises(share, 0.1, 0.75), aside = dsin(180 * swing);

    sizeG = 1 + 0.1 * high - 0.06 * crouch;
    allSz += (sizeG - allSz) * eased(0.5, gs);
    torsoWobb += (-40 * high * aside - torsoWobb) * eased(0.35, gs);
    torsoWepBend *= 1 - rises(since, 0, 5) * rises(left, 0, 5);
    chassiDir += angle_difference(jump.dir, chassiDir) * eased(0.25, gs);
    const double feet = jump.dir + 180 * (1 - swing);  // where they are, seen from the head
    torsoAdd = polar(-15 * flat, feet);
    headAdd = torsoAdd + polar(-9 * flat, feet) + lxy(jump.dir) * 4;
    torsoAt = torsoAt + (torsoAdd - torsoAt) * eased(0.4, gs);
    headAt = headAt + (headAdd - headAt) * eased(0.4, gs);

    if (gt(since, 2)) {  // until then they are drawn in
        leg = lying_legs();
        legInd = 0;
        legDir = feet;
        legXs = lerp(0.3, 0.85, flat);
        waist = 20 * flat;
        legOut = waist + 16 * legXs;
    }

    // The hand's place, seen from its shoulder.
    const Vec2 shoulder = rot_cord(torsoAt.x, torsoAt.y, -jump.dir) + rot_cord(0, 14.5, torsoWobb),
               hand = Vec2{clamp(jump.grip - jumpOverSpd * since, -18, 34), 34} - shoulder;
    const Arm dive{15, 1},
        holds{torsoWobb - point_direction({}, hand) + 360, clamp(point_distance({}, hand) / 22, 0.4, 1.2)},
        balances{lerp(30, 100, rises(swing, 0.8, 1)), lerp(0.9, 0.3, std::min(1.5 * aside, 1.0))};
    move_arms(dives ? dive : holds, dives ? dive : balances);
}

// From where the torso has them painted on, and back there.
void objHuman::move_arms(const Arm& right, const Arm& left) {
    const auto follow = [this](Arm& arm, const Arm& goal) {
        arm.aside += (goal.aside - arm.aside) * eased(0.35, gs);
        arm.length += (goal.length - arm.length) * eased(0.35, gs);
    };
    if (!arms) arms = {arm_at_rest(), arm_at_rest()};
    follow((*arms)[0], right);
    follow((*arms)[1], left);
}

void objHuman::lower_arms() {
    if (!arms) return;
    const Arm rest = arm_at_rest();
    move_arms(rest, rest);
    const double away =
        std::max(std::abs((*arms)[0].aside - rest.aside), std::abs((*arms)[1].aside - rest.aside));
    wepA *= 1 - clamp(away / 60, 0, 1);  // the hands take it up
    if (swim || away < 5) arms.reset();
}

HumanFigure::Arm objHuman::arm_at_rest() const { return torsoIndAdd == 2 ? Arm{-20, 1.25} : Arm{20, 0.5}; }

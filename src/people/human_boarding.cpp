// Into vehicles and houses, and out of them.
#include <algorithm>

#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "engine/draw.h"
#include "people/human.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/resources.h"
#include "sounds/people.h"
#include "vehicles/crew.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

// Straight there and no further; it moves once the step is over.
void objHuman::stride_to(Vec2 to, double speed) {
    move_towards_point(to.x, to.y, std::min(speed * gs, point_distance(position(), to)));
    spd = speed;
    legXs = 1.5;
    legInd += speed * 0.2 * gs;
    legDir = direction();
    const double reach = sprite_get_width(looks.torso) * 0.35;
    wepD = lxy(aimDir) * reach;
    wepAt = position() + wepD;
}

namespace {
// Nobody tries for ever. Something may hold him back: with several players the edge of the picture.
constexpr double patience = 150;
}  // namespace

void objHuman::walk_out_of_vehicle() {
    const double way = point_distance(position(), boarding_.out);
    boarding_.tmr += gs;
    if (way > 4 && way < 700 && lt(boarding_.tmr, patience)) return stride_to(boarding_.out, maxSpd);
    boarding_.exitVeh = false;
}

void objHuman::board(GameObject& vehicle, Vec2 door) {
    const double near = std::max(vehicle.sprite_width(), vehicle.sprite_height()) * 1.2;
    const double away = by_ai() ? 0 : point_distance(position(), vehicle.position()) + 1;  // behind friends
    boarding_ = {.enterVeh = vehicle, .door = door, .reach = std::max(near, away), .pushes = {hmove, vmove}};
}

// He steers away from it, and not only on as he ran.
bool objHuman::thinks_better_of_it(const GameObject& vehicle) {
    control_step(*this, false);
    if (gt(hmove * boarding_.pushes.x + vmove * boarding_.pushes.y, 0)) return false;
    boarding_.pushes = {};
    const double there = point_direction(position(), vehicle.position());
    return steers() && std::abs(angle_difference(way_steered(), there)) > 110;
}

// To the door, then through it to the middle of the vehicle.
void objHuman::walk_to_vehicle() {
    if (!canMove) return;
    spd = hs = vs = 0;
    chassiDir += angle_difference(aimDir, chassiDir) * eased(0.1, gs);
    headDir += angle_difference(aimDir + headDirAdd, headDir) * eased(0.4, gs);
    GameObject* vehicle = get(boarding_.enterVeh);
    Crew* crew = vehicle ? vehicle->crew() : nullptr;
    boarding_.tmr += gs;
    const bool gives_up = !by_ai() && (ge(boarding_.tmr, patience) ||
                                       (vehicle && !boarding_.enterDone && thinks_better_of_it(*vehicle)));
    if (!crew || gives_up || point_distance(position(), vehicle->position()) > boarding_.reach) {
        boarding_.enterVeh = nullptr;
        return;
    }

    // A friend who drives off takes him along.
    const bool drives_off = !by_ai() && vehicle->player >= 0 && gt(std::abs(vehicle->spd), 1);
    if (drives_off && !is_shut(*vehicle, *this)) return take_seat(*this, *vehicle);

    // Its driver waits for as long as a player needs.
    if (objVehiclePar* car = by_ai() ? nullptr : as<objVehiclePar>(vehicle);
        car && car->aiBlockedAhead.running())
        car->aiBlockedAhead = std::max(car->aiBlockedAhead.steps(), 10.0);
    if (!boarding_.enterDone) {
        if (point_distance(position(), boarding_.door) > 4) {
            aimDir = point_direction(position(), boarding_.door);
            return stride_to(boarding_.door, maxSpd);
        }
        if (is_shut(*vehicle, *this)) {
            if (!by_ai()) show_hint(crew->is_full() ? "No seat left" : "Locked", 60);
            sfx_play(x, y, snd::door_locked, 1, 0.8 + random(0.4));
            shake_obj(*vehicle, 2, 0.2);
            boarding_.enterVeh = nullptr;
            return;
        }
        boarding_.enterDone = true;
        if (swim) climb_out();
        headA = torsoA = legA = 1;
    }
    if (point_distance(position(), vehicle->position()) > 4) {
        aimDir = point_direction(position(), vehicle->position());
        return stride_to(vehicle->position(), maxSpd * 1.5);
    }
    if (!crew->is_full() || crew->ai)
        take_seat(*this, *vehicle);
    else if (!by_ai())
        boarding_.enterVeh = nullptr;  // full
}

void objHuman::sit_down(GameObject& vehicle) {
    inSeat = vehicle;
    boarding_.enterVeh = nullptr;
    canMove = collide = canSwim = false;
    hs = vs = hsadd = vsadd = hmove = vmove = 0;
}

// Who steers needs both hands for it. Who has nothing in them looks ahead, too.
void objHuman::ride(const GameObject& vehicle, const Seat& seat, double turnspd, bool steers) {
    const Vec2 at = vehicle.position() + rot_cord(seat.along, seat.across, vehicle.image_angle);
    x = at.x;
    y = at.y;
    allSz = 0.8;
    canAim = !steers;
    if (steers && wepEquip && wepSwap == Swap::none) put_weapon_away();
    const bool aims = canAim && wepEquip;
    headDirAdd = aims ? 0 : -24 * turnspd;  // into the bend
    if (aims) return;
    aimDir = chassiDir = vehicle.image_angle;
    headDir = aimDir + headDirAdd;
    torsoIndAdd = 1;
}

void objHuman::stand_up() {
    inSeat = boarding_.enterVeh = nullptr;
    canMove = collide = canSwim = canAim = true;
    outOfWindow = false;
    allSz = looks.scaleDef;
    headDirAdd = 0;
}

void objHuman::walk_off(const GameObject& vehicle, Vec2 out) {
    justShged = 40;  // the vehicle does not hurt who steps out of it while it rolls on
    if (player >= 0) justOut = 180;
    chassiDir = aimDir = headDir = point_direction(vehicle.position(), out);
    boarding_ = {.exitVeh = le(vehicle.spd, 5), .out = out};
    if (boarding_.exitVeh) return;
    knock_down(chassiDir, vehicle.spd * 0.5, vehicle.spd);
}

// ---- Houses of the home base

void objHuman::visit_house() {
    if (visit.service == Visit::Service::none) return;
    if (GameObject* spot = get(visit.spot)) spot->contact(*this);  // friends at the door may follow
    const auto is_at = [this](Vec2 place) { return point_distance(position(), place) < 16; };
    if (visit.leaving) {
        ai_human_move_nocol(*this, visit.door.x, visit.door.y, maxSpd, false);
        visit.patience.count(gs);
        if (!is_at(visit.door) && visit.patience.running()) return;
        collidesWithSolids = true;
        visit = {};
        return;
    }
    const bool stands = get(visit.spot);  // nobody is served in ruins
    if (stands && !is_at(visit.inside) && visit.patience.holds(gs)) {
        ai_human_move_nocol(*this, visit.inside.x, visit.inside.y, maxSpd, false);
        collidesWithSolids = false;
        return;
    }
    hs = vs = 0;
    aimDir = chassiDir = headDir = point_direction(position(), visit.door);
    if (!stands)
        set_alarm(close_menu, 1);
    else if (visit.service == Visit::Service::restaurant || visit.service == Visit::Service::hospital)
        get_served();
    else if (!by_ai() && hud()[player].hudMenuG != HudMenu::none)
        return;  // chooses from the menu
    visit.leaving = true;
    visit.patience = Visit{}.patience;
}

// One bite or one bandage heals everything. Who can't pay leaves as he came.
void objHuman::get_served() {
    if (by_ai() || resources()[player][Resource::itmCash] < 1) return;
    hp = maxHp;
    resources()[player][Resource::itmCash] -= 1;
    hud().refresh();
    show_text({.text = "-1",
               .x = x,
               .y = y,
               .top = c_lime,
               .bottom = c_lime,
               .time = 50,
               .driftSpeedY = -0.5,
               .scale = 1.3});
    sfx_play(x, y, visit.service == Visit::Service::restaurant ? snd::serve_restaurant : snd::serve_hospital,
             1, 0.9 + random(0.3));
}

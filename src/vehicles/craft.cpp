#include "vehicles/craft.h"

#include <cmath>

#include "world/game_speed.h"
#include "world/placement.h"
#include "world/weather.h"

void objCraftPar::create() {
    objVehiclePar::create();
    opensMenus = true;
    crashSlows = 0.7;
    rammed.hurts = 0.1;
    rammed.pushes = 1.6;
    rammed.slows = 0.05;
    rammed.dashThrows = canRepair = false;
    lampByDay = 0;
}

// While it overlaps something: it is pushed out of it, and the other hears of it.
void objCraftPar::touch(objAllPar& other) {
    if (!height_check(*this, other) || one_target(*this, other)) return;
    if (other.typeCollision && move_outside_ev(*this, other, 128, 8, 4, {.creatures = true}))
        spd -= spd * eased(0.005, gs);
    other.contact(*this);
    objHuman* swimmer = as<objHuman>(&other);
    if (!swimmer || !swimmer->swim || !instance_alive(other)) return;
    // The bow throws him aside, or it would push him along.
    const double side = rot_cord(other.x - x, other.y - y, -image_angle).y < 0 ? 90 : -90;
    const Vec2 push = polar(std::fabs(spd) * 0.8, image_angle + side) - Vec2{hs, vs} * 0.5;
    swimmer->hsadd += push.x;
    swimmer->vsadd += push.y;
}

// Some see nobody come, some wait, some hurry away.
void objCraftPar::notice_boarding() {
    const int answer = irandom(2);
    if (answer == 1) objVehiclePar::notice_boarding();
    if (answer == 2) aiCrazy = 100;
}

void objCraftPar::steer(double answers, double swing) {
    if (hmove == 0) turnspd -= turnspd * eased(0.03, gs);
    turnspd += hmove * kind->turnAcc * answers * gs;
    turnspd = clamp(turnspd, -kind->maxTurn, kind->maxTurn);
    if (ge(spd, 1)) spd -= std::fabs(turnspd) * 0.04 * gs;  // a bend costs speed
    dir = wrap_angle(dir - turnspd * gs);
    image_angle += angle_difference(dir - turnspd * swing, image_angle) * eased(0.2, gs);
    chassiDir = image_angle;
}

void objCraftPar::coast(double slowsBy, double standstill) {
    if (vmove != 0) return;
    if (lt(std::fabs(spd), standstill)) spd = 0;
    spd -= spd * eased(slowsBy, gs);
}

void objCraftPar::be_blown() {
    const Weather& air = weather();
    const Vec2 push = polar(air.windSpd * air.windA * 0.01 * gs, air.windDir);
    hsadd += push.x;
    vsadd += push.y;
}

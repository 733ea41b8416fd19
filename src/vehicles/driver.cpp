#include "vehicles/driver.h"

#include <cmath>

#include "people/kinds.h"
#include "ui/text_boxes.h"
#include "vehicles/start_car.h"
#include "vehicles/vehicle.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/grid.h"

// In the right-hand lane up to where the world begins. There everybody gets out, and the car goes its way
// with a driver of its own.
static void bring_players(objVehiclePar& car) {
    const CellIndex cell = world_grid().mainPath[0];
    const Vec2 stop{cell_pos(cell.i), cell_pos(cell.j)};
    if (ge(point_distance(car.position(), stop), 300)) return ai_car_drive_to(car, stop + Vec2{32, 0});

    car.car_handbrake();
    car.vmove = 1;
    if (gt(car.spd, 0.1)) return;
    GameFlow& flow = game_flow();
    if (flow.startWait == GameFlow::startWaitDef)
        show_text({.text = "Life be with you",
                   .x = car.x,
                   .y = car.y,
                   .top = c_yellow,
                   .bottom = make_colour_rgb(128, 128, 0),
                   .time = 60,
                   .driftSpeedY = -0.3});
    if (gt(flow.startWait, 0)) {
        flow.startWait -= game_speed().gsDef;
        return;
    }
    while (!car.human.empty()) vehicle_human_exit(car, car.humans() - 1);
    car.human.push_back({.record = new_human(human_enfo)});
    car.active = car.ai = car.borderDest = true;
    car.aiDriveState = Drive::civil;
    players_arrived();
}

void ai_car(objVehiclePar& vehicle) {
    if (vehicle.aiContCrashes > 0) {
        vehicle.aiContCrashesTmr -= vehicle.gs;
        if (le(vehicle.aiContCrashesTmr, 0)) vehicle.aiContCrashes = 0;
    }
    if (vehicle.aiDriveState == Drive::start)
        bring_players(vehicle);
    else
        ai_follow_task(vehicle);
}

void ai_car_drive_to(objVehiclePar& car, Vec2 goal) {
    const double turn = angle_difference(point_direction(car.position(), goal), car.image_angle);
    const double bend = std::fabs(turn);
    const bool crazy = truth(car.aiCrazy), blocked = gt(car.aiBlockedAhead, 0);
    if (blocked && !crazy) {
        car.hmove = 0;
        if (gt(car.spd, 0.5)) car.vmove = 1;
        car.spd -= car.spd * eased(0.1, car.gs);
    } else {
        car.vmove = -1;
        if (crazy) {
            if (gt(bend, 33) && gt(car.spd, car.maxSpdA * 0.2)) {
                car.car_handbrake();
                car.vmove = 1;
            }
        } else if (eq(car.aiCrazy, 0)) {
            const double brakes_above = bend > 100 ? 0.15 : bend >= 60 ? 0.3 : bend > 30 ? 0.4 : 99;
            if (gt(car.spd, car.maxSpdA * brakes_above)) car.vmove = 1;
        }
        if (!blocked) car.aiCrazyTurn = choose(1, -1);
        car.hmove = blocked ? car.aiCrazyTurn : clamp(-turn * 5 / 360, -1, 1);
    }
    if (car.aiContCrashes > 10) {
        car.hmove = 0;
        car.vmove = 1;
    }
}

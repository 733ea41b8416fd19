#include "vehicles/start_car.h"

#include "vehicles/car.h"
#include "world/players.h"

void spawn_start_car(Vec2 at) {
    objVehiclePar& car = put_vehicle(car_vus, at, 90);
    car.image_blend = make_colour_rgb(64, 64, 64);
    car.spd = car.maxSpdA;
    car.ai = car.active = true;
    car.borderDest = false;
    car.aiDriveState = Drive::start;
    for (int slot = 0; slot < players().count; ++slot) car.human.push_back({.record = human_load(slot)});
}

#include "vehicles/spare/car_parked.h"

#include <utility>

#include "players/action_probe.h"

void objCarParked::create() {
    objCarParent::create();
    applyObj = type_of<objCarPlain>();
}

void objCarParked::wake() {
    if (alarm(wake_up) < 0) set_alarm(wake_up, 1);
}

void objCarParked::on_alarm(int number) {
    if (number == wake_up)
        apply_parked_car();
    else
        objCarParent::on_alarm(number);
}

void objCarParked::contact(GameObject& by) {
    objCarParent::contact(by);
    wake();
}

void objCarParked::hurt(GameObject& by) {
    objCarParent::hurt(by);
    wake();
}

// Others near by may still answer to the same key.
void objCarParked::use(GameObject& by, objPlayerAction& probe) {
    objCarParent::use(by, probe);
    if (std::exchange(probe.actionUsed, false)) wake();
}

// Whole again, but of the same kind and colour, and as locked and as fast as it was.
void objCarParked::apply_parked_car() {
    auto& car = static_cast<objVehiclePar&>(instance_create(applyObj, x, y));
    car.dress(*kind);
    car.image_blend = image_blend;
    car.image_angle = image_angle;
    car.chassiDir = chassiDir;
    car.dir = dir;
    car.spd = spd;
    car.turnspd = turnspd;
    car.doorsLocked = doorsLocked;
    instance_destroy(*this);
}

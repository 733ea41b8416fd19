#include "vehicles/parking.h"

#include "people/human.h"
#include "vehicles/car.h"

objVehiclePar& park_car(const VehicleKind& kind, Vec2 at, double angle, bool locked) {
    objVehiclePar& car = put_vehicle(kind, at, angle);
    car.parked = true;
    car.borderDest = false;
    car.doorsLocked = locked;
    return car;
}

Ref<GameObject> claim_parked_car(GameObject& person, double reach) {
    Ref<GameObject> key;
    for (objCarParent& car : instances<objCarParent>()) {
        if (!car.parked || instance_alive(car.carOwner)) continue;
        if (ge(point_distance(car.position(), person.position()), reach)) continue;
        car.carOwner = as<objHuman>(&person);
        key = car;
    }
    return key;
}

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

Ref<GameObject> claim_parked_car(objHuman& person, double reach) {
    objCarParent* own = nullptr;
    for (objCarParent& car : instances<objCarParent>())
        if (car.parked && !instance_alive(car.carOwner) &&
            point_distance(car.position(), person.position()) < reach)
            own = &car;
    if (own) own->carOwner = person;
    return own;
}

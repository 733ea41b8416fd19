#include "vehicles/car.h"
#include "vehicles/car_door.h"
#include "vehicles/motorbike.h"
#include "vehicles/wreck.h"

void register_vehicles_types() {
    add_type<objVehiclePar, objAllPar, objVisPreyPar>("objVehiclePar");
    add_type<objCarParent, objVehiclePar>("objCarParent", {.collide = {on<objAllPar, &objCarParent::touch>}});
    add_type<objCarPlain, objCarParent>("objCarPlain");
    add_type<objMoto, objCarParent>("objMoto");
    add_type<objCarWreck, objAllPar>("objCarWreck", {.collide = {on<objAllPar, &objCarWreck::touch>}});
    add_type<objCarDoor, Instance>("objCarDoor");
}

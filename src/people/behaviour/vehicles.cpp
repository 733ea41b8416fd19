/*
 * Brings a person back to a vehicle: walking until close enough, then standing and, if wanted,
 * boarding, while a vehicle that is lost ends the return.
 */
#include "people/behaviour/behaviour.h"
#include "vehicles/vehicle.h"

const GameObject* car_that_burns_near(Vec2 place) {
    constexpr double safe = 250;
    for (const objVehiclePar& car : instances<objVehiclePar>())
        if (car.on_fire() && point_distance(place, car.position()) < safe) return &car;
    return nullptr;
}

void get_in(objHuman& person, GameObject& vehicle) {
    if (vehicle.crew()) hum_enterveh(person, vehicle, get(person.returnVeh) == &vehicle);
}

bool is_lost(const GameObject& vehicle) {
    const objVehiclePar* car = as<objVehiclePar>(&vehicle);
    return vehicle.player >= 0 || (car && le(car->hp, car->burnHp()));
}

void return_to(objHuman& person, GameObject& vehicle, bool boards) {
    if (is_lost(vehicle)) {
        person.returnVeh = nullptr;
        return stand_still(person);
    }
    // Only the memory of the vehicle goes; this call still walks or boards.
    if (person.detour.hopeless(vehicle.position())) person.returnVeh = nullptr;
    // Both must be near: with the centre 100 away but distance_to_point giving 40, the person
    // walks on.
    if (point_distance(person.position(), vehicle.position()) >= 150 ||
        vehicle.distance_to_point(person.x, person.y) >= 32)
        return ai_human_move(person, vehicle.x, vehicle.y, HumanMind::aiCiviSpd, false);
    stand_still(person);
    if (boards) get_in(person, vehicle);
}

// The hunt. A police vehicle drives to where its target was last seen, along the roads or straight there.
// Close by it stops, and the crew gets out and goes on. It stays at who drives away.

#include <algorithm>
#include <cmath>

#include "people/human.h"
#include "people/wanted.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"

namespace {

// Walls and houses hide, things that break, vehicles and people don't.
bool has_view_to(const objVehiclePar& car, Vec2 place) {
    return !car.collision_line_blocker<objAllPar>(
        car.x, car.y, place.x, place.y, {}, [](const objAllPar& one) {
            return one.typePar == TypePar::fixed && one.typeCollision && one.typeObj != TypeObj::breakable;
        });
}

// One offender in each step. Far away it goes by what the radio tells.
void choose_target(objVehiclePar& car) {
    const std::vector<WantedEntry>& list = wanted().wanted;
    if (list.empty()) return;
    if (car.aiHunt.wantedCheck >= static_cast<int>(list.size())) car.aiHunt.wantedCheck = 0;
    GameObject* offender = get(list[static_cast<std::size_t>(car.aiHunt.wantedCheck++)].offender);
    if (!offender || offender == &car || offender->acting().cover.hides()) return;
    const double way = point_distance(car.position(), offender->position());
    if (way < DriverMind::seeDis && !has_view_to(car, offender->position())) return;
    hunt(car, *offender);
}

// It got away for good, is on our side, or nobody looks for it any more.
bool chase_is_over(const GameObject* prey) {
    return !prey || prey->police ||
           (prey->player >= 0 && wanted().pwanted[static_cast<std::size_t>(prey->player)] < 0);
}

bool rams(const objVehiclePar& car, const GameObject& prey) {
    return car.aiHunt.charges && gt(std::fabs(prey.spd), 5) && wanted_level(prey) > 2;
}

// The fewer stars, the easier who drives flat out leaves them behind.
double chase_speed(const objVehiclePar& car, const GameObject* prey) {
    return car.kind->maxSpd * (drives_off(prey) ? 0.5 + 0.1 * wanted_level(*prey) : 1);
}

// Straight at him. With less than three stars he has the car at his tail, with more it also rams him.
void charge(objVehiclePar& car, const GameObject& prey) {
    constexpr double close = 200, touching = 130;
    car.aiDriveState = Drive::charge;
    if (drives_off(&prey)) car.aiCrazy = 5;  // slides round the corners
    ai_car_drive_to(car, car.aiHunt.last);
    if (gt(car.spd, chase_speed(car, &prey))) car.vmove = std::max(car.vmove, 0.0);
    const double way = point_distance(car.position(), car.aiHunt.last);
    if (way > close || !drives_off(&prey) || rams(car, prey)) return;
    if (way < touching)
        stand(car);
    else if (gt(car.spd, std::fabs(prey.spd)))
        car.vmove = 1;
}

// One after the other, but for those who drive and shoot. They take over where the car was going.
void let_crew_out(objVehiclePar& car) {
    const int place = car.humans() - 1, stay = car.kind->aiEjectStay;
    if (place < stay || car.aiHunt.nextOut.holds(car.gs)) return;
    car.aiHunt.nextOut = 12;
    objHuman& officer = vehicle_human_exit(car, place);
    officer.returnVeh = car;
    if (car.target.empty() && gt(car.aiHunt.search, 0)) search_around(officer, car.aiHunt.searchAt);
    if (place == 0) car.aiHunt.search = 0;  // who stays aboard holds the place
}

}  // namespace

bool drives_off(const GameObject* prey) {
    return prey && is<objVehiclePar>(*prey) && gt(std::fabs(prey->spd), 1);
}

void hunt(objVehiclePar& car, GameObject& prey) {
    car.target = prey;
    car.aiHunt.last = prey.position();
}

void ai_car_popo(objVehiclePar& car) {
    GameObject* prey = get(car.target);
    if (!car.target.empty() && chase_is_over(prey)) {
        car.target = prey = nullptr;
        car.aiHunt.search = 0;
    }
    if (!prey) choose_target(car);
    prey = get(car.target);
    if (wanted().wanted.empty()) car.aiHunt.search = 0;
    if (!prey && le(car.aiHunt.search, 0)) {
        car.sirens = false;
        car.aiDriveState = Drive::civil;
        if (car.waits_for_crew()) car.aiBlockedAhead = std::max(car.aiBlockedAhead.steps(), 10.0);
        return follow_road(car, DriverMind::aiDriveMaxSpd + car.aiDriveMaxAdd);
    }

    bool seen = true;
    if (prey) {
        const objHuman* person = as<objHuman>(prey);
        seen = !(person && person->cover.hides()) && has_view_to(car, car.aiHunt.last);
        if (seen) {
            car.aiHunt.last = prey->position();
            police_sees(car, *prey);
        }
    }
    const Vec2 goal = prey ? car.aiHunt.last : car.aiHunt.searchAt;
    const double way = point_distance(car.position(), goal);
    if (prey) car.aimDir = point_direction(car.position(), goal);

    if (way < car.aiHunt.stopDis && !drives_off(prey)) {
        car.aiDriveState = Drive::none;
        car.aiHunt.charges = false;
        car.aiHunt.tmr = DriverMind::huntTmrDef;
        if (gt(car.spd, 2))  // slides across the street, one to the left, another to the right
            car.vmove = 1, car.hmove = car.aiHunt.stopDis > 400 ? 1 : -1;
        else
            stand(car);
        if (gt(car.spd, 0)) car.car_handbrake();
        if (lt(car.spd, 2)) let_crew_out(car);
        return;
    }
    if (car.aiHunt.tmr.due(car.gs, DriverMind::huntTmrDef)) car.aiHunt.charges = !car.aiHunt.charges;
    if (prey && seen && (car.aiHunt.charges || way < 600)) return charge(car, *prey);
    car.aiDriveState = Drive::civil;
    follow_road(car, chase_speed(car, prey), goal);
}

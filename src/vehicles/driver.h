// Whoever drives a vehicle that no player drives: what such a driver keeps in mind, and one step of driving.
#pragma once

#include "world/entity.h"

class objVehiclePar;

enum class Drive : unsigned char {
    none,   // stands still
    civil,  // along the roads
    start,  // brings the players into the world
    race,
    charge,  // at its target
    ambu     // to somebody who can't walk
};

struct DriverMind {
    Drive aiDriveState = Drive::civil;
    static constexpr double aiDriveMaxSpd = 7;  // in traffic; players who drive gently stay below it
    double aiDriveMaxAdd = random(0.5);         // this driver's own extra
    double aiBlockedAhead = 0;                  // steps for which something is in the way
    double aiCrazy = 0;                         // steps of reckless driving
    double aiCrazyTurn = choose(1, -1);         // the side to which it swerves
    int aiCrashCount = 0;                       // towards the next reckless spell
    int aiContCrashes = 0;                      // crashes in a row
    double aiContCrashesTmr = 0;                // steps in which the next one still counts
    double aiSearch = 0;                        // steps left of the search for a lost target
};

void ai_car(objVehiclePar& vehicle);

// One step of steering towards a place: it brakes for bends and stops for what is in the way.
void ai_car_drive_to(objVehiclePar& vehicle, Vec2 goal);

void ai_follow_task(objVehiclePar& vehicle);  // traffic, races, police, ambulances

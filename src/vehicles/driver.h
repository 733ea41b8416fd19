// Whoever drives a vehicle that no player drives: what such a driver keeps in mind, and one step of driving.
//
//     driver.cpp         what a driver is about: traffic, races, ambulances, bringing the players
//     road_driving.cpp   along the roads: lanes, bends, red lights, who is in the way
//     police_driver.cpp  the hunt
#pragma once

#include <optional>

#include "vehicles/lanes.h"
#include "world/entity.h"

class objHuman;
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
    double aiBlockedAhead = 0;                  // stands for so many steps: something is in the way
    double aiCrazy = 0;                         // steps of reckless driving
    double aiCrazyTurn = choose(1, -1);         // the side to which it swerves
    struct Crashes {
        int count = 0;  // towards the next reckless spell
        int inRow = 0;
        double rowTmr = 0;  // steps in which the next one still counts
    } aiCrashes;

    // ---- On the road
    Lane aiLane, aiNextLane;  // decided one cell ahead, in time to slow down for a bend
    double aiGetNearRoadTmr = 0;
    double aiLaneAside = Lane::right;  // where it drives, from the middle of the road
    double patience = 0;               // waits so much longer behind what does not move
    int aiRedLight = 0;                // its place in the queue at a red light, where nobody loses it

    // ---- Hunting: police
    static constexpr double seeDis = 1000;
    static constexpr double huntTmrDef = 200;
    struct Hunt {
        double search = 0;  // above 0: on the way to where somebody was seen
        Vec2 searchAt;
        Vec2 last;                           // where it saw its target
        double stopDis = 300 + random(200);  // lets the crew out so close to the target
        double tmr = huntTmrDef;
        bool charges = false;  // now straight at the target, now along the roads
        int wantedCheck = 0;   // thinks about one offender in each step
    } aiHunt;

    Ref<objHuman> ambuTarget;  // whom an ambulance fetches
    int raceCurCheck = 0;      // next checkpoint
};

inline constexpr double out_of_patience = 100;  // aiCrazy of who drives round what has held it up

void ai_car(objVehiclePar& vehicle);

// One step of steering towards a place: it brakes for bends and stops for what is in the way. Racers only
// brake by hand.
void ai_car_drive_to(objVehiclePar& car, Vec2 goal);
void ai_car_race_to(objVehiclePar& car, Vec2 goal);

// One step along the roads, to a goal or wherever they lead.
void follow_road(objVehiclePar& car, double speed, std::optional<Vec2> goal = {});
void drive_at_speed(objVehiclePar& car, double speed);  // gas and brake, to have this speed

void ai_car_popo(objVehiclePar& car);
void hunt(objVehiclePar& car, GameObject& prey);  // from where it stands now

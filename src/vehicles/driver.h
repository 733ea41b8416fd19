// Whoever drives a vehicle that no player drives: what such a driver keeps in mind, and one step of driving.
//
//     driver.cpp         what a driver is about: traffic, races, ambulances, bringing the players
//     road_driving.cpp   along the roads: lanes, bends, red lights, who is in the way
//     jam.cpp            the way out for who doesn't get on
//     police_driver.cpp  the hunt
#pragma once

#include <optional>
#include <vector>

#include "vehicles/lanes.h"
#include "world/countdown.h"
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

// Does it get on?
struct Jam {
    Vec2 from;           // it has got no farther than a few steps from here
    Vec2 begin;          // nor than a few lengths from here
    double circles = 0;  // has moved for so many steps, and got no farther than that
    double waits = 0;    // for so many steps
    double driven = 0;   // while its wheels have turned so far
    double patience = 200 + irandom(200);
    int tries = 0;   // to get out of this one
    Countdown left;  // steps of the present try
    double gear = 0, wheel = 0;
    struct Place {
        Vec2 at;
        double gear = 1;  // 1 ahead, -1 back
    };
    std::vector<Place> way;  // round what holds it up, the next place last
};

struct DriverMind {
    Drive aiDriveState = Drive::civil;
    static constexpr double aiDriveMaxSpd = 7;  // in traffic; players who drive gently stay below it
    double aiDriveMaxAdd = random(0.5);         // this driver's own extra
    Countdown aiBlockedAhead;                   // stands for so many steps: something is in the way
    Countdown aiCrazy;                          // steps of reckless driving
    int aiCrashes = 0;                          // towards the next reckless spell
    Countdown aiCrashOver;                      // and until the next touch is a new one
    Jam jam;
    double stands = 0;  // for so many steps, whoever drives

    // ---- On the road
    Lane aiLane, aiNextLane;  // decided one cell ahead, in time to slow down for a bend
    Countdown aiGetNearRoadTmr;
    double aiLaneAside = Lane::right;  // where it drives, from the middle of the road
    int aiRedLight = 0;                // its place in the queue at a red light, where nobody loses it

    // ---- Hunting: police
    static constexpr double seeDis = 1000;
    static constexpr double huntTmrDef = 200;
    struct Hunt {
        double search = 0;  // above 0: on the way to where somebody was seen
        Vec2 searchAt;
        Vec2 last;                           // where it saw its target
        double stopDis = 300 + random(200);  // brakes so close to the target
        Countdown tmr = huntTmrDef;
        bool charges = false;  // now straight at the target, now along the roads
        int wantedCheck = 0;   // thinks about one offender in each step
        Countdown stopped;     // until it believes that a driver has stopped for good
        Countdown nextOut;     // until another one of the crew gets out
    } aiHunt;

    Ref<objHuman> ambuTarget;  // whom an ambulance fetches
    int raceCurCheck = 0;      // next checkpoint
    int swerves = 0;           // a racer: -1 left, 1 right
    struct Gathering {
        Vec2 start;
        double nearest = 0;  // as close as it has come
        double stuck = 0;    // steps since then
    } gathering;
};

// aiCrazy of who drives round what has held it up, and at most of who was rammed again and again. Who has
// more was shot at, and minds nobody.
inline constexpr double out_of_patience = 100, out_of_temper = 300;

void ai_car(objVehiclePar& vehicle);

// One step of steering towards a place: it brakes for bends and stops for what is in the way. Racers only
// brake by hand.
void ai_car_drive_to(objVehiclePar& car, Vec2 goal);
void ai_car_race_to(objVehiclePar& car, Vec2 goal);

// One step along the roads, to a goal or wherever they lead.
void follow_road(objVehiclePar& car, double speed, std::optional<Vec2> goal = {});
void drive_at_speed(objVehiclePar& car, double speed);  // gas and brake, to have this speed; below 0 it backs
double speed_past_people(const objVehiclePar& car);

struct Pose {
    Vec2 at;
    double angle = 0;
};
std::optional<Pose> free_lane_ahead(objVehiclePar& car);  // where it can go on, past what is in its lane

void drive_out_of_jam(objVehiclePar& car);  // after all else has decided where to go
void stand(objVehiclePar& car);             // it has no wish to get on

void ai_car_popo(objVehiclePar& car);
void hunt(objVehiclePar& car, GameObject& prey);  // from where it stands now
bool drives_off(const GameObject* prey);          // nobody gets out for him, nor stays out

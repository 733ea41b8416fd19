// Everything on wheels. A car goes where its wheels point, except in a slide: the handbrake at speed makes it
// turn further than it steers, and its body points into the bend.
//
//     car.cpp         a step, and what the ground under it does
//     car_motion.cpp  speed, steering, slides, tracks; moving, and running into things
#pragma once

#include "vehicles/vehicle.h"

class objCarParent : public objVehiclePar {
public:
    void step() override;
    void touch(objAllPar& other);

    bool onWater = false;
    double tireA = 1;  // how much of the wheels is seen

protected:
    virtual void throw_riders(GameObject& obstacle) { (void)obstacle; }  // it ran hard into something

    SpriteId skidSpr = spr::skid_mark;

private:
    void meet_water();
    bool stays_afloat();
    void go_under();
    void drive();

    void accelerate();
    void steer();
    void leave_tracks();
    void scatter_grass();
    void squeal();
    void move();

    // One axis of a step.
    struct Bump {
        objAllPar* met = nullptr;  // what it touched there, in its way or not
        bool blocked = false;
    };
    objAllPar* obstacle_at(Vec2 at, bool only_solid) const;
    Bump move_along(Vec2 way);
    void crash(const Bump& across, const Bump& down, Vec2 blocked);
    void scrape(Vec2 ahead);

    double skidTmr = 0, floorEfTmr = 0, waterEf = 0;
};

class objCarPlain final : public objCarParent {};

// On duty, counted by their types. What they are follows from their kind.
class objPopoPar : public objCarParent {};
class objCarPopo final : public objPopoPar {};
class objCarEnforcer final : public objPopoPar {};
class objCarMili final : public objPopoPar {};
class objCarPanzer final : public objPopoPar {};
class objCarAmbu final : public objCarParent {};

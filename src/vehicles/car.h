// Everything on wheels. A car goes where its wheels point, except in a slide: the handbrake at speed makes it
// turn further than it steers, and its body points into the bend.
//
//     car.cpp         what water does to it, and whom it touches
//     car_motion.cpp  speed, steering, slides, tracks
#pragma once

#include "sprites/vehicles.h"
#include "vehicles/vehicle.h"

class objCarParent : public objVehiclePar {
public:
    void touch(objAllPar& other);

    bool onWater = false;
    double tireA = 1;  // how much of the wheels is seen

protected:
    void meet_ground() override;
    void obey_controls() override;
    void move() override;

    SpriteId skidSpr = spr::skid_mark;

private:
    bool adrift = false;  // out in the water: it sinks unless a player backs out
    Countdown floats;     // steps until then, once it has no way on it
    int warning = 0;      // the text about it
    bool reaches_ground() const;
    bool stays_afloat();
    void go_under();

    void accelerate();
    void steer();
    void leave_tracks();
    void scatter_grass();
    void squeal();

    double revs(double load) override;
    int gear = 0;
    SoundId squealSnd;
    double squealPitch = 1, squealA = 0;
    Countdown skidTmr, floorEfTmr, waterEf;
};

class objCarPlain final : public objCarParent {};

// On duty, counted by their types. What they are follows from their kind.
class objPopoPar : public objCarParent {};
class objCarPopo final : public objPopoPar {};
class objCarEnforcer final : public objPopoPar {};
class objCarMili final : public objPopoPar {};
class objCarPanzer final : public objPopoPar {};
class objCarAmbu final : public objCarParent {};

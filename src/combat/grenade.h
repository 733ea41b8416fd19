// What is thrown: it flies in an arc, hops over the ground and sinks in water. Its height is its size `sz`,
// as players see it from above; it lies on the ground at `bounceSz`.
#pragma once

#include <algorithm>
#include <functional>

#include "engine/maths.h"
#include "world/countdown.h"
#include "world/entity.h"

class ThrownCharge : public GameObject {
public:
    void create() override;

    // As it is thrown by hand
    static constexpr double lasts = 100, bounce = 0.7, on_ground = 0.3;
    static constexpr double over_low_things = 0.8;  // so high it flies over people, vehicles and fences

    double start = lasts;  // steps until it goes off
    double sz = 1, szspd = 0.1;
    double bounceSz = on_ground;
    double bounceM = bounce, bounceSpdM = bounce;  // what a hop leaves of its speed: upward, along the ground
    double angle = 0;                              // as it is drawn

protected:
    void fly();

private:
    void land();
    double spinD = choose(1, -1);
};

// How a person throws it: along the ground, upward, and what a hop leaves of both.
struct Throw {
    double speed, rise, bounce;
};
// How far it comes, if nothing is in its way. `ends` is asked after each step; on the ground its height is
// `ThrownCharge::on_ground`.
double reach_of_throw(const Throw& thrown, double fuse,
                      const std::function<bool(double way, double height)>& ends = {});
bool is_low_for_throws(const objAllPar& one);   // turns it back only while it is low
bool is_wall_for_throws(const objAllPar& one);  // turns it back at any height

class objGrenade final : public ThrownCharge {
public:
    void create() override;
    void step() override;
    void bounce_off(objAllPar& other);

private:
    void be_seen() const;
    void blow_up();
    Countdown justBounce;  // steps until a wall can turn it again
};

// A loud one: people run from it, visitors come to it, and at last it bursts without much harm.
class objSonicGren final : public ThrownCharge {
public:
    static constexpr double lasts = 300, bounce = 0.6;

    void create() override;
    void step() override;
    void be_heard(objAllPar& other);

private:
    void blow_up();
    double readyTime = 100;  // steps that it lasts after `start`
    Countdown efTmr;         // until the next ring
};

// Spare: the same sound from a fixed place. It never ends.
class objSonicSound final : public GameObject {
public:
    void create() override { image_xscale = image_yscale = 2; }
    void be_heard(objAllPar& other);
};

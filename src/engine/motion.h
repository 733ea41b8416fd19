// Speed and direction, hspeed and vspeed: two views of one vector. Every instance is a Motion and moves by it
// once a step; nearly every mover also uses it as a calculator and sets its speed to 0 before its step ends.
#pragma once
#include "engine/maths.h"

class Motion {
public:
    double speed() const { return length; }
    double direction() const { return angle; }
    double hspeed() const { return across; }
    double vspeed() const { return down; }

    void set_speed(double speed);          // the direction stays, also at 0 and below
    void set_direction(double direction);  // folded to 0 <= d < 360; kept even at speed 0
    void set_hspeed(double hspeed);  // an equal value changes nothing; otherwise speed becomes the length,
    void set_vspeed(double vspeed);  // direction the vector's own, 0 for the zero vector

private:
    void take_vector(double hspeed, double vspeed);

    double across = 0, down = 0, length = 0, angle = 0;
};

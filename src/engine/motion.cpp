/*
 * Keeps length and angle in step with hspeed and vspeed: each setter changes one view and works
 * out the other. With y down, direction 90 gives a negative vspeed.
 */
#include "engine/motion.h"

void Motion::set_speed(double speed) {
    length = speed;
    across = speed * dcos(angle);
    down = -speed * dsin(angle);
}

void Motion::set_direction(double direction) {
    angle = wrap_angle(direction);
    set_speed(length);
}

void Motion::set_hspeed(double hspeed) {
    // Without this test, setting hspeed 0 at speed 0 would lose the kept direction.
    if (hspeed != across) take_vector(hspeed, down);
}

void Motion::set_vspeed(double vspeed) {
    if (vspeed != down) take_vector(across, vspeed);
}

void Motion::take_vector(double hspeed, double vspeed) {
    across = hspeed;
    down = vspeed;
    length = point_distance(0, 0, hspeed, vspeed);
    angle = point_direction(0, 0, hspeed, vspeed);
}

// The time of day, and the light and colours that come with it.
#pragma once

#include "engine/color.h"
#include "engine/maths.h"
#include "world/countdown.h"

struct Tint {
    double r = 0, g = 0, b = 0, a = 1;
    friend constexpr bool operator==(const Tint&, const Tint&) = default;
};

struct DayClock {
    int _hour = 11, _min = 0;
    double _sec = 0;
    double _secspd = 2;  // seconds that pass in a step
    int _hourprev = -1;  // the hour whose light was set last
    bool night = false;
    Countdown awake;  // after a sleep: friends have their day before anybody can sleep again
    double humanSpawnM = 1, carSpawnM = 1;  // how many people and cars are about at night

    // Light eases towards the hour's.
    double colTransSpd = 0.005;
    Tint dayL{0.2, 0.6, 0.5}, dayD{0, 0, 0};           // light and shade at noon; each world has its own
    double darkAm = 0.1, darkAmG = 0.1;                // darkness, and where it is going
    Tint elight{1, 0.5, 0, 0.5}, elightGoal = elight;  // edges that face the sun
    Tint edark{0.2, 0, 0, 0.5}, edarkGoal = edark;     // edges that face away
    double shadowDir = 0;                              // where shadows fall
    double elightX = -9999999, elightY = -9999999;     // the sun, on the other side
    Color ambCol = make_colour_rgb(255, 127, 0);
    Color darkCol = c_black;

    Tint allM{1, 1, 1}, allA{0, 0, 0};  // grading of the whole picture: times allM, plus allA
    double blackwhite = 1;              // 0: the picture is grey

    double lamps_on() const { return clamp((darkAm - 0.1) / 0.15, 0, 1); }  // from dusk to dawn
};

DayClock& day_clock();

void tod_step();         // moves the clock and the light on by a step
void tod_force();        // the light of the hour, at once
void tod_set(int hour);  // the clock, with the light that it has by then

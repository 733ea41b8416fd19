// The time of day, and the light and colours that come with it.
#pragma once

#include "engine/color.h"
#include "engine/maths.h"

struct Tint {
    double r = 0, g = 0, b = 0, a = 1;
};

struct DayClock {
    double _hour = 11, _min = 0, _sec = 0;
    double _secspd = 2;  // seconds that pass in a step
    double _hourr = 0, _minn = 0, _secc = 0, _hourprev = -9999, _timestart = 1;
    bool night = false;
    double humanSpawnM = 1, carSpawnM = 1;  // how many people and cars are about at night

    double colTransSpd = 0.005;
    Tint dayL{0.2, 0.6, 0.5}, dayD{0, 0, 0};
    double darkAm = 0.1, darkAmG = 0.1;                // darkness, and where it is going
    Tint elight{1, 0.5, 0, 0.5}, elightGoal = elight;  // edges that face the sun
    Tint edark{0.2, 0, 0, 0.5}, edarkGoal = edark;     // edges that face away
    double elightX = -9999999, elightY = -9999999;     // the sun
    double shadowDir = 0;
    Color ambCol = make_colour_rgb(255, 127, 0);
    double ambDirX = -5000, ambDirY = -5000;
    Color darkCol = c_black;

    Tint allM{1, 1, 1}, allA{0, 0, 0};  // grading of the whole picture: times allM, plus allA
    double blackwhite = 1;              // 0: the picture is grey
};

DayClock& day_clock();

void tod_step();

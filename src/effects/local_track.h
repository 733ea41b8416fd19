// A loop that is heard around a place: the music of a club, the murmur of an office. It changes to another
// track by fading out first.
#pragma once

#include "engine/maths.h"
#include "world/sfx.h"

struct LocalTrack {
    SoundId current, goal;  // what plays, and what should
    double volume = 1, volumeGoal = 1;
    double pitch = 0.9 + random(0.2);
    Falloff falloff;

    bool play(Vec2 at, double gs);  // in each step; false while the camera is too far away to hear it

    Loop loop;  // its own
};

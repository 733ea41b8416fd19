// The sound of the place that the players see, and the music of what they do.
#pragma once

#include "engine/maths.h"
#include "world/fading_loop.h"

struct Soundtrack {
    FadingLoop ambience;
    SoundId place;      // whose sound is heard
    double newFor = 0;  // steps since the players came to one that sounds otherwise
    Vec2 ear;           // where that was

    Voice musicSnd;
    SoundId musicCur, musicGoal;  // what plays, and what should
    double musicVol = 1, musicPitch = 1;
    bool deathSound = false;  // the sting is over, the quiet loop plays

    void step(double gs);  // once the world is there
    void stop();

private:
    void play_ambience(double gs);
    void play_strays(double gs);
    void play_music(double gs);
};

Soundtrack& soundtrack();

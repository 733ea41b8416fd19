// The sound of the place that the players see, and the music of what they do.
#pragma once

#include "engine/audio.h"
#include "sounds/environment.h"

struct Soundtrack {
    Voice ambSnd;
    SoundId ambCur = snd::amb_default;
    double ambVol = 0;

    Voice musicSnd;
    SoundId musicCur, musicGoal;  // what plays, and what should
    double musicVol = 1, musicPitch = 1;
    bool deathSound = false;  // the sting is over, the quiet loop plays

    void step(double gs);  // once the world is there

private:
    void play_ambience(double gs);
    void play_music(double gs);
};

Soundtrack& soundtrack();

// Sounds without end that come and go softly: rain, wind, the noises of a place. A new one rises while the
// one before fades.
#pragma once

#include "world/sfx.h"

class FadingLoop {
public:
    // In each step. No sound: what is heard fades away. The volume changes by `speed`.
    void play(SoundId wanted, double full, double speed);
    void stop();
    bool silent() const { return now.loop.silent() && before.loop.silent(); }

private:
    struct Part {
        Loop loop;
        SoundId sound;
        double volume = 0;
        void change(double by, double full);
    } now, before;
};

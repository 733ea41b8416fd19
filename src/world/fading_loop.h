// A sound without end that comes and goes softly: rain, wind.
#pragma once

#include "engine/audio.h"

class FadingLoop {
public:
    void rise(SoundId sound, double gs);  // starts it, then lifts it to its full volume
    void fall(double gs);                 // lowers it, then ends it
    void stop() { audio_stop_sound(voice); }

    bool silent() const { return !audio_is_playing(voice); }
    SoundId playing() const { return sound; }

private:
    void take_volume(double change);

    Voice voice;
    SoundId sound;
    double volume = 0;
};

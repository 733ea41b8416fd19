// Starting sounds at the volume that the players have set. With sound effects off nothing starts.
#pragma once

#include <utility>

#include "engine/audio.h"

Voice sfx_play(double x, double y, SoundId sound, double gain = 1, double pitch = 1,
               Falloff falloff = {250, 1500});
Voice sfx_play_general(SoundId sound, double gain = 1, double pitch = 1, bool loop = false);  // everywhere

// Spare: for whoever looks after the voice himself. All others have a Loop.
Voice sfx_play_loop(double x, double y, SoundId sound, double gain = 1, double pitch = 1,
                    Falloff falloff = {250, 1500});
Voice sfx_play_on(const Emitter& emitter, SoundId sound, double gain = 1, double pitch = 1,
                  bool loop = false);
Voice music_play(SoundId track, double gain = 1, double pitch = 1);  // everywhere

// A sound that goes on for as long as its owner says so in each step: an engine, rain, music from a window.
// It starts when it has to, also once the players switch sounds on again, and ends with its owner.
class Loop {
public:
    enum class Volume { effects, music };
    Loop() = default;
    explicit Loop(Volume volume) : volume(volume) {}
    // For what a whole pack does: the nearest two are heard.
    static Loop of_pack() {
        Loop loop;
        loop.most = 2;
        return loop;
    }
    Loop(Loop&& other) noexcept { *this = std::move(other); }
    Loop& operator=(Loop&& other) noexcept;
    ~Loop() { stop(); }

    // Another sound takes the place of the one before.
    void play(SoundId sound, double gain = 1, double pitch = 1);  // everywhere
    void play_on(const Emitter& emitter, SoundId sound, double gain = 1, double pitch = 1);
    void play_at(Vec2 place, Falloff falloff, SoundId sound, double gain = 1, double pitch = 1);
    void stop() { audio_stop_sound(voice); }
    bool silent() const { return !audio_is_playing(voice); }

private:
    template <class Start>
    void go_on(SoundId wanted, double gain, double pitch, Start start);

    Voice voice;
    SoundId sound;
    Volume volume = Volume::effects;
    int most = 0;
};

// The same noise again and again: the first is loud, a row of them grows quiet. A car that is pressed against
// a wall, somebody who climbs to and fro.
class Repeated {
public:
    double gain();  // of the next one

private:
    double row = 0, last = -10000;  // how many there were lately; when, in milliseconds
};

// Sounds, music, and the places they come from.
//
// A started sound is a voice. It lives by the game's own time, step by step, whether a sound card plays it or
// not: so the game runs the same with and without one. Of all voices the 64 loudest are heard; a loop that
// was out of earshot comes back by itself. Loops swell up and fade away within a fifth of a second, and
// follow their volume as softly. A voice that is over stays over for ever: asking for it is harmless.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/ids.h"
#include "engine/maths.h"

struct Voice {
    int slot = -1;
    uint32_t generation = 0;
    friend bool operator==(Voice, Voice) = default;
};

// Full volume up to `full` pixels from the listener, then fading evenly to nothing at `silent`.
struct Falloff {
    double full = 200, silent = 1500;
};

// A place that moves and carries sounds: one for each person and vehicle. Whoever holds it owns it; when it
// is freed or goes away, its sounds stop. An empty one plays nothing.
struct EmitterPlace;
struct EmitterRelease {
    void operator()(EmitterPlace* place) const;
};
using Emitter = std::unique_ptr<EmitterPlace, EmitterRelease>;

Emitter audio_emitter_create(Falloff falloff = {});
void audio_emitter_falloff(const Emitter& emitter, Falloff falloff);  // Spare
void audio_emitter_position(const Emitter& emitter, double x, double y, double z = 0);
inline void audio_emitter_free(Emitter& emitter) { emitter.reset(); }  // Spare

// Everywhere, at a fixed point, or on an emitter. Gain 0 plays on in silence; any pitch is taken.
Voice audio_play_sound(SoundId sound, bool loop = false, double gain = 1, double pitch = 1);
Voice audio_play_sound_at(SoundId sound, double x, double y, double z, Falloff falloff, bool loop = false,
                          double gain = 1, double pitch = 1);
Voice audio_play_sound_on(const Emitter& emitter, SoundId sound, bool loop = false, double gain = 1,
                          double pitch = 1);

bool audio_is_playing(Voice voice);
void audio_stop_sound(Voice voice);
void audio_sound_gain(Voice voice, double gain);
void audio_sound_pitch(Voice voice, double pitch);
void audio_sound_place(Voice voice, double x, double y, Falloff falloff);  // of what is on no emitter
void audio_sound_at_most(Voice voice, int most);  // of equal loops only so many are heard, the loudest
void audio_sound_anywhere(Voice voice);  // a loop begins somewhere in its middle, not as the one beside it
double audio_sound_left(Voice voice);    // seconds until a shot is over, at this pitch
void audio_stop_all();                   // loops fade away

// For all that sounds from a place: how loud it is, and whether it waits, silent, until it is let go. Music
// and other loops without a place play on at half their volume meanwhile.
void audio_places_gain(double gain);
void audio_hold_places(bool on);

// Left and right are told from the middle of the picture. Loud is what is near one of the ears: without any,
// those are there, too.
void audio_listener_position(double x, double y, const std::vector<Vec2>& ears = {});

// ---- For the main loop

enum class Speakers {
    none,    // every sound lives its time unheard
    card,    // what the player hears; none if there is no sound card
    memory,  // mixed only on request, for tests
};
void audio_start(const std::string& sound_file, Speakers speakers);
void audio_stop();
void audio_step(double seconds);  // once a step: time passes, and what is heard follows the game
void audio_load_ahead();          // once a picture, until all short sounds wait in memory

// Gets what is heard in each step, also without a sound card: a recording. Null ends it.
struct HeardSound;
using AudioListener = std::function<void(std::span<const HeardSound> sounds, double seconds)>;
void audio_listen(AudioListener listener);

struct AudioCounters {
    int voices = 0, heard = 0;
};
AudioCounters audio_counters();
// For tests: the next samples of Speakers::memory, left and right in turn.
std::vector<float> audio_mix(int frames);

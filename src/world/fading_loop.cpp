#include "world/fading_loop.h"

#include "engine/maths.h"
#include "world/players.h"
#include "world/sfx.h"

namespace {
constexpr double full_volume = 0.9, speed = 0.005;
}

void FadingLoop::rise(SoundId wanted, double gs) {
    if (silent()) {
        sound = wanted;
        voice = sfx_play_general(sound, volume, 1, true);
    } else {
        take_volume(speed * gs);
    }
}

void FadingLoop::fall(double gs) {
    if (silent()) return;
    take_volume(-speed * gs);
    if (le(volume, 0)) stop();
}

void FadingLoop::take_volume(double change) {
    volume = clamp(volume + change, 0, full_volume);
    audio_sound_gain(voice, volume * settings().sfx);
}

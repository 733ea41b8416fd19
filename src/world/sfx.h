// Starting sounds at the volume that the players have set. With sound effects off nothing starts; an owner
// that starts its loop again whenever it is silent gets it back when they are on.
#pragma once

#include "engine/audio.h"

Voice sfx_play(double x, double y, SoundId sound, double gain = 1, double pitch = 1, Falloff falloff = {});
Voice sfx_play_loop(double x, double y, SoundId sound, double gain = 1, double pitch = 1,
                    Falloff falloff = {});
Voice sfx_play_on(const Emitter& emitter, SoundId sound, double gain = 1, double pitch = 1,
                  bool loop = false);
Voice sfx_play_general(SoundId sound, double gain = 1, double pitch = 1, bool loop = false);  // everywhere
Voice music_play(SoundId track, double gain = 1, double pitch = 1);  // Spare: everywhere, over and over

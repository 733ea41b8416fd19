#include "world/sfx.h"

#include "engine/maths.h"
#include "world/players.h"

namespace {
double volume() { return settings().sfx; }
bool off() { return le(volume(), 0); }
}  // namespace

Voice sfx_play(double x, double y, SoundId sound, double gain, double pitch, Falloff falloff) {
    if (off()) return {};
    return audio_play_sound_at(sound, x, y, 0, falloff, false, gain * volume(), pitch);
}
Voice sfx_play_loop(double x, double y, SoundId sound, double gain, double pitch, Falloff falloff) {
    if (off()) return {};
    return audio_play_sound_at(sound, x, y, 0, falloff, true, gain * volume(), pitch);
}
Voice sfx_play_on(const Emitter& emitter, SoundId sound, double gain, double pitch, bool loop) {
    if (off()) return {};
    return audio_play_sound_on(emitter, sound, loop, gain * volume(), pitch);
}
Voice sfx_play_general(SoundId sound, double gain, double pitch, bool loop) {
    if (off()) return {};
    return audio_play_sound(sound, loop, gain * volume(), pitch);
}
Voice music_play(SoundId track, double gain, double pitch) {
    const double music = settings().music;
    return gt(music, 0) ? audio_play_sound(track, true, gain * music, pitch) : Voice{};
}

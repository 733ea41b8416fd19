#include "world/sfx.h"

#include <algorithm>
#include <cmath>

#include "engine/game_loop.h"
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

Loop& Loop::operator=(Loop&& other) noexcept {
    std::swap(voice, other.voice);
    std::swap(sound, other.sound);
    volume = other.volume;
    most = other.most;
    return *this;
}

template <class Start>
void Loop::go_on(SoundId wanted, double gain, double pitch, Start start) {
    const double all = volume == Volume::music ? settings().music : settings().sfx;
    if (wanted != sound) stop();
    sound = wanted;
    if (silent()) {
        if (le(all, 0)) return;
        voice = start(gain * all);
        if (volume == Volume::effects) audio_sound_anywhere(voice);
        if (most > 0) audio_sound_at_most(voice, most);
    }
    audio_sound_gain(voice, gain * all);
    audio_sound_pitch(voice, pitch);
}

void Loop::play(SoundId wanted, double gain, double pitch) {
    go_on(wanted, gain, pitch, [&](double loud) { return audio_play_sound(wanted, true, loud, pitch); });
}
void Loop::play_on(const Emitter& emitter, SoundId wanted, double gain, double pitch) {
    go_on(wanted, gain, pitch,
          [&](double loud) { return audio_play_sound_on(emitter, wanted, true, loud, pitch); });
}
void Loop::play_at(Vec2 place, Falloff falloff, SoundId wanted, double gain, double pitch) {
    go_on(wanted, gain, pitch, [&](double loud) {
        return audio_play_sound_at(wanted, place.x, place.y, 0, falloff, true, loud, pitch);
    });
    audio_sound_place(voice, place.x, place.y, falloff);
}

double Repeated::gain() {
    const double now = current_time();
    row = std::max(0.0, row - (now - last) / 500);  // two a second are forgotten
    last = now;
    const double loud = std::pow(0.6, row);
    row = std::min(row + 1, 4.0);
    return loud;
}

#include "effects/local_track.h"

#include "effects/camera.h"
#include "world/players.h"
#include "world/sfx.h"

bool LocalTrack::play(Vec2 at, double gs) {
    const objCamera* eye = camera();
    if (!eye || point_distance(at, eye->position()) >= 800) {
        stop();
        return false;
    }
    if (!audio_is_playing(voice)) voice = sfx_play_loop(at.x, at.y, current, volume, pitch, falloff);
    audio_sound_gain(voice, volume * settings().sfx);
    if (goal != current) {
        if (gt(volume, 0)) {
            volume -= 0.02 * gs;
        } else {
            current = goal;
            stop();
        }
    }
    if (goal == current) volume += (volumeGoal - volume) * 0.01 * gs;
    return true;
}

void LocalTrack::stop() {
    if (audio_is_playing(voice)) audio_stop_sound(voice);
}

/*
 * Plays a loop around a place, fades between tracks and stops it from 800 pixels off.
 */
#include "effects/local_track.h"

#include "effects/camera.h"

bool LocalTrack::play(Vec2 at, double gs) {
    const objCamera* eye = camera();
    if (!eye || point_distance(at, eye->position()) >= 800) {
        loop.stop();
        return false;
    }
    // From volume 1 the old track needs 50 steps.
    if (goal == current)
        volume += (volumeGoal - volume) * 0.01 * gs;
    else if (gt(volume, 0))
        volume -= 0.02 * gs;
    else
        current = goal;
    loop.play_at(at, falloff, current, volume, pitch);
    return true;
}

/*
 * Crossfades two loops: `now` rises while `before` fades, and they trade places when another sound
 * is wanted.
 */
#include "world/fading_loop.h"

#include "engine/maths.h"

void FadingLoop::play(SoundId wanted, double full, double speed) {
    // A third sound waits until `before` is silent; one that is still fading returns at the volume
    // it has left.
    if (wanted != now.sound && (wanted == before.sound || le(before.volume, 0))) {
        std::swap(now, before);
        now.sound = wanted;
    }
    now.change(speed, full);
    before.change(-speed, full);
}

void FadingLoop::stop() {
    for (Part* part : {&now, &before}) {
        part->loop.stop();
        part->volume = 0;
    }
}

void FadingLoop::Part::change(double by, double full) {
    volume = sound ? clamp(volume + by, 0, full) : 0;
    if (gt(volume, 0))
        loop.play(sound, volume);
    else
        loop.stop();
}

#include "environment/sound_loop.h"

#include "world/day_clock.h"
#include "world/game_speed.h"

void objSoundLoop::step() {
    track.goal = day_clock().night ? nightTrack : dayTrack;
    if (!track.current) track.current = track.goal;
    track.play(position(), game_speed().gs);
}

// What is heard around a building, by day and at night.
#pragma once

#include "effects/local_track.h"
#include "sounds/environment.h"
#include "world/entity.h"

class objSoundLoop final : public Instance {
public:
    void step() override;

    SoundId dayTrack = snd::amb_office_night, nightTrack = snd::amb_office_night;
    LocalTrack track{.falloff = {50, 500}};
};

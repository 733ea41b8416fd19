// The light above a night club. In the dark it throws coloured flashes about and lets its music out.
#pragma once

#include "effects/lights.h"
#include "effects/local_track.h"
#include "world/countdown.h"

class objLightClub final : public objLightPlx {
public:
    void create() override;
    void step() override;

private:
    void flash(double gs);
    void change_colours(double gs);

    Color colours[3] = {c_red, c_blue, c_white};
    Countdown colTmr;  // until the next flash
    double colTmrDef = fastestFlash;
    Countdown shiftTmr;         // until its colours and its beat change
    Countdown trackTmr = 1000;  // of listeners, until the next piece of music
    LocalTrack music{.volumeGoal = 0.8, .falloff = {100, 900}};
};

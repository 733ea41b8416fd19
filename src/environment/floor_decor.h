// Small things that lie about: pots, benches, bins. Vehicles and shots smash them.
#pragma once

#include "environment/breaking.h"

class objFloorDecor final : public Breakable {
public:
    void create() override;
    void on_alarm(int) override;  // chooses its frame
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    SoundId hitSnd, breakSnd;  // none unless set
    bool rndInd = true;        // any frame of its sprite; else the one that it was given
};

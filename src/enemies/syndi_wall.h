// The gate of a cage: beams that only a key card of the syndicate turns off.
#pragma once

#include "world/countdown.h"
#include "world/layered.h"

class objSyndiWall final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // now it has its looks
    void step() override;
    void use(GameObject& by, objPlayerAction& probe) override;

private:
    void refuse() const;

    bool open = false;
    Countdown blinkTmr;
};

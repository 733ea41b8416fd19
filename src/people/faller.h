// A player in the air: thrown up or dropped from above, and steered until the landing. What it lands as is
// its children's business.
#pragma once

#include "world/entity.h"

class Faller : public objAllPar, public Acting {
public:
    Acting& acting() override { return *this; }
    bool keeps_player_alive() const override { return true; }

    void create() override;
    void on_alarm(int) override;
    void step() override;
    virtual void face(double dir) = 0;

    double zs = 10;     // how fast it rises
    double zscale = 1;  // how large it looks from above: 1 on the ground

protected:
    // Over closed ground the player is lost. It is destroyed after this.
    virtual void land(bool on_closed_ground) = 0;

    double gravity = 0.15, fallsAt = 5;  // what a step takes of zs, and how fast it falls at most
    double reach = 22;                   // its radius on the ground

private:
    bool is_ground(Vec2 at) const;
    void drift();
    void raise_dust();
};

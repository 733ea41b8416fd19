// A player in the air: thrown up or dropped from above, under a canopy, steered until it lands and becomes
// the player's person again.
#pragma once

#include "people/human_figure.h"

class objHumanEject final : public objAllPar, public Acting, public HumanFigure {
public:
    Acting& acting() override { return *this; }
    bool keeps_player_alive() const override { return true; }

    void create() override;
    void on_alarm(int) override;
    void step() override;
    void body_picture() override { draw_human_dra(*this); }
    void draw_canopy() const;
    void feed_hud(PlayerHud& panel) override;

    void carry(const HumanRecord& record);  // who it is: looks like that, and lands as that
    void face(double dir);

    double zs = 10;     // how fast it rises
    double zscale = 1;  // how large it looks from above: 1 on the ground

private:
    void drift();
    void land();
    void touch_down();

    HumanRecord humArray;
    double shootSz = 0;  // of the canopy
};

// A player's person in the air, under a canopy, until it lands and walks on.
#pragma once

#include "people/faller.h"
#include "people/human_figure.h"

class objHumanEject final : public Faller, public HumanFigure {
public:
    void create() override;
    void step() override;
    void body_picture() override { draw_human_dra(*this); }
    void draw_canopy() const;
    void open_canopy() { shootSz = zscale; }
    void feed_hud(PlayerHud& panel) override;
    void face(double dir) override;

    void carry(const HumanRecord& record);  // who it is: looks like that, and lands as that

protected:
    void land(bool on_closed_ground) override;

private:
    void drop_canopy();

    HumanRecord humArray;
    double shootSz = 0;  // of the canopy
};

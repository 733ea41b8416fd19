// A mech that falls from its burst ship, under its player's steering. Where it lands, it walks on.
#pragma once

#include "people/faller.h"
#include "vehicles/mech_figure.h"

class objMechEject final : public Faller, public MechFigure {
public:
    void create() override;
    void feed_hud(PlayerHud& panel) override;
    void face(double dir) override;

    MechRecord mechArray;  // what it lands as

protected:
    void land(bool on_closed_ground) override;
};

// An electric arc that hangs high over the ground: round a pylon, from there to a porter, from a builder to
// what it welds. It harms nobody. Whoever strikes one sets its looks and ends it.
#pragma once

#include "engine/instance.h"

class objElecRail final : public Instance {
public:
    void create() override { image_speed = 0; }
    void on_alarm(int) override { end(disSpdDef); }
    void step() override;

    void end(double fading = 0.01);  // it breaks up and loses so much of its opacity in a step

    static constexpr double segment = 64;  // pixels
    int segs = 5;                          // how many, the first in the direction image_angle
    double segTurn = 0, segScaleAdd = 0;   // from each to the next: degrees, width
    double layerDisM = 0.1;                // height
    double indSpd = 1;                     // frames in a step
    double disSpdDef = 0.01;               // how it fades when its alarm 0 ends it

private:
    double disSpd = 0;  // 0 while it lives
};

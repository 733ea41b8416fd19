// Trees stand as crowns above each other. Who hits one hard enough fells it: it falls away from the blow,
// hurts what its crown lands on, and lies there as a trunk until that breaks into wood.
#pragma once

#include "environment/wobble.h"
#include "world/layered.h"

class objTreeTop final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // builds the crowns: by now it has its looks

    Wobble wobble;
    double trunkThick = 7 + random(3);  // of the trunk that it leaves
    double fallMax = 70;                // how long that trunk is
    Color woodCol = make_colour_rgb(120, 40, 20);

private:
};

class objTreeFloor final : public Layered {
public:
    void create() override;

    SpriteId treeSpr;  // of its crowns, which are its slices
    double fallMax = 70;
    double fall = 0;  // how far it has come down, up to fallMax
    double cola = 0;  // flash after a hit
    Wobble wobble;

private:
    double fallspd = 0, fallSpdA = 0.01 + random(0.02);
    double shkTmr = 0;
};

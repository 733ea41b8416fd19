// Trees stand as crowns above each other. Who hits one hard enough fells it: it falls away from the blow,
// hurts what its crown lands on, and lies there as a trunk until that breaks into wood.
#pragma once

#include "engine/draw.h"
#include "environment/wobble.h"
#include "world/countdown.h"
#include "world/layered.h"

class objTreeTop final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // builds the crowns: by now it has its looks
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    Wobble wobble;
    double trunkThick = 7 + random(3);  // of the trunk that it leaves
    double fallMax = 70;                // how long that trunk is
    Color woodCol = make_colour_rgb(120, 40, 20);

private:
    void snap(GameObject& by);  // under a vehicle
    double fall_direction(const GameObject& by) const;
};

class objTreeFloor final : public Layered {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    SpriteId treeSpr;  // of its crowns, which are its slices
    double fallMax = 70;
    double fall = 0;  // how far it has come down, up to fallMax
    double cola = 0;  // flash after a hit
    Wobble wobble;

    DrawRecord crown(int slice) const;  // as it lies in this frame

private:
    double fallspd = 0, fallSpdA = 0.01 + random(0.02);
    Countdown shkTmr;

    void warn() const;
    void land();
    void puff() const;
};

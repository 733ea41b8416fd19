// What players have ordered, on its way: after a while it comes in from outside the picture, high up, and
// sinks in a straight line to its goal. Nothing stops it.
#pragma once

#include "sprites/economy.h"
#include "world/countdown.h"
#include "world/entity.h"

class FlownIn : public Instance {
public:
    void create() override;
    void step() override;
    bool in_flight() const { return !start.running(); }

    Vec2 goal;               // where it was ordered to
    Vec2 show;               // where it is seen
    double percent = 1;      // share of the way that is left
    double zscale = height;  // its height, and so its size: 1 on the ground
    double balloonAng = 0;

protected:
    explicit FlownIn(double sinking) : sinking(sinking) {}
    virtual void arrive() = 0;

private:
    static constexpr double height = 5;
    void set_off();

    const double sinking;   // how fast
    Countdown start = 100;  // steps until it comes
    Vec2 from;
    double zs = 0;
};

// A package on a balloon. It turns while it sinks.
class objOrderShipment final : public FlownIn {
public:
    objOrderShipment() : FlownIn(0.005) {}
    void step() override;

    TypeId delivery;  // what it becomes
    SpriteId deliverySprite = spr::crate_delivery;
    double spawnAng = 0;          // where a building's front will point
    int player = -1;              // who ordered it
    Ref<GameObject> myFloorMask;  // the site of a building; packages have none

protected:
    void arrive() override;

private:
    void raise_dust() const;
};

// One bomb, a ring of blasts.
class objOrderAirStrike final : public FlownIn {
public:
    objOrderAirStrike() : FlownIn(0.01) {}
    void create() override;

    Ref<GameObject> shooter;

protected:
    void arrive() override;
};

// Keeps a building site free, from the order until the building stands.
class objBuildTempMask final : public objAllPar {
public:
    void create() override;
    void step() override;
};

// The giant worm: it rises where a pearl was, sweeps its blades round itself and spits slime at the players.
// Only while the blades are away from it can it be hurt.
#pragma once

#include <array>

#include "enemies/visitors.h"
#include "engine/draw.h"
#include "world/sfx.h"

class objGigaWormAtk;

inline constexpr Color wormThroat = make_colour_rgb(255, 150, 50);

class objGigaWorm final : public objAllPar {
public:
    void create() override;
    void on_alarm(int) override;  // brings its blades
    void step() override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
    void destroy() override;
    void rest(double steps);  // keeps its blades and its slime to itself

    int clearId = 0;  // of its pearl, in the list of objectives
    double cola = 0;
    double bared = 0;  // 1: its blades are away, and its throat glows: now shots hurt it

    // From the ground up; places are counted from the worm's own.
    static constexpr int partsG = 8;
    double parts = 0;  // how many have risen
    std::array<DrawRecord, partsG> part;
    static constexpr double layerDisM = 0.04;  // how far each leans away from the middle of the picture

private:
    bool can_be_hurt() const;
    void sweep(objGigaWormAtk& blades);
    void rise();
    void gather_spit();
    void spit();
    void sink();
    void lay_out();

    enum class Star { rests, goes_out, comes_back };
    Star starOut = Star::rests;
    static constexpr double starMaxDis = 320, starOutTmrDef = 250, atkSpinSpdMax = 10, spitShootTmrDef = 150;
    double starDis = 0, starDir = 0;
    Countdown starOutTmr = starOutTmrDef;
    double atkSpinSpd = atkSpinSpdMax;
    Ref<objGigaWormAtk> wormAtk;

    bool grown = false;
    bool dying = false;
    int partPrev = 0;  // rings that were heard
    Countdown spitShootTmr = spitShootTmrDef;
    double spitShootReady = 0, spitHoldTmr = 0;
    double mouthSz = 0, mouthGoal = 0;
    double musicV = 1;
    Loop music{Loop::Volume::music};
};

// Its blades. They push and cut, and throw back what is shot at them.
class objGigaWormAtk final : public objAllPar {
public:
    void create() override;
    void step() override;
    void hurt(GameObject& by) override;
    void touch(objAllPar& other);

    Ref<objGigaWorm> owner;

private:
    Countdown hitTmr;
    double thrownBack = 0;  // direction of the last shot
    Loop hum;
};

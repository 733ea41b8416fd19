// Soldiers of the syndicate. They stand at their posts and fight whoever has made the syndicate an enemy.
#pragma once

#include <vector>

#include "people/human.h"

class objSyndi final : public objHuman {
public:
    void create() override;
    void contact(GameObject& by) override;  // nobody comes close with a weapon in the hands
    void hurt(GameObject& by) override;
    void use(GameObject&, objPlayerAction&) override {}  // has nothing to say
    void destroy() override;                             // some leave their key card
};

objSyndi& place_syndi_guard(double x, double y, double dir);  // stays there and faces `dir`

// Spare: a squad that appears when players come near its place. Whoever creates it may change what it
// consists of.
class objSyndiGroup final : public Instance {
public:
    void create() override;
    void step() override;

    struct Units {
        TypeId type;
        int count;
    };
    std::vector<Units> unit;
    enum class Formation : unsigned char { grid, circle } groupFormation = Formation::grid;
    double groupDir = 0;      // where a circle begins
    double areaSpread = 256;  // how wide they stand

private:
    Vec2 place(int number, int of) const;
};

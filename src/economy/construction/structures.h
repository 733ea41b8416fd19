// What players can have built. All of it is flown in and built as any other building, and falls like one.
#pragma once

#include <array>

#include "environment/building.h"
#include "environment/elec_rail.h"

class objOrdered : public objBuild {};

// Its owners sleep in it, and may come back to life there.
class objConHouse final : public objOrdered {
public:
    void create() override;
    void finish_construction() override;
    void destroy() override;

private:
    double loss_by(const GameObject& by) const override;
};

class objConRockWall final : public objOrdered {
public:
    void create() override;
};

class objConGarage final : public objOrdered {
public:
    void create() override;
    void finish_construction() override;
};

class objConPorter;

// Carries a ring of arcs. Porters draw power from the pylons round them.
class objConPylon final : public objOrdered {
public:
    void create() override;
    void finish_construction() override;
    void destroy() override;

    Ref<objConPorter> myPorter;  // the one that draws from it

private:
    Ref<objElecRail> myElec;
};

// Each of its corners takes the nearest free pylon.
class objConPorter final : public objOrdered {
public:
    void create() override;
    void finish_construction() override;
    void destroy() override;

    void link_pylons();  // anew: whenever a pylon came or went

private:
    void end_beams();

    std::array<Ref<objElecRail>, 4> beams;
};

class objPorterFloor final : public objAllPar {
public:
    void create() override;
};

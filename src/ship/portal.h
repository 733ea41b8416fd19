// Pairs of portals, between which players fly their ship. Each floats over a pillar.
#pragma once

#include "world/grid.h"
#include "world/layered.h"

class objPortalTo final : public GameObject {
public:
    void create() override;
    void on_alarm(int) override;
    void use(GameObject& by, objPlayerAction& probe) override;

    Vec2 goal;  // where the other one floats
};

// Shots end at it, nothing breaks it.
class objTransport final : public Layered {
public:
    void create() override;
    void build();  // with the looks that it has by now
};

void gen_transport_cell(CellIndex from, CellIndex to);

// What things cost in cash and materials.
#pragma once

#include <vector>

#include "engine/instance.h"
#include "players/resources.h"

struct Need {
    Resource resource;
    int amount = 0;
};
using Cost = std::vector<Need>;

bool has(int player, const Need& need);
bool can_pay(int player, const Cost& cost);     // for all of it
bool need_check(int player, const Cost& cost);  // takes all of it, or nothing and answers false

// Spare: a price tag that floats over a place.
class objConstructCost final : public Instance {
public:
    void create() override;
    void step() override;

    struct Line {
        SpriteId icon;
        int amount;
    };
    std::vector<Line> need;
    double layerDisM = 0.5;  // height
    bool dest = false;       // it goes
};

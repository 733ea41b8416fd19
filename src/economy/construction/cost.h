// What things cost in cash and materials.
#pragma once

#include <vector>

#include "engine/ids.h"
#include "engine/instance.h"

struct Need {
    SpriteId icon;  // names the material: cash, tools, wood, stone or power cells
    int amount = 0;
};
using Cost = std::vector<Need>;

bool has(int player, const Need& need);         // true also for what is no material
bool can_pay(int player, const Cost& cost);     // for all of it
bool need_check(int player, const Cost& cost);  // takes all of it, or nothing and answers false
double icon_angle(SpriteId icon);               // at which it stands upright

// Spare: a price tag that floats over a place.
class objConstructCost final : public Instance {
public:
    void create() override;
    void step() override;

    Cost need;
    double layerDisM = 0.5;  // height
    bool dest = false;       // it goes
};

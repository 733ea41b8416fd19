// A disc that carries about whatever stands on it, lamps included. Developers put it down with Ctrl and the
// middle button.
#pragma once

#include <vector>

#include "world/entity.h"

class objLightPar;

class objSpinFloor final : public Instance {
public:
    void create() override;
    void step() override;
    void carry_thing(objAllPar& thing);
    void carry_light(objLightPar& light);

private:
    std::vector<Ref<Instance>> carried;  // what touched it in the last frame
    double timer = 177;                  // steps before it fades
};

// A street lamp: a post with a light at its head. Who rams it hard breaks it, and it falls away from them.
#pragma once

#include "engine/color.h"
#include "world/entity.h"

class objStreetLight final : public objAllPar {
public:
    void create() override;

    Color lightCol = c_yellow;
    double lightA = 0.1;                  // how bright
    double lightXs = 1.3, lightYs = 1.3;  // how far it shines
    bool flicker = false;

private:
    Ref<Instance> mylight;
};

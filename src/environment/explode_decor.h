// Barrels, tanks and petrol pumps: what blows up.
#pragma once

#include "sounds.h"
#include "world/entity.h"

class objExplodeDecor final : public objAllPar {
public:
    void create() override {
        objAllPar::create();
        typeObj = TypeObj::breakable;
        image_speed = 0;
        layerDisM = 0.13;
    }

    SoundId exploSound = snd::explosion_fuel;
};

// A flat detail of the floor that lies in the shade of things.
#pragma once

#include "engine/draw.h"
#include "engine/instance.h"
#include "engine/maths.h"

class objFloorDecalShaded final : public Instance {
public:
    void create() override {
        image_speed = 0;
        image_index = random(sprite_get_number(sprite_index));
    }
};

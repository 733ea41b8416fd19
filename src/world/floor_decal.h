// A flat detail of the floor, and one that lies in the shade of things.
#pragma once

#include "engine/draw.h"
#include "engine/instance.h"
#include "engine/maths.h"

class objFlDecal : public Instance {
public:
    void create() override {
        image_speed = 0;
        image_index = random(sprite_get_number(sprite_index));
    }
};
class objFloorDecalShaded final : public objFlDecal {};

// A piece of floor with a relief of its own, in the frame after each of its looks: lamps shine on it as on
// all ground.
class objNormalFloor final : public Instance {
public:
    void create() override { image_speed = 0; }
};

// The lamps that shine in this frame.
#pragma once

#include <vector>

#include "engine/draw.h"
#include "engine/instance.h"

// Every lamp: it shines where it stands, as its sprite, and is drawn through the light list only.
class objLightPar : public Instance {};

// A lamp of a vehicle, which moves it along.
class objLightAA final : public Instance {
public:
    void create() override {
        image_blend = 0x808080;
        depth = -9999;
    }
};

struct Lights {
    std::vector<DrawRecord> light;        // of the lamps that are awake, collected when the frame begins
    std::vector<DrawRecord> staticLight;  // placed with the world

    void collect();
};

Lights& lights();

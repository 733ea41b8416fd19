// Pools of the swamp: a piece of the sea's bed, and what floats on top.
#pragma once

#include "engine/instance.h"

class WaterTile : public Instance {
public:
    void create() override { image_speed = 0; }
};
struct objWaterUnderlay final : WaterTile {};
struct objWaterOverlay final : WaterTile {};

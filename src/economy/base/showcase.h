// A row of all cars, to be looked at. For a room of its own.
#pragma once

#include "engine/instance.h"

class objShowcaseVeh final : public Instance {
public:
    void create() override;
    void draw() override;
};

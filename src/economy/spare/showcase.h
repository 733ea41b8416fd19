// A row of all cars, and one of all weapons, to be looked at. Each for a room of its own.
#pragma once

#include "engine/instance.h"

class objShowcaseVeh final : public Instance {
public:
    void create() override;
    void draw() override;
};

class objShowcaseWep final : public Instance {
public:
    void create() override;
    void draw() override;
};

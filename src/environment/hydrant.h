// A fire hydrant. Shots and light bumps of vehicles open it, and it spouts until it breaks.
#pragma once

#include "world/entity.h"

class objHydrant final : public objAllPar {
public:
    void create() override;

    bool open() const { return image_index == 1; }  // its frame is its state, which saved levels keep

private:
};

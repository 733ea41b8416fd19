// A basketball hoop on its pole. A fast vehicle drives right through it.
#pragma once

#include "world/entity.h"

class objBasketGoal final : public objAllPar {
public:
    void create() override;
};

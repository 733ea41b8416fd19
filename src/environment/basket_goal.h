// A basketball hoop on its pole. A fast vehicle drives right through it.
#pragma once

#include "world/entity.h"

class objBasketGoal final : public objAllPar {
public:
    void create() override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;
};

// A basketball hoop on its pole. A fast vehicle drives right through it.
#pragma once

#include "environment/breaking.h"

class objBasketGoal final : public Breakable {
public:
    void create() override;
    void contact(GameObject& by) override;
    void death(GameObject& by) override;
};

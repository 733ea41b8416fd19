// Giant mushrooms of the swamp. They push people gently aside, and vehicles crush them.
#pragma once

#include "environment/breaking.h"
#include "environment/wobble.h"

class objShroom final : public Breakable {
public:
    void create() override;
    void on_alarm(int) override;  // large ones hold more: by now it has its size
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void death(GameObject& by) override;

    Wobble wobble;
};

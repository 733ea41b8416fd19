// What is left of a ship. Nothing destroys it; whoever brings it to a repair station gets the ship back.
#pragma once

#include "vehicles/wreck.h"

class objShipWreck final : public objWreckPar, public Acting {
public:
    Acting& acting() override { return *this; }

    void create() override;
    void step() override;
    void touch(objAllPar& other);
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;

    Color image_blend2 = c_white;  // toward its nose

private:
    void rebuild();
};

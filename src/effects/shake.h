// Makes a thing tremble where it is drawn: its xshake and yshake jump about, less and less.
#pragma once

#include "world/countdown.h"
#include "world/entity.h"

class objShakeObj final : public Instance {
public:
    void step() override;

    Ref<GameObject> obj;
    double shake = 0, shakeDis = 0.1;  // pixels, and what a step takes of them

private:
    Countdown shakeTmr;
};

void shake_obj(GameObject& target, double shake, double shakeDis);

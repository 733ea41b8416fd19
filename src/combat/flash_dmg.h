// Hurts and pushes whatever lies in the shape of its sprite, once: the landing of a heavy thing.
#pragma once

#include "world/entity.h"

class objFlashDmg final : public GameObject {
public:
    void create() override;
    void on_alarm(int) override { instance_destroy(*this); }
    void strike(objAllPar& other);  // the push goes along image_angle
};

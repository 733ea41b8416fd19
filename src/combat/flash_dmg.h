// Hurts and pushes whatever lies in the shape of its sprite, once: the landing of a heavy thing.
#pragma once

#include "world/entity.h"

class objFlashDmg final : public GameObject {
public:
    void create() override;
    void on_alarm(int) override { instance_destroy(*this); }
    void strike(objAllPar& other);  // the push goes along image_angle
};

// Hurts whatever lies in the shape of its sprite, in each step until it has faded: a blow.
class objDmgPar final : public GameObject {
public:
    void create() override;
    void step() override;
    void hit(objAllPar& other);
    void touch(GameObject& other);
    void impact() override;
    void on_alarm(int) override;  // if its creator sets one, people hear the blow

    double start = -1;  // steps before it fades; -1: on and on
    double disSpd = 0.15;
};

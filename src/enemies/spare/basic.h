// Two simple kinds of visitors.
#pragma once

#include "enemies/visitors.h"

// A blob that stays where it is and bites whoever touches it.
class objVisBasic final : public objVisPar {
public:
    void create() override;
    void step() override;
    void contact(GameObject& by) override;
    void death(GameObject& by) override;
    void draw_body() const override;

private:
    Countdown atkTmr;  // counts only while somebody touches it
};

// Heard when it comes and when it is hit for good, and no more.
class objVisSmall final : public objVisPar {
public:
    void create() override;
    void hurt(GameObject& by) override { objAllPar::hurt(by); }
    void death(GameObject& by) override;
    void draw_body() const override;
};

// A car that nobody minds. When it is touched, hit or used, a real one takes its place in the next step.
#pragma once

#include "vehicles/car.h"

class objCarParked final : public objCarParent {
public:
    void create() override;
    void on_alarm(int number) override;
    void contact(GameObject& by) override;
    void hurt(GameObject& by) override;
    void use(GameObject& by, objPlayerAction& probe) override;

    TypeId applyObj;  // of the real one

private:
    enum : int { wake_up = 11 };
    void wake();
    void apply_parked_car();
};

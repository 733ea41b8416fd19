// The motorbike. Its riders can be seen, and a crash at speed throws players off; then it lies on its side
// until somebody picks it up.
#pragma once

#include "vehicles/car.h"

class objMoto final : public objCarParent {
public:
    void create() override;
    void seat_taken(GameObject& by) override;

    bool onGround = false;

protected:
    void throw_riders(GameObject& obstacle) override;

private:
    void lie(bool down);
};

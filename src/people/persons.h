// The people of the different sides, as object types. What they do follows from their aiState; the kinds of
// people stand in kinds.h.
#pragma once

#include "people/human.h"

class objHumanPlayer final : public objHuman {};
class objGov final : public objHuman {};  // police, soldiers, enforcers

class objCivilian final : public objHuman {
public:
    void on_alarm(int number) override;  // owns a free parked car near by
};

// Spare: a cage and how many it holds.
class objPrisonC final : public Instance {
public:
    Ref<Instance> cage;
    int prisoners = 0;
};

class objCriminal final : public objHuman {
public:
    void create() override;
};

// After somebody whom players bring to a safe place. Nobody minds when they are hurt.
class objEscortHunters final : public objHuman {
public:
    void create() override;
};

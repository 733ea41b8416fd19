// Invisible marks that go with a person.
#pragma once

#include "people/human.h"

// Somebody who can't walk any more: ambulances look for it.
class objCrippled final : public Instance {
public:
    void create() override;
    void step() override;

    Ref<objHuman> target;
};

// A quest that was offered to somebody. While it lasts, speaking to the giver again accepts.
class objHumQuestion final : public Instance {
public:
    void step() override;

    Ref<objHuman> target, giver;
    int words = 0;                        // that he hears
    static constexpr double lasts = 100;  // once nobody who plays is beside who asks
    Countdown timer = lasts;
    Countdown unread = 30;  // by friends: who pressed the key in the same moment has not accepted

private:
    bool is_thought_over() const;
};

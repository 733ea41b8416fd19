// Short-lived pictures and words on the screen, over or under the players' panels.
#pragma once

#include <string>

#include "effects/fade_effects.h"

// Placed at xfix, yfix on the screen: there where it is made. Slow motion leaves it alone.
class objFadeEfHud : public objFadeEf {
public:
    void create() override;
    void step() override;

    double xfix = 0, yfix = 0;

protected:
    void live(double gs);
};
struct objFadeEfHudBar : objFadeEfHud {  // hurt flash, under the panels
    int panel = 0;                       // whose
};
struct objFadeEfHudBarA : objFadeEfHud {};  // low health, over them
struct objFadeEfHudA : objFadeEfHud {};     // Spare: over them, in colours of its own
struct objJobLevelUp : objFadeEfHud {};     // Spare: keeps a time, and shows nothing

// A notice. It lasts as long as the game takes for its time.
class objFadeEfTextHud final : public objFadeEfHud {
public:
    void step() override;
    void draw_gui() override;

    std::string text;
};

// A stroke on a hurt player, towards the attacker.
class objHurtEf final : public objFadeEf {
public:
    void step() override;

    Ref<Instance> follow;
};

// A flare that rides on whatever the player controls.
class objFadeEfPlayer final : public objFadeEf {
public:
    void step() override;

    int player = 0;
    double xadd = 0, yadd = 0;  // from the middle of it
};

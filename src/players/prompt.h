// What a key would do with something near by, written below it for the player to read.
#pragma once

#include <string>

#include "players/controls.h"
#include "world/countdown.h"

class Prompt {
public:
    // In each step. Without `about` or with an empty deed it goes.
    void show(int slot, Control key, GameObject* about, std::string deed, double gs);
    GameObject* shown() const;  // what his words are about; null: he reads none
    const std::string& says() const { return deed; }

private:
    Ref<GameObject> about;
    std::string deed;
    Countdown wait;  // who only passes isn't bothered
    int text = 0;
};

// What a key would do with something near by, written below it for the player to read.
#pragma once

#include <string>

#include "players/controls.h"
#include "world/countdown.h"

class Prompt {
public:
    // In each step. Without `about` or with an empty deed it goes.
    void show(int slot, Control key, GameObject* about, std::string deed, double gs);
    // What his words are about, or were a moment ago: no hand is as quick as a car that drives off.
    GameObject* shown() const;
    const std::string& says() const { return deed; }

private:
    Ref<GameObject> about, before;
    std::string deed;
    Countdown wait;  // who only passes isn't bothered
    Countdown late;  // until `before` is forgotten
    int text = 0;
};

// The keys, buttons and sticks that every menu answers to. Each menu has one of these and reads it in each
// step.
#pragma once

#include "engine/input.h"

class MenuInput {
public:
    // In this step. A stick counts once, until it was let go.
    bool up = false, down = false, confirm = false;
    bool back = false;  // to where the menu was opened, by gamepad

    // The first player's keys, the arrows and Enter, and the gamepad; of several players only the first
    // one's, unless `everybody` may choose or he has touched nothing for 20 seconds. A press that confirms or
    // leads back is taken.
    void read(bool everybody = false);

private:
    void read_pad(int number);
};

// Spare: for entries spread over the upper half of a circle, from the left to the right: the one that a stick
// points at, -1 below them, and the present one while the stick is at rest.
int hud_menu_on(double vx, double vy, int entries, int selected);

// The keys, buttons and sticks that every menu answers to. Each menu has one of these and reads it in each
// step.
#pragma once

#include "engine/input.h"

class MenuInput {
public:
    // In this step. A stick counts once, until it was let go.
    bool up = false, down = false, confirm = false;
    bool back = false;  // to where the menu was opened, by gamepad

    // Of several players only one leads, or the thumbs of a fight would choose for him: the first who touches
    // a menu that nobody leads yet. Once he has touched nothing for 20 seconds, or his gamepad went out, the
    // next one may. -1: nobody.
    int leads = -1;

    // The arrows and Enter, and the keys or the gamepad of who leads; all gamepads if `everybody` may choose.
    // A press that confirms or leads back is taken.
    void read(bool everybody = false);

private:
    bool read_keys();
    bool read_pad(int number);
};

// Spare: for entries spread over the upper half of a circle, from the left to the right: the one that a stick
// points at, -1 below them, and the present one while the stick is at rest.
int hud_menu_on(double vx, double vy, int entries, int selected);

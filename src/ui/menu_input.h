// The keys that every menu answers to.
#pragma once

struct MenuInput {
    bool up = false, down = false, confirm = false;  // pressed in this step
};

// Of a player: the keyboard always, and the player's own gamepad. Enter confirms, too.
MenuInput menu_input(int slot);

// What players do with keyboard, mouse and gamepad, by what it means in the game.
//
// Whatever device a player chose, the keys and the gamepad of the slot both count. Mouse buttons count only
// for who plays with the mouse.
#pragma once

#include "world/entity.h"

enum class Control : unsigned char {
    right,
    left,
    up,
    down,
    run,
    boost,
    unequip,
    action,
    buildMenu,
    skillMenu,
    reload,
    skill,
    swap,
    itemRight,
    itemLeft,
    pause,
    shoot1,
    shoot2
};

bool control_held(int slot, Control control);
bool control_pressed(int slot, Control control);
bool control_released(int slot, Control control);
bool control_key_held(int slot, Control control);  // on the keyboard alone
bool control_key_pressed(int slot, Control control);

// Gives whatever a player controls its steering and aim (hmove, vmove, aimDir), once at the start of its
// Step. With `menus` it may also open the player's menus on the screen and work them; its alarm close_menu
// closes them.
void control_step(GameObject& me, bool menus);

// What players do with keyboard, mouse and gamepad, by what it means in the game.
//
// Whatever device a player chose, the keys and the gamepad of the slot both count. Mouse buttons count only
// for who plays with the mouse.
#pragma once

#include <string>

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
    skill,  // uses the chosen item; sounds the horn
    swap,
    itemRight,
    itemLeft,
    pause,
    shoot1,
    shoot2,
    map,  // shows the world while it is held
    count
};

bool control_held(int slot, Control control);
bool control_pressed(int slot, Control control);
bool control_released(int slot, Control control);

// A press belongs to one taker: whoever opens, closes or chooses something with it, gets in or out, takes it,
// and up to its release nobody else hears of it.
void take_control(int slot, Control control);
bool take_press(int slot, Control control);    // if it is pressed in this step
bool take_release(int slot, Control control);  // if it is released in this step

// The letter, digit or button that a player reads on the own device.
std::string control_name(int slot, Control control);
// For all who play: "E | A".
std::string control_names(Control control);
std::string key_names(const std::string& key, const std::string& button);

bool has_mouse(int slot);       // the pointer shows where this player aims
Motion aiming_stick(int slot);  // how far the other players push it

int who_holds_map();  // -1: nobody

int control_key(int slot, Control control);        // 0: none
bool control_key_held(int slot, Control control);  // on the keyboard alone
bool control_key_pressed(int slot, Control control);

// Gives whatever a player controls its steering and aim (hmove, vmove, aimDir), once at the start of its
// Step. With `menus` it may also open the player's menus on the screen and work them.
void control_step(GameObject& me, bool menus);
void close_menus(GameObject& me);  // its alarm close_menu

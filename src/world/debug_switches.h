// Help and tools on the function keys. Every player has them, at any time.
#pragma once

struct DebugSwitches {
    bool showcontrols = false;
    int controlsOf = 0;  // the player who asked for them last
    bool showdebug = false;
    int showspawn = 0;  // page of the spawn list, 0 for none
    bool debugoverlay = false;
    bool mortal = true;    // players can die
    bool aiHumans = true;  // people act
    bool aiCars = true;
    bool genDebug = false;  // marks the paths of a new world

    bool lists_are_open() const { return showcontrols || showdebug || showspawn; }

    void ask_for_controls(int player) {
        showcontrols = !showcontrols || controlsOf != player;
        controlsOf = player;
    }
};

DebugSwitches& debug_switches();

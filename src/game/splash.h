// What a player sees first.
#pragma once

#include "engine/instance.h"
#include "engine/mesh.h"
#include "ui/menu_input.h"

// The start room has only this: it sets the game up and moves on.
class objInit final : public Instance {
public:
    void create() override;
};

// The credits. Any key skips them, and so do a click and a gamepad.
class objMadeBy final : public Instance {
public:
    void create() override;
    void step() override;
    void draw() override;

private:
    void pave();
    void draw_street() const;
    Mesh meadow, street;
    double alpha = 0;
    int time = 300;  // steps that they stay
    int shown = 0;   // steps since they came
    MenuInput input;
};

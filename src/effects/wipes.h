// Screen wipes: black closes over the picture with a line along its edge, or opens it.
#pragma once

#include "engine/instance.h"

struct WipeStyle {
    Color line = c_white;
    double thickness = 16;  // of the line
    double speed = 0.02;    // share of the picture in a step
    double delay = 0;       // steps before it moves
};

void fade_from(const WipeStyle& style = {});             // opens; nothing while another one opens
void fade_to(RoomId room, const WipeStyle& style = {});  // closes, then goes to the room; likewise

// Closes; then the players fall in again, and the world is back. Only while all of them are dead.
void fade_to_respawn(const WipeStyle& style = {});

bool wiping();  // a closing one runs

// What they have in common. Slow motion leaves them alone.
class Wipe : public Instance {
public:
    void create() override;
    void step() override;
    void draw() override;
    void draw_gui() override;

    WipeStyle style;

protected:
    Wipe(double from, double to) : inset(from), goal(to) {}
    virtual void complete() = 0;  // in each step from the one on after the last that moved it

private:
    Rect opening() const;
    void draw_edge(const Rect& opening) const;

    double inset, goal;  // of the opening from all four edges, as a share of the picture
};

class objFadeTo : public Wipe {
public:
    objFadeTo() : Wipe(-0.05, 0.5) {}
    RoomId roomgo;

protected:
    void complete() override;
};

class objFadeToRespawn final : public objFadeTo {
public:
    void on_alarm(int) override;

protected:
    void complete() override;
};

class objFadeFrom final : public Wipe {
public:
    objFadeFrom() : Wipe(0.5, 0) {}

protected:
    void complete() override;
};

// What the rooms of the home base are made of: walls, doors, rails, the rock around them.
#pragma once

#include "effects/lights.h"
#include "effects/plx_over.h"
#include "world/layered.h"

// How far the tops of its walls lean away from the middle of the picture, as a share of their distance.
inline constexpr double base_wall_height = 0.07;

// The walls of one cell, as its frame shows them; also posts. Nobody can plan a way through a cell that has
// one.
class objBaseWall final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;  // it has its looks
};

// Rock that nobody has dug out yet: nobody gets past it. Its picture is what lies behind all rooms.
class objBaseRock final : public objAllPar {
public:
    void create() override;
};

// One leaf of a sliding door. It draws back while somebody stands near the middle of the doorway, where its
// free end rests.
class objBaseDoor final : public Layered {
public:
    void create() override;
    void on_alarm(int) override;
    void step() override;

private:
    Vec2 free_end;
};

class objBaseDecor final : public objAllPar {};  // lies on the floor, or stands there as far as its mask says

// Goes on when it gets dark.
class objBaseLamp final : public objLightPar {
public:
    void step() override;

    bool bare = false;  // one looks into its bulb
};

// Runs along the ceiling of the hangar.
class objBaseRail final : public objPlxOver {
public:
    void create() override;

    int player = 0;  // whose bay it is in
};

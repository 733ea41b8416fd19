// Visitors that still come from the sea.
#pragma once

#include "world/countdown.h"
#include "world/sfx.h"

struct Swarm {
    int visSwarmLeft = 0;
    bool visSpawns = true;  // the sea may bring them: not in the home base
    static constexpr double visSpawnChillDef = 10, visSpawnChillRnd = 10;
    Countdown visSpawnChill = visSpawnChillDef;  // until the next group
    Repeated cries;                              // of all of them, on seeing players
    int visCount = 10;                           // the most that the sea sends
    int visEggCount = 5;                         // for each player: with more about, eggs wait

    void step(double gs);
    void vis_swarm_add(int more) { visSwarmLeft = (visSwarmLeft > 0 ? visSwarmLeft : 0) + more; }
};

Swarm& swarm();

// Some eggs together, from outside the view towards a shore. They come from one side.
void spawn_water_visitor(int least, int most);

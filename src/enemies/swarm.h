// Visitors that still come from the sea.
#pragma once

struct Swarm {
    double visSwarmLeft = 0;
    bool visSpawns = true;  // the sea may bring them: not in the home base
    static constexpr double visSpawnChillDef = 10, visSpawnChillRnd = 10;
    double visSpawnChill = visSpawnChillDef;  // until the next group
    double visCount = 10, visEggCount = 5;

    void step(double gs);
};

Swarm& swarm();

void spawn_water_visitor(int least, int most);

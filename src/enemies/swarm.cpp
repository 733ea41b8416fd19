#include "enemies/swarm.h"

#include "engine/maths.h"

// Each wave brings one to four groups.
void Swarm::step(double gs) {
    if (le(visSwarmLeft, 0) || !visSpawns) return;
    if (gt(visSpawnChill, 0)) {
        visSpawnChill -= gs;
        return;
    }
    spawn_water_visitor(2, 4);
    if (choose(0, 1, 1)) spawn_water_visitor(3, 4);
    if (choose(0, 1, 1)) spawn_water_visitor(3, 4);
    if (choose(0, 1)) spawn_water_visitor(3, 4);
    visSpawnChill = visSpawnChillDef + random(visSpawnChillRnd);
}

#include "effects/particle_systems.h"

#include "engine/maths.h"

// At most one update a step: when the game runs faster than normal, particles do not.
void ParticleSystems::step(double gs) {
    part_system_update(psMidA);
    moved = psUpdateTmr.due(gs, 1);
    if (!moved) return;
    part_system_update(psBelow);
    part_system_update(psMid);
    part_system_update(psAbove);
}

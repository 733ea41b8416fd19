// Smoke, sparks, fire: four layers of particles, between those of the world.
#pragma once

#include "engine/particles.h"

struct ParticleSystems {
    ParticleSystem psBelow, psMid, psAbove;  // live at game speed
    ParticleSystem psMidA;                   // lives at its own
    double psUpdateTmr = 0;

    void step(double gs);
};

ParticleSystems& particle_systems();

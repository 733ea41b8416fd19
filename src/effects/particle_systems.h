// Smoke, sparks, fire: four layers of particles, between those of the world.
#pragma once

#include "effects/particle_types.h"
#include "engine/particles.h"
#include "world/countdown.h"

struct ParticleSystems {
    ParticleSystem psBelow, psMid, psAbove;  // live at game speed
    ParticleSystem psMidA;                   // lives at its own
    Countdown psUpdateTmr;
    // In this step. Whoever smokes in every step does so only then: no more in slow motion.
    bool moved = true;
    ParticleTypes types;

    void step(double gs);
};

ParticleSystems& particle_systems();

// The kinds of particles that the game throws about. Each game has its own: ships and cars recolour theirs.
#pragma once

#include <array>

#include "engine/particles.h"

struct ParticleTypes {
    ParticleTypes();
    ParticleType ptCrash, ptBreak, ptPoint, ptFire, ptEneBlast, ptBlast, ptExplode, ptSmoke, ptSmokeB,
        ptRepair;
    std::array<ParticleType, 4> ptEngineBurst, ptGrassScatter;  // one for each player
};

ParticleTypes& particle_types();

// Puts particles into the world for a while: the smoke of wrecks, blasts and falling houses.
#pragma once

#include "effects/particle_systems.h"
#include "engine/draw.h"
#include "engine/instance.h"

// All amounts are for one step at normal speed.
struct Emission {
    double x = 0, y = 0;  // the middle of a box in which they appear
    double halfWidth = 0, halfHeight = 0;
    double growth = 0;            // of both
    double amount = 1;            // in a step
    double start = 0, timer = 0;  // steps that it lasts
    int count = 0;                // or until so many are out; 0: only the time counts
    Ref<Instance> owner;          // moves the box along, if somebody is named
    double glow = 0;              // size of the light that it gives, as of a fire
    double owed = 0;              // parts of a particle that are still to come
};

class objPartEmit final : public Instance {
public:
    void step() override;
    DrawRecord light() const;  // flickers, and goes out with the fire

    ParticleSystem* psys = nullptr;  // of the running game
    const ParticleType* ptype = nullptr;
    Emission out;
};

void part_emit(ParticleSystem& system, const ParticleType& type, const Emission& emission);

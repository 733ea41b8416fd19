// Many small pictures that fly, turn and fade by themselves. A system draws all of them in one or two calls.
#pragma once
#include <cstddef>
#include <vector>

#include "engine/color.h"
#include "engine/ids.h"

// Each particle draws its own value between min and max at birth (min may be the larger one). `increment` is
// added in each update; `wiggle` shifts the value of that one update at random, up to so much either way.
struct ParticleRange {
    double min = 0, max = 0, increment = 0, wiggle = 0;
};

struct ParticleType {
    SpriteId shape;
    ParticleRange size{1, 1};  // 1 = 64 pixels; below 0 mirrors
    double xscale = 1, yscale = 1;
    bool add = false;                             // glows
    bool mix = false;                             // one colour for life, anywhere between the first two
    Color colours[3];                             // at birth, half way, at the end
    double alphas[3] = {1, 1, 1};                 // likewise
    double life_min = 60, life_max = 60;          // in updates
    ParticleRange orientation, speed, direction;  // degrees and pixels an update
};

class ParticleSystem {
public:
    static constexpr int capacity = 4096;  // when full, the oldest make room

private:
    friend void part_particles_create(ParticleSystem&, double, double, const ParticleType&, double);
    friend void part_system_update(ParticleSystem&);
    friend void part_system_drawit(const ParticleSystem&);
    friend int part_system_count(const ParticleSystem&);

    struct Particle {
        float x, y;
        float size, size_increment, size_wiggle, xscale, yscale;
        float angle, angle_increment, angle_wiggle;
        float speed, speed_increment, speed_wiggle;
        float direction, direction_increment, direction_wiggle;
        float shown_size, shown_angle;
        float age, life;
        Color colours[3];
        float alphas[3];
        SpriteId shape;
        bool add;
    };
    std::vector<Particle> particles_;  // a ring once it is full
    std::size_t oldest_ = 0;
};

// They take every value from the type now; changing it later touches none that live. A count of 0 or less
// makes none.
void part_particles_create(ParticleSystem& system, double x, double y, const ParticleType& type,
                           double count);
void part_system_update(ParticleSystem& system);
void part_system_drawit(const ParticleSystem& system);
int part_system_count(const ParticleSystem& system);

// Many small pictures that fly, turn and fade by themselves. A system draws all of them in one or two calls.
#pragma once
#include <vector>

#include "engine/color.h"
#include "engine/ids.h"
#include "engine/maths.h"

// Each particle draws its own value between min and max at birth (min may be the larger one). In each update
// it grows by `increment`, and for that update alone it is off by up to `wiggle` either way.
struct ParticleRange {
    double min = 0, max = 0, increment = 0, wiggle = 0;
};

struct ParticleType {
    SpriteId shape;            // 64 pixels wide
    ParticleRange size{1, 1};  // below 0 mirrors
    double xscale = 1, yscale = 1;
    bool add = false;                             // glows
    bool mix = false;                             // one colour for life, anywhere between the first two
    bool soft = false;                            // smoke, fire: no worse from a layer of half the size
    Color colours[3];                             // at birth, half way, at the end
    double alphas[3] = {1, 1, 1};                 // likewise
    double life_min = 60, life_max = 60;          // in updates
    ParticleRange orientation, speed, direction;  // degrees and pixels, for each update
};

enum class ParticleKinds { all, sharp, soft_dark, soft_glowing };

class ParticleSystem {
public:
    static constexpr int capacity = 4096;  // when full, the oldest make room

private:
    friend void part_particles_create(ParticleSystem&, double, double, const ParticleType&, double);
    friend void part_system_update(ParticleSystem&);
    friend void part_system_drawit(const ParticleSystem&, ParticleKinds);
    friend int part_system_count(const ParticleSystem&);

    struct Value {
        float now = 0, increment = 0, wiggle = 0;
        Value() = default;
        explicit Value(const ParticleRange& range);
        float next();  // grows, and says what it is in this update
    };
    struct Particle {
        SpriteId shape;
        bool add = false, soft = false;
        float x = 0, y = 0, xscale = 1, yscale = 1;
        float age = 0, life = 0;
        float shown_size = 0, shown_angle = 0;
        Value size, orientation, speed, direction;
        Color colours[3];
        float alphas[3] = {};
    };
    std::vector<Particle> particles_;  // oldest first
};

// They take every value from the type now: changing it later touches none that live. 0 or less makes none.
void part_particles_create(ParticleSystem& system, double x, double y, const ParticleType& type,
                           double count);
inline void part_particles_create(ParticleSystem& system, Vec2 at, const ParticleType& type, double count) {
    part_particles_create(system, at.x, at.y, type, count);
}
void part_system_update(ParticleSystem& system);
void part_system_drawit(const ParticleSystem& system, ParticleKinds kinds = ParticleKinds::all);
int part_system_count(const ParticleSystem& system);

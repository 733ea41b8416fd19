/*
 * Creates, ages and draws particles that exist for looks only. part_particles_create rolls each
 * particle's starting values from its type, part_system_update removes the expired ones and moves
 * the rest, and part_system_drawit works out colour and opacity from the share of life that has
 * passed. The particles stay in the order of their creation, which is how the oldest are found
 * when room runs out.
 */
#include "engine/particles.h"

#include <algorithm>

#include "engine/batch.h"
#include "engine/maths.h"

namespace {

// Chance of its own: what merely looks must not change the game.
double between(double min, double max) { return min + look_random().real(1) * (max - min); }

// Evenly from the first through the second to the third.
template <class Value, class Mix>
auto along(const Value (&values)[3], float share, Mix mix) {
    // Share 0.25 is halfway from first to second, 0.5 is the second itself, 0.75 is halfway from
    // second to third.
    return share < 0.5f ? mix(values[0], values[1], share * 2) : mix(values[1], values[2], share * 2 - 1);
}

}  // namespace

ParticleSystem::Value::Value(const ParticleRange& range)
    : now(static_cast<float>(between(range.min, range.max))),
      increment(static_cast<float>(range.increment)),
      wiggle(static_cast<float>(range.wiggle)) {}

// The wiggle goes into the result but not into `now`, so it shakes the value without letting it
// drift.
float ParticleSystem::Value::next() {
    now += increment;
    return wiggle == 0 ? now : now + static_cast<float>(between(-wiggle, wiggle));
}

void part_particles_create(ParticleSystem& system, double x, double y, const ParticleType& type,
                           double count) {
    auto& particles = system.particles_;
    // Clamped before the cast; a fraction is dropped, so 2.7 makes 2.
    const int wanted = static_cast<int>(std::clamp(count, 0.0, double(ParticleSystem::capacity)));
    const int surplus = static_cast<int>(particles.size()) + wanted - ParticleSystem::capacity;
    // The oldest stand in front and make way: with room for 10 and 15 wanted, 5 go. As `wanted` is
    // at most the capacity, the surplus never exceeds what is there.
    if (surplus > 0) particles.erase(particles.begin(), particles.begin() + surplus);
    // Takes the full room at once, so later bursts need not move the particles; a system that
    // never gets any takes none.
    if (wanted > 0) particles.reserve(ParticleSystem::capacity);

    for (int i = 0; i < wanted; ++i) {
        ParticleSystem::Particle& p = particles.emplace_back();
        p.shape = type.shape;
        p.add = type.add;
        p.soft = type.soft;
        p.x = static_cast<float>(x);
        p.y = static_cast<float>(y);
        p.xscale = static_cast<float>(type.xscale);
        p.yscale = static_cast<float>(type.yscale);
        p.life = static_cast<float>(between(type.life_min, type.life_max));
        p.size = ParticleSystem::Value(type.size);
        p.orientation = ParticleSystem::Value(type.orientation);
        p.speed = ParticleSystem::Value(type.speed);
        p.direction = ParticleSystem::Value(type.direction);
        // Set here too, so that a particle can be drawn before its first update.
        p.shown_size = p.size.now;
        p.shown_angle = p.orientation.now;
        std::copy(std::begin(type.colours), std::end(type.colours), p.colours);
        // One blend is rolled per particle and put in all three places, so its colour stays the
        // same for life.
        if (type.mix)
            std::fill_n(p.colours, 3, merge_colour(type.colours[0], type.colours[1], between(0, 1)));
        std::transform(std::begin(type.alphas), std::end(type.alphas), p.alphas,
                       [](double alpha) { return static_cast<float>(alpha); });
    }
}

void part_system_update(ParticleSystem& system) {
    // Runs before ageing: with life 3, a particle of age 2 goes now. Those that remain have an age
    // below their life, which keeps the share in drawing below 1.
    std::erase_if(system.particles_, [](const ParticleSystem::Particle& p) { return p.age + 1 >= p.life; });
    for (ParticleSystem::Particle& p : system.particles_) {
        ++p.age;
        p.shown_size = p.size.next();
        p.shown_angle = p.orientation.next();
        // Speed and direction advance before the move, so this step already uses their new values.
        const double speed = p.speed.next();
        const double direction = p.direction.next();
        const Matrix way = matrix_build(0, 0, direction, speed, speed);
        p.x += static_cast<float>(way.xx);
        p.y += static_cast<float>(way.yx);
    }
}

void part_system_drawit(const ParticleSystem& system, ParticleKinds kinds) {
    using enum ParticleKinds;
    Batch& b = batch();
    if (!b.running() || system.particles_.empty()) return;
    const Blend before = b.state.blend;
    // Normal particles first, then the adding ones on top, so the blend mode changes once per pass
    // and not per particle.
    for (const bool add : {false, true}) {
        // soft_dark has no adding pass and soft_glowing no normal one; `sharp` and `all` go
        // through both.
        if (kinds == (add ? soft_dark : soft_glowing)) continue;
        gpu_set_blendmode(!add ? Blend::normal : kinds == soft_glowing ? Blend::shine : Blend::add);
        for (const ParticleSystem::Particle& p : system.particles_) {
            // With `sharp` the soft ones are skipped, with either soft kind the others.
            if (p.add != add || (kinds != all && p.soft == (kinds == sharp))) continue;
            const float share = p.age / p.life;
            const Color colour = along(p.colours, share, merge_colour);
            const float alpha =
                along(p.alphas, share, [](float from, float to, float s) { return from + (to - from) * s; });
            draw_sprite_ext(p.shape, 0, p.x, p.y, p.shown_size * p.xscale, p.shown_size * p.yscale,
                            p.shown_angle, colour, alpha);
        }
    }
    // The caller gets back the blend mode it had set.
    gpu_set_blendmode(before);
}

int part_system_count(const ParticleSystem& system) { return static_cast<int>(system.particles_.size()); }

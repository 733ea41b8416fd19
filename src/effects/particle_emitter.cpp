/*
 * Each emitter drops particles at random spots of its box until its count or time runs out, then
 * destroys itself. part_emit keeps only the addresses of system and type, so both must outlive it.
 */
#include "effects/particle_emitter.h"

#include "engine/maths.h"
#include "sprites/effects.h"
#include "world/game_speed.h"

void part_emit(ParticleSystem& system, const ParticleType& type, const Emission& emission) {
    auto& emitter = instance_create<objPartEmit>(emission.x, emission.y);
    emitter.psys = &system;
    emitter.ptype = &type;
    emitter.out = emission;
}

void objPartEmit::step() {
    const double gs = game_speed().gs;
    const bool counted = out.count > 0;
    // owed carries fractions over: an amount of 0.4 adds up to 1.2 in the third step, which emits
    // one and keeps 0.2.
    for (out.owed += out.amount * gs; ge(out.owed, 1); out.owed -= 1) {
        const double off_x = look_random().real(2 * out.halfWidth) - out.halfWidth,
                     off_y = look_random().real(2 * out.halfHeight) - out.halfHeight;
        part_particles_create(*psys, out.x + off_x, out.y + off_y, *ptype, 1);
        out.count -= counted;
    }
    // One step may emit more than were left, so count can fall below 0.
    bool over = counted && out.count <= 0;
    // Particles flow during start, too; timer waits for it.
    if (gt(out.start, 0)) {
        out.start -= gs;
    } else if (gt(out.timer, 0)) {
        out.timer -= gs;
        over |= le(out.timer, 0);
    }
    if (const Instance* owner = get(out.owner)) {
        out.x = owner->x;
        out.y = owner->y;
    }
    out.halfWidth += out.growth * gs;
    out.halfHeight += out.growth * gs;
    if (over) instance_destroy(*this);
}

DrawRecord objPartEmit::light() const {
    // Slow enough for eyes that quick flashes harm: what is quick in it hardly shows.
    const double flicker = 0.06 * dsin(out.timer * 13) + 0.012 * dsin(out.timer * 51),
                 size = out.glow * (1 + flicker);
    return {spr::light_soft,
            0,
            out.x,
            out.y,
            size,
            size,
            0,
            make_colour_rgb(255, 130, 45),
            (0.4 + flicker) * clamp(out.timer / 60, 0, 1)};
}

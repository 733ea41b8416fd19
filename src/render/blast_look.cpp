#include "render/blast_look.h"

#include "engine/maths.h"
#include "render/decals.h"
#include "render/lights.h"
#include "render/particle_emitter.h"
#include "sprites/render.h"
#include "world/game_speed.h"

void ef_explode(Vec2 at) {
    ParticleSystem& system = particle_systems().psMid;
    const ParticleTypes& types = particle_types();
    part_emit(system, types.ptExplode,
              {.x = at.x, .y = at.y, .halfWidth = 12, .halfHeight = 12, .amount = 3, .timer = 20});
    part_emit(system, types.ptFire,
              {.x = at.x,
               .y = at.y,
               .halfWidth = 20,
               .halfHeight = 20,
               .growth = 4,
               .amount = 3,
               .count = 5 + irandom(4)});
    part_emit(system, types.ptSmoke,
              {.x = at.x, .y = at.y, .halfWidth = 8, .halfHeight = 8, .growth = 3, .amount = 6, .timer = 20});
    light_flash(at, c_red, {.size = 0.1, .growth = 0.2, .alpha = 0.3, .start = 5, .disSpd = 0.2});
    light_flash(at, c_yellow, {.size = 0.1, .growth = 0.3, .alpha = 0.3, .start = 4, .disSpd = 0.3});
    burn_ground(at);
}

void burn_ground(Vec2 at, double size) {
    size *= 2 + random(0.2);
    add_decal({spr::decal_scorch, static_cast<double>(irandom(2)), at.x, at.y, size, size, random(360),
               make_colour_rgb(20, 20, 20), 0.8});
}

void objEfExplosion::create() {
    image_speed = 0;
    image_xscale = image_yscale = 0;
    image_blend = c_yellow;
}

void objEfExplosion::step() {
    if (lt(image_xscale, xsgoal))
        image_xscale += 0.2 * game_speed().gs;
    else
        instance_destroy(*this);
    image_yscale = image_xscale;
}

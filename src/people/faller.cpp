#include "people/faller.h"

#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "players/controls.h"
#include "sprites/effects.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/shore.h"

void Faller::create() {
    objAllPar::create();
    gs_init(*this);
    typeCollision = typeBCollision = false;
    shake_obj(*this, 8, 0.5);
    set_alarm(0, 1);
}

void Faller::on_alarm(int) { maxHp = 1; }

void Faller::step() {
    gs_step_driven(*this);
    cam.zoom = 1 + zscale * 0.1;
    zscale += zs * gs * 0.005;
    if (gt(zs, -fallsAt)) zs -= gravity * gs;
    drift();
    if (gt(zscale, 0.8) || ge(zs, 0)) return;
    raise_dust();
    land(!is_ground(position()));
    instance_destroy(*this);
}

// Whoever comes down on a beach or a pier can walk on.
bool Faller::is_ground(Vec2 at) const {
    return !world_grid().look_at(at.x, at.y).block || collision_point<objShorePar>(at.x, at.y);
}

// Who is over ground where he can land stays over it.
void Faller::drift() {
    if (player >= 0) control_step(*this, false);
    constexpr double fastest = 6;
    const auto steer = [this](double& speed, double input) {
        if (input == 0) speed -= speed * 0.01 * gs;
        speed = clamp(speed + input * 0.3 * gs, -fastest, fastest);
    };
    steer(hs, hmove);
    steer(vs, vmove);
    const double way = hs != 0 || vs != 0 ? point_direction(0, 0, hs, vs) : chassiDir;
    face(chassiDir + angle_difference(way, chassiDir) * eased(0.2, gs));
    const bool can_land = is_ground(position());
    if (can_land && !is_ground({x + hs * gs, y})) hs = 0;
    x += hs * gs;
    if (can_land && !is_ground({x, y + vs * gs})) vs = 0;
    y += vs * gs;
}

void Faller::raise_dust() {
    ef_fade(position(), spr::fx_ring, c_yellow, {.alpha = 0.8, .size = 0.2, .growth = 0.2});

    ParticleSystems& systems = particle_systems();
    const ParticleType& dust = typeObj == TypeObj::mech ? systems.types.ptCrash : systems.types.ptSmoke;
    constexpr int rim = 20;
    for (int i = 0; i < rim; ++i) {
        const Vec2 edge = polar(reach, i * 360.0 / rim);
        for (int n = 0; n < 3; ++n)
            part_particles_create(systems.psAbove, random_near(position() + edge, 4), dust, 1);
    }
}

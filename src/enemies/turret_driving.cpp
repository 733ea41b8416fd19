// How the driving gun circles around its target, and what it runs into.
#include <cmath>

#include "effects/particle_systems.h"
#include "enemies/turret.h"
#include "people/danger.h"
#include "sounds/vehicles.h"
#include "vehicles/outline.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

void objSyndiTurr::create() {
    SyndiTurret::create();
    image_xscale = image_yscale = 0.6;
    hs = 2;
    weightM = 0.8;
}

double objSyndiTurr::drive() {
    const Vec2 blow{hs, vs};  // before it is slowed down
    objAllPar* across = run_along({hs + hsadd, 0});
    objAllPar* down = run_along({0, vs + vsadd});
    if (across) hs *= 0.8;
    if (down) vs *= -0.2;  // it bounces, as it does not sideways
    if (across && gt(std::fabs(blow.x), 1)) crash(*across, blow);
    if (down && down != across && gt(std::fabs(blow.y), 1)) crash(*down, blow);
    crashHurtTmr.count(gs);

    hs -= hs * eased(0.1, gs);
    vs -= vs * eased(0.1, gs);
    hsadd -= hsadd * eased(0.2, gs);
    vsadd -= vsadd * eased(0.2, gs);
    if (const GameObject* enemy = get(target)) {
        steer(*enemy);
        choose_place(*enemy);
    }
    return point_distance(0, 0, hs, vs);
}

// What stops it there. Creatures don't, and past corners it slips.
objAllPar* objSyndiTurr::run_along(Vec2 way) {
    const auto obstacle = [this](Vec2 at) -> objAllPar* {
        for (objAllPar& other : instance_place_list<objAllPar>(at.x, at.y))
            if (stops_machines(other)) return &other;
        return nullptr;
    };
    const Vec2 goal = position() + way * gs;
    objAllPar* met = way == Vec2{} ? nullptr : obstacle(goal);
    if (met) return slip_past(*this, way * gs, [&](Vec2 at) { return !obstacle(at); }) ? nullptr : met;
    x = goal.x;
    y = goal.y;
    return nullptr;
}

// It hurts nothing but what it hits. Sparks fly where its rim touches.
void objSyndiTurr::crash(objAllPar& into, Vec2 blow) {
    into.contact(*this);
    if (crashHurtTmr.running()) return;
    crashHurtTmr = 5 + random(10);
    const double speed = point_distance({}, blow);
    sfx_play(x, y, snd::crash_light, std::min(1.0, speed * 0.5) * crashes.gain(),
             0.8 + random(0.4) - speed * 0.02, {300, 1000});
    for (const Vec2 own : outline_of(sprite_index, image_xscale)) {
        const Vec2 at = position() + own + Vec2{hs, vs};
        if (collision_point<objAllPar>(at.x, at.y))
            part_particles_create(particle_systems().psAbove, random_near(at, 4), particle_types().ptCrash,
                                  3);
    }
}

// Rammed by something that is no creature.
void objSyndiTurr::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::creature) return;
    if (gt(point_distance(0, 0, by.hs, by.vs), 4)) alarm_people(position(), 250, nullptr);
    if (crashHurtTmr.running()) return;
    crashHurtTmr = 5;
    const objVehiclePar* vehicle = as<objVehiclePar>(&by);
    const double taken = 0.8 * weightM * (vehicle ? vehicle->kind->crashWeightM : 1);
    hsadd += by.hs * taken;
    vsadd += by.vs * taken;
}

// ---- Its place

void objSyndiTurr::steer(const GameObject& enemy) {
    if (circled != Ref<GameObject>(enemy)) {  // a new one: stays for a moment where it is
        circled = enemy;
        tgt = position();
        tgtDir = point_direction(enemy.position(), position());
        tgtPosTmr = 30 + random(50);
    }
    constexpr double acc = 0.3, maxSpd = 6;
    const Vec2 goal = tgt;
    if (point_distance(position(), goal) <= 16) return;
    const Vec2 push = polar(acc * gs, point_direction(position(), goal));
    hs += push.x;
    vs += push.y;
    const double speed = point_distance(0, 0, hs, vs);
    if (le(speed, maxSpd)) return;
    hs *= maxSpd / speed;
    vs *= maxSpd / speed;
}

// Another one every now and then, on the same side of the target for a long time.
void objSyndiTurr::choose_place(const GameObject& enemy) {
    if (tgtPosTmr.holds(gs)) return;
    if (!tgtFlipTmr.holds(gs)) {
        tgtFlip *= choose(-1, 1);
        tgtFlipTmr = 100 + random(100);
    }
    tgtPosTmr = 30 + random(50);
    tgtDir += random_range(-45, 45);
    const Vec2 place = enemy.position() + polar(random_range(240, 400) * tgtFlip, tgtDir);
    tgt = place;
}

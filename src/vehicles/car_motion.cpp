#include <algorithm>
#include <cmath>

#include "environment/sfx.h"
#include "render/fade_effects.h"
#include "render/lights.h"
#include "render/particle_systems.h"
#include "render/shake.h"
#include "vehicles/car.h"
#include "vehicles/outline.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/placement.h"

// -----------------------------------------------------------------------------------------------------
// driving

// It takes hold at speed: with the wheel turned it begins a slide, which is longer the faster it goes.
void objVehiclePar::car_handbrake() {
    const bool creeps = lt(std::fabs(spd), 0.3);
    spd -= spd * eased(kind->hbrake, gs);
    if (creeps) spd = 0;
    if (le(spd, kind->maxSpd * 0.3)) return;
    handbrake = true;
    if (gt(std::fabs(turnspd), kind->maxTurn * 0.1)) slide = spd;
}

void objCarParent::accelerate() {
    if (gt(slide, 0)) {  // the engine can't help; the gas keeps the slide going
        slide -= gs;
        slideM += (kind->slideMMax * hmove - slideM) * eased(kind->slideMSpd, gs);
        if (gt(vmove, 0)) spd -= vmove * kind->acc * gs * 0.5;
        if (ge(vmove, 0)) slide -= gs;
        return;
    }
    slideM -= slideM * eased(0.1, gs);
    if (lt(vmove, 0))
        spd += lt(spd, maxSpdA) ? -vmove * kind->acc * gs : -0.1 * gs;
    else if (gt(vmove, 0) && gt(spd, 0))
        spd -= vmove * kind->brakeacc * gs * 0.5;
    else if (gt(vmove, 0) && gt(spd, -kind->maxRevSpd))
        spd -= vmove * kind->acc * gs;
}

void objCarParent::steer() {
    dmg = spd * 5 * weightM;
    const bool forward = gt(spd, 0);
    if (forward && gt(vmove, 0)) breakLightA = 5;
    // Backwards the wheel works the other way round.
    const double goal = gt(std::fabs(spd), 0.1) ? hmove * kind->turn_rate(spd) * (forward ? 1 : -1) : 0;
    constexpr double straightens = 0.3;
    if (gt(slide, 0))
        turnspd += goal * straightens * gs;
    else
        turnspd += (goal - turnspd) * eased(straightens, gs);
    turnspd = clamp(turnspd, -kind->maxTurn, kind->maxTurn);

    dir = wrap_angle(dir - (turnspd + slideM) * gs);
    if (!eq(spd, 0)) image_angle += angle_difference(dir - slideM * 40, image_angle) * eased(0.3, gs);
    chassiDir = image_angle;
}

// ------------------------------------------------------------------------------------------------------
// tracks

void objCarParent::leave_tracks() {
    if (onWater || (!handbrake && le(slide, 0))) return;
    skidTmr -= gs;
    if (gt(skidTmr, 0)) return;
    skidTmr = 2;
    const double half = sprite_get_height(sprite_index) * 0.5;
    ParticleSystems& air = particle_systems();
    for (int i = 0; i < 3; ++i)
        part_particles_create(air.psBelow, x + random_range(-half, half), y + random_range(-half, half),
                              air.types.ptSmoke, 1);
    auto& track = instance_create<objFadeEfFloor>(x, y);
    track.sprite_index = skidSpr;
    // Along its way, up to the next one. The wheels of a body that stands across it run closer together.
    track.image_xscale = (std::fabs(spd) * 2 + 0.5) / sprite_get_width(skidSpr);
    track.image_yscale = 0.3 + 0.7 * std::fabs(dcos(image_angle - dir));
    track.image_angle = dir;
    track.image_blend = c_black;
    track.image_alpha = 0.6;
    track.start = 100;
    track.disSpd = 0.005;
}

// Grass slows down, and flies from the wheels of players.
void objCarParent::scatter_grass() {
    const Cell cell = world_grid().look_at(x, y);
    if (cell.roadSpr >= 0 || cell.floorEf != FloorEf::grass) return;
    floorEfTmr -= gs;
    const std::vector<Vec2>& rim = outline_of(sprite_index, drawnSize);
    if (le(floorEfTmr, 0) && round_even(spd) != 0) {
        floorEfTmr = 10 / std::fabs(spd);
        for (int i = handbrake ? 6 : 3; player >= 0 && !rim.empty() && i > 0; --i) {
            const Vec2 at =
                rim_point(rim[static_cast<std::size_t>(irandom(static_cast<double>(rim.size()) - 1))]);
            ParticleSystems& air = particle_systems();
            ParticleType& grass = air.types.ptGrassScatter[static_cast<std::size_t>(player)];
            grass.colours[0] = cell.col;
            part_particles_create(air.psBelow, at.x, at.y, grass, 1);
        }
    }
    spd -= spd * eased(0.02, gs);
}

void objCarParent::squeal() {
    if (!handbrake)
        audio_stop_sound(brakeSnd);
    else if (!audio_is_playing(brakeSnd))
        brakeSnd = sfx_play_on(carEm, choose(snd::handbrake_1, snd::handbrake_2), 1, 0.9 + random(0.2), true);
}

// ------------------------------------------------------------------------------------------------------
// moving

void objCarParent::move() {
    set_direction(dir);
    set_speed(spd);  // readable while it runs into things
    hs = hspeed();
    vs = vspeed();
    const Vec2 way = Vec2{hs, vs} * moveM;
    const Bump across = move_along({way.x, 0}), down = move_along({0, way.y});
    const Vec2 blocked{across.blocked ? hs : 0, down.blocked ? vs : 0};
    // What it hits gets most of its speed, in whatever direction it drives.
    if (across.blocked) hs *= 0.8;
    if (down.blocked) vs *= 0.8;
    if (gt(std::fabs(blocked.x), 1) || gt(std::fabs(blocked.y), 1)) crash(across, down, blocked);
    set_speed(0);

    if (eq(vmove, 0)) {  // rolls to a stop
        if (lt(std::fabs(spd), 0.3)) spd = 0;
        spd -= spd * eased(lt(std::fabs(spd), 2) ? 0.02 : 0.01, gs);
    }
    hsadd -= hsadd * eased(0.2, gs);
    vsadd -= vsadd * eased(0.2, gs);
    x += hsadd * gs;
    y += vsadd * gs;
    spin -= spin * eased(0.1, gs);
    dir = wrap_angle(dir + spin * gs);
    image_angle = wrap_angle(image_angle + spin * gs);
}

// The first that it would touch there, or the first that stops it. Its own riders don't count.
objAllPar* objCarParent::obstacle_at(Vec2 at, bool only_solid) const {
    for (objAllPar& other : instance_place_list<objAllPar>(at.x, at.y)) {
        const objHuman* person = as<objHuman>(&other);
        if (person && get(person->inSeat) == this) continue;
        const bool solid =
            other.typeCollision && other.typePar != TypePar::creature && height_check(*this, other);
        if (solid || !only_solid) return &other;
    }
    return nullptr;
}

objCarParent::Bump objCarParent::move_along(Vec2 way) {
    const Vec2 goal = position() + way * gs;
    Bump bump{.met = obstacle_at(goal, true)};
    if (!bump.met) {
        x = goal.x;
        y = goal.y;
        bump.met = obstacle_at(goal, false);
    } else if (way != Vec2{}) {
        bump.blocked = !slip_past(*this, way * gs, [this](Vec2 at) { return !obstacle_at(at, true); });
    }
    return bump;
}

void objCarParent::crash(const Bump& across, const Bump& down, Vec2 blocked) {
    const double strength = std::fabs(spd), shake = strength * 0.6;
    bool hurts = true;
    for (const Ref<objAllPar> met : {Ref<objAllPar>(across.met), Ref<objAllPar>(down.met)}) {
        objAllPar* other = get(met);
        if (!other) continue;
        if (other->typePar == TypePar::creature) hurts = false;
        if (other->typeObj == TypeObj::vehicle) shake_obj(*other, shake, 0.2);
        throw_riders(*other);
        other->contact(*this);
    }
    if (gt(strength, 5) && choose(false, false, true)) glass_break();
    if (!hurts) return;
    if (le(crashHurtTmr, 0)) {
        ++aiContCrashes;
        aiContCrashesTmr = 30;
        shake_obj(*this, shake, 0.2);
        sfx_play(x, y, strength < 5 ? snd::crash_light : snd::crash_heavy, std::min(1.0, strength * 0.5),
                 0.8 + random(0.4) - strength * 0.02, {300, 1000});
        lose_health(strength * 0.05);
        crashHurtTmr = 5 + random(10);
        scrape(blocked);
    }
    slide = slideM = 0;
    spd -= spd * eased(0.2, gs);
    turnspd -= turnspd * eased(0.7, gs);
}

// Sparks wherever its rim would be inside of something, and a dent at the first such place.
void objCarParent::scrape(Vec2 ahead) {
    ParticleSystems& air = particle_systems();
    for (const Vec2 own : outline_of(sprite_index, drawnSize)) {
        const Vec2 at = rim_point(own) + ahead;
        if (!collision_circle<objAllPar>(at.x, at.y, 4)) continue;
        for (int i = 0; i < 3; ++i)
            part_particles_create(air.psAbove, at.x + random_range(-4, 4), at.y + random_range(-4, 4),
                                  air.types.ptCrash, 1);
        if (lt(spd, 5) || gt(justDecaled, 0)) continue;
        justDecaled = 10;
        auto& flash = instance_create<objLightAdv>(at.x, at.y);
        flash.image_xscale = flash.image_yscale = 0.4;
        flash.start = 1;
        flash.disSpd = 0.02;
        flash.image_blend = c_yellow;
        flash.image_alpha = 0.25;
        add_dent(rim_point(own), 0.2 + random(0.1));
    }
}

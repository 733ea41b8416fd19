// Gas, brakes and the way ahead: around corners, and into things.
#include <algorithm>
#include <cmath>
#include <utility>

#include "effects/camera.h"
#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "quests/quests.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "vehicles/outline.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/sfx.h"

// It takes hold at speed: with the wheel turned it begins a slide, which is longer the faster it goes.
void objVehiclePar::car_handbrake() {
    const bool creeps = lt(std::fabs(spd), 0.3);
    spd -= spd * eased(kind->hbrake, gs);
    if (creeps) spd = 0;
    if (le(spd, kind->maxSpd * 0.3)) return;
    handbrake = true;
    if (std::fabs(turnspd) > kind->maxTurn * 0.1) slide.left = spd;
}

// Faster than allowed it slows down by itself. The key against its way brakes, ahead and back.
void objVehiclePar::gas_and_brake(double brakes) {
    if (vmove < 0 && lt(spd, 0))
        spd -= vmove * std::max(kind->acc, kind->brakeacc * brakes) * gs;
    else if (vmove < 0)
        spd += lt(spd, maxSpdA) ? -vmove * kind->acc * gs : -0.1 * gs;
    else if (vmove > 0 && gt(spd, 0))
        spd -= vmove * kind->brakeacc * gs * brakes;
    else if (vmove > 0 && gt(spd, -kind->maxRevSpd))
        spd -= vmove * kind->acc * gs;
}

void objVehiclePar::move_ahead() {
    set_direction(dir);
    set_speed(spd);  // readable while it runs into things
    hs = hspeed();
    vs = vspeed();
    const Vec2 way = Vec2{hs, vs} * moveM;
    const Vec2 from = position();
    Bump across = move_along({way.x, 0}), down = move_along({0, way.y});
    // Past a corner, one axis may take back what the other one has gained: then it hasn't got past.
    const Vec2 made = position() - from;
    const double gained = made.x * way.x + made.y * way.y, whole = (way.x * way.x + way.y * way.y) * gs;
    const bool stuck = gained < 0.3 * whole;
    const bool slips = across.met && down.met && !across.blocked && !down.blocked;
    if (slips && stuck) {
        x = from.x;
        y = from.y;
        across.blocked = down.blocked = true;
    }
    const Vec2 blocked{across.blocked ? hs : 0, down.blocked ? vs : 0};
    const bool keeps_on = vmove < 0 || (vmove > 0 && lt(spd, 0));
    if (player >= 0 && keeps_on && is_down() && (across.blocked || down.blocked))
        turn_along({across.blocked ? 0 : way.x, down.blocked ? 0 : way.y});
    // What it hits gets most of its speed, in whatever direction it drives.
    if (across.blocked) hs *= 0.8;
    if (down.blocked) vs *= 0.8;
    if (gt(std::fabs(blocked.x), 1) || gt(std::fabs(blocked.y), 1)) run_into(across, down, blocked, stuck);
    set_speed(0);
}

// What a car meets with less than so many pixels of its width it only brushes, and is turned aside by it.
void objVehiclePar::run_into(const Bump& across, const Bump& down, Vec2 blocked, bool stuck) {
    const double brushes = sprite_height() * 0.4;
    const bool rams = as<objVehiclePar>(across.met) || as<objVehiclePar>(down.met);
    const double aside = rams ? 0 : way_past(polar(brushes * sign(spd), dir), brushes);
    crash(across, down, blocked, aside == 0 ? 1 : std::pow(aside / brushes, 2));
    const Vec2 at = position() + polar(clamp(aside, -4, 4) * gs, dir + 90);
    if (stuck && !obstacle_at(at, true)) x = at.x, y = at.y;
}

// How far to its left, or to its right if negative, the way would be free. 0: nowhere nearer than `farthest`.
double objVehiclePar::way_past(Vec2 way, double farthest) const {
    for (double aside = 1; aside < farthest; ++aside)
        for (const double side : {aside, -aside})
            if (!obstacle_at(position() + way + polar(side, dir + 90), true)) return side;
    return 0;
}

// Players who hold the gas don't stay with their nose at a wall, nor with their tail: it turns them the way
// that is free, or that they steer.
void objVehiclePar::turn_along(Vec2 free) {
    constexpr double turn = 2.5;
    const double back = lt(spd, 0) ? 180 : 0;
    const bool slides = point_distance({}, free) > 0.3 * std::fabs(spd);
    const double wanted =
        slides ? angle_difference(point_direction({}, free), dir + back) : (back ? 90 : -90) * hmove;
    dir = wrap_angle(dir + clamp(wanted, -turn, turn) * gs);
}

// What blows have given it dies away.
void objVehiclePar::drift(double pushFades, double spinFades) {
    hsadd -= hsadd * eased(pushFades, gs);
    vsadd -= vsadd * eased(pushFades, gs);
    x += hsadd * gs;
    y += vsadd * gs;
    spin -= spin * eased(spinFades, gs);
    dir = wrap_angle(dir + spin * gs);
    image_angle = wrap_angle(image_angle + spin * gs);
}

// The first that it would touch there, or the first that stops it. Its own riders don't count.
objAllPar* objVehiclePar::obstacle_at(Vec2 at, bool only_solid) const {
    for (objAllPar& other : instance_place_list<objAllPar>(at.x, at.y)) {
        if (!height_check(*this, other) || one_target(*this, other)) continue;
        if (!only_solid || stops_machines(other)) return &other;
    }
    return nullptr;
}

bool objVehiclePar::fits(Vec2 at, double angle) {
    const double now = std::exchange(image_angle, angle);
    const bool free = !obstacle_at(at, true);
    image_angle = now;
    return free;
}

bool objVehiclePar::fits_past(Vec2 at, double angle) {
    constexpr double berth = 20;
    const double length = sprite_width() / 2 + berth, width = sprite_height() / 2 + berth;
    for (const objHuman& person : collision_circle_list<objHuman>(at.x, at.y, length)) {
        const Vec2 own = rot_cord(person.x - at.x, person.y - at.y, -angle);
        if (std::fabs(own.x) < length && std::fabs(own.y) < width && !person.seated() &&
            height_check(*this, person))
            return false;
    }
    return fits(at, angle);
}

objVehiclePar::Bump objVehiclePar::move_along(Vec2 way) {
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

static constexpr double shakes = 0.6;  // so much of the strength of a blow, in pixels

// `squarely`: 1 for its nose against a wall, hardly anything for a fender at a corner.
void objVehiclePar::crash(const Bump& across, const Bump& down, Vec2 blocked, double squarely) {
    double share = 0;
    for (const objAllPar* met : {across.met, down.met}) {
        const objVehiclePar* vehicle = as<objVehiclePar>(met);
        if (met) share = std::max(share, vehicle ? vehicle->share_of_blow(*this) : squarely);
    }
    const double strength = std::fabs(spd) * share;
    double gives = 0;  // the share of its speed that whom it rams gets, once for each blow
    bool hurts = true;
    for (const Ref<objAllPar> met : {Ref<objAllPar>(across.met), Ref<objAllPar>(down.met)}) {
        objAllPar* other = get(met);
        if (!other) continue;
        if (other->typePar == TypePar::creature) hurts = false;
        if (const objVehiclePar* vehicle = as<objVehiclePar>(other)) {
            shake_obj(*other, strength * shakes, 0.2);
            if (!vehicle->crashHurtTmr.running()) gives = std::max(gives, share * yields_to(*vehicle));
        }
        throw_riders(*other);
        other->contact(*this);
    }
    if (gt(strength, 5) && le(hp, glassHp())) glass_break();
    if (!hurts) return;
    if (!crashHurtTmr.running()) feel_crash(strength, blocked);
    slide = {};
    spd *= 1 - gives;
    spd -= spd * eased(crashSlows, gs) * squarely;
    turnspd -= turnspd * eased(0.7, gs) * squarely;
}

// A calm customer of taxis does, too.
void objVehiclePar::feel_crash(double strength, Vec2 blocked) {
    shake_obj(*this, strength * shakes, 0.2);
    if (player >= 0) shake_view(position(), strength * shakes);
    sfx_play(x, y, strength < 5 ? snd::crash_light : snd::crash_heavy,
             std::min(1.0, strength * 0.5) * crashes.gain(), 0.8 + random(0.4) - strength * 0.02,
             {300, 1000});
    if (gt(strength, harmless)) lose_health(strength * 0.05);
    Quests& ride = quests();
    const bool frightens = gt(strength, 3) && ride.taxi.type == TaxiType::calm;
    if (frightens && ride.inQuest && get(ride.taxi.car) == this) ride.taxi.patience += 10;
    crashHurtTmr = 5 + random(10);
    scrape(blocked);
}

// Sparks wherever its rim would be inside of something, and a dent at the first such place.
void objVehiclePar::scrape(Vec2 ahead) {
    ParticleSystems& air = particle_systems();
    for (const Vec2 own : outline_of(sprite_index, drawnSize)) {
        const Vec2 at = rim_point(own) + ahead;
        if (!collision_circle<objAllPar>(at.x, at.y, 4)) continue;
        for (int i = 0; i < 3; ++i)
            part_particles_create(air.psAbove, random_near(at, 4), air.types.ptCrash, 1);
        if (le(spd, harmless) || justDecaled.running()) continue;
        justDecaled = 10;
        auto& flash = instance_create<objLightAdv>(at.x, at.y);
        flash.image_xscale = flash.image_yscale = 0.4;
        flash.start = 1;
        flash.disSpd = 0.02;
        flash.image_blend = c_yellow;
        flash.image_alpha = 0.25;
        add_dent(rim_point(own), 0.2 + random(0.1));
        for (int i = 0; i < 7; ++i)  // chips of paint and glass
            ef_fade(at, choose(spr::fx_scrap, spr::fx_glass), merge_colour(image_blend, c_white, 0.3),
                    {.frame = static_cast<double>(irandom(2)),
                     .angle = random(360),
                     .size = 0.5 + random(0.4),
                     .speed = random_way(3, 9),
                     .speedM = 0.88,
                     .spin = choose(30.0, -30.0),
                     .spinM = 0.95,
                     .start = 1.5 + random(1),
                     .disSpd = 0.05});
        ef_fade(at, spr::fx_dust, make_colour_rgb(200, 196, 188),
                {.alpha = 0.75, .angle = random(360), .size = 0.6, .growth = 0.04, .disSpd = 0.02});
    }
}

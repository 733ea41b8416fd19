#include <algorithm>
#include <cmath>

#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "engine/draw.h"
#include "sounds/vehicles.h"
#include "vehicles/car.h"
#include "vehicles/outline.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"

// ---- Driving

// A motorbike throws them off, so it is gentler with players: they see late what comes.
static bool is_ridden(const objCarParent& car) {
    return car.player >= 0 && car.kind->vehType == VehType::moto;
}

void objCarParent::accelerate() {
    if (slide.left.holds(gs)) {  // the engine can't help; the gas keeps the slide going
        slide.turn += (kind->slideMMax * hmove - slide.turn) * eased(kind->slideMSpd, gs);
        if (vmove > 0) spd -= vmove * kind->acc * gs * 0.5;
        if (vmove >= 0) slide.left.count(gs);
        return;
    }
    slide.turn -= slide.turn * eased(0.1, gs);
    // Players change between ahead and back at once: so they soon get free.
    const bool turns_back = player >= 0 && lt(spd, 2) && (vmove > 0 || lt(spd, 0));
    const double before = spd;
    for (int i = turns_back ? 3 : 1; i > 0; --i) gas_and_brake(0.5);
    constexpr double brisk = 5;
    if (is_ridden(*this) && gt(before, brisk) && gt(spd, before)) spd = (spd + before) / 2;
}

void objCarParent::steer() {
    dmg = std::fabs(spd) * 5 * weightM;
    const bool forward = gt(spd, 0);
    if (forward && vmove > 0) breakLightA = 5;
    // Backwards the wheel works the other way round.
    const double goal = gt(std::fabs(spd), 0.1) ? hmove * kind->turn_rate(spd) * (forward ? 1 : -1) : 0;
    const double straightens = is_ridden(*this) ? 0.12 : 0.3;
    if (slide.left.running())
        turnspd += goal * straightens * gs;
    else
        turnspd += (goal - turnspd) * eased(straightens, gs);
    // At a walk the wheel goes further for players: they turn round in a street. Half a stick is half a turn.
    double most = kind->maxTurn;
    if (player >= 0) most = std::max(most, 3.6 - 0.4 * std::fabs(spd)) * (hmove == 0 ? 1 : std::fabs(hmove));
    turnspd = clamp(turnspd, -most, most);

    dir = wrap_angle(dir - (turnspd + slide.turn) * gs);
    if (!eq(spd, 0)) image_angle += angle_difference(dir - slide.turn * 40, image_angle) * eased(0.3, gs);
    chassiDir = image_angle;
}

// ---- Tracks

void objCarParent::leave_tracks() {
    if (onWater || (!handbrake && !slide.left.running())) return;
    if (!skidTmr.due(gs, 2)) return;
    const double half = sprite_get_height(sprite_index) * 0.5;
    ParticleSystems& air = particle_systems();
    for (int i = 0; i < 3; ++i)
        part_particles_create(air.psBelow, random_near(position(), half), air.types.ptSmoke, 1);
    // Along its way, until it fades into the next one. The wheels of a body that stands across it run closer
    // together.
    ef_fade<objFadeEfFloor>(position(), skidSpr, c_black,
                            {.alpha = 0.6,
                             .angle = dir,
                             .size = {std::fabs(spd) * 2 / (sprite_get_width(skidSpr) * 0.57),
                                      0.3 + 0.7 * std::fabs(dcos(image_angle - dir))},
                             .start = 100,
                             .disSpd = 0.005});
}

// Grass slows down, and flies from the wheels of players.
void objCarParent::scatter_grass() {
    const Cell cell = world_grid().look_at(x, y);
    if (cell.roadSpr >= 0 || cell.floorEf != FloorEf::grass) return;
    floorEfTmr.count(gs);
    const std::vector<Vec2>& rim = outline_of(sprite_index, drawnSize);
    if (!floorEfTmr.running() && round_even(spd) != 0) {
        floorEfTmr = 10 / std::fabs(spd);
        for (int i = handbrake ? 6 : 3; player >= 0 && !rim.empty() && i > 0; --i) {
            const Vec2 at = rim_point(choose_from(rim));
            ParticleSystems& air = particle_systems();
            ParticleType& grass = air.types.ptGrassScatter[static_cast<std::size_t>(player)];
            std::fill_n(grass.colours, 3, cell.col);
            part_particles_create(air.psBelow, at.x, at.y, grass, 1);
        }
    }
    spd -= spd * eased(0.02, gs);
}

// It climbs with the speed, and falls back by a fifth with each gear.
double objCarParent::revs(double load) {
    constexpr struct {
        double from, revs, rise;
    } gears[] = {{0, 0, 2.5}, {0.36, 0.6, 1.1}, {0.68, 0.64, 1.1}};
    constexpr double lazy = 0.08;  // it changes down later than up
    if (gear < 2 && load > gears[gear + 1].from) ++gear;
    if (load < gears[gear].from - lazy) --gear;
    return gears[gear].revs + (load - gears[gear].from) * gears[gear].rise;
}

// Drivers who only tap the brake are hardly heard.
void objCarParent::squeal() {
    if (squeals.silent()) {
        if (!handbrake) return;
        squealSnd = look_random().real(1) < 0.5 ? snd::handbrake_1 : snd::handbrake_2;
        squealPitch = 0.9 + look_random().real(0.2);
        squealA = 0;
    }
    squealA += ((handbrake ? 1 : 0) - squealA) * eased(0.15, gs);
    if (!handbrake && lt(squealA, 0.05)) return squeals.stop();
    squeals.play_on(carEm, squealSnd, squealA, squealPitch);
}

// ---- Moving

void objCarParent::move() {
    move_ahead();
    if (vmove == 0) {  // rolls to a stop; players come to rest where they meant to
        if (lt(std::fabs(spd), 0.3)) spd = 0;
        const bool walking_pace = lt(std::fabs(spd), 2);
        spd -= spd * eased(player >= 0 || walking_pace ? 0.02 : 0.01, gs);
        if (player >= 0 && walking_pace) spd -= clamp(spd, -0.05 * gs, 0.05 * gs);
    }
    if (human.empty() && !adrift) spd -= clamp(spd, -0.25 * gs, 0.25 * gs);  // the handbrake is pulled
    drift(0.2, 0.1);
}

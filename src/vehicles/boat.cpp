#include "vehicles/boat.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "effects/fade_effects.h"
#include "effects/look.h"
#include "effects/particle_systems.h"
#include "players/controls.h"
#include "sounds/environment.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "vehicles/outline.h"
#include "vehicles/wreck.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/players.h"
#include "world/sfx.h"
#include "world/shore.h"

namespace {

constexpr double foam_steps = 5;  // from one splash to the next

// A boat comes closer to beaches and piers than people who swim.
bool floats_at(Vec2 at) { return is_open_water(at, 2); }

}  // namespace

void moor_boat(double x, double y, double dir) {
    put_vehicle(*choose(&boat_jet, &boat_shoss), {x, y}, dir).borderDest = false;
}

void objBoat::create() {
    objCraftPar::create();
    dress(boat_shoss);
    layerDisM = 0.08;  // as for those who sit on it
}

void objBoat::contact(GameObject& by) {
    objCraftPar::contact(by);
    const objHuman* person = as<objHuman>(&by);
    if (!person || person->boards()) return;
    hsadd += person->hmove * 0.2 * gs;
    vsadd += person->vmove * 0.2 * gs;
}

void objBoat::meet_ground() {
    cam.zoom = 0.7 + std::fabs(spd) * 0.02;
    const bool was = onWater;
    onWater = floats_at(position());
    if (onWater != was) {
        xshake = yshake = 0;
        sfx_play(x, y, snd::water_splash, 1, 0.5, {250, 1000});
        splash_about(*this, 10, kind->hull.splash);
    }
    ride_waves();
    spread_ring();
}

// The faster it goes, the quicker the waves that lift it. On land it lies high.
void objBoat::ride_waves() {
    const int wave = std::min(19, 10 + static_cast<int>(std::fabs(spd) * 0.1));
    z += ((onWater ? 0.5 * look().sinn[wave] : 0.8) - z) * eased(0.2, gs);
    szM = 1 + z * 0.05;
}

// Round a boat that lies still.
void objBoat::spread_ring() {
    if (!onWater || ge(std::fabs(spd), 1)) return;
    if (!ringTmr.due(gs, 100)) return;
    ef_fade<objFadeEfWaterTint>(position(), spr::boat_ring, c_white,
                                {.frame = static_cast<double>(kind->hull.ring),
                                 .alpha = 0.6,
                                 .angle = image_angle,
                                 .growth = {0.005, 0.01},
                                 .start = 5,
                                 .disSpd = 0.006});
}

// Gamepads brake with the horn's trigger, or as in a car.
void objBoat::use_brakes(bool pad) {
    if (control_key_held(player, Control::boost)) car_handbrake();
    if (pad && (control_held(player, Control::skill) || control_held(player, Control::reload))) vmove = 1;
}

void objBoat::obey_controls() {
    constexpr double shoved = 1.5;  // off a beach or pier, by who is aboard
    if (engineDry.holds(gs) && (player < 0 || ge(std::fabs(spd), shoved))) vmove = 0;
    gas_and_brake();
    dmg = std::fabs(spd) * 5 * weightM;
    steer(ge(spd, 1) ? 1 : le(spd, -1) ? 0.5 : 0, 16);
}

// The hull never comes ashore: whatever of it would, ahead, sideways or in a turn, is pushed back into the
// water. Where there is no room for that, it stays as it was.
void objBoat::move() {
    const Vec2 from = position();
    const double course = dir, angle = image_angle;
    const int touched = grounding().parts;
    glide();
    Grounding ground = grounding();
    if (ground.parts == 0) return;
    constexpr double slides = 1;  // so fast it gets off a beach by itself
    const double swept = std::fabs(angle_difference(image_angle, angle)) * sprite_width() * 0.009;
    const double step = (point_distance(from, position()) + swept + slides * gs) / 4;
    const Vec2 was = position();
    for (int i = 0; i < 8 && ground.off != Vec2{}; ++i, ground = grounding()) {
        const Vec2 at = position() + polar(step, point_direction({}, ground.off));
        if (!fits(at, image_angle) && fits(position(), image_angle)) break;
        x = at.x;
        y = at.y;
    }
    constexpr int aground = 12;  // then it may grind on, to wherever there is water
    if (touched <= aground && ground.parts > touched) {
        x = from.x;
        y = from.y;
        dir = course;
        image_angle = chassiDir = angle;
        turnspd = 0;
    }
    const Vec2 pushed = position() - was, way = polar(spd, dir);
    const double against = -(pushed.x * way.x + pushed.y * way.y);
    if (gt(against, 0)) spd -= against / point_distance({}, pushed) * eased(0.1, gs) * (spd < 0 ? -1 : 1);
    hsadd -= hsadd * eased(0.5, gs);
    vsadd -= vsadd * eased(0.5, gs);
}

// The parts of its rim that lie ashore, and the way from all of them to the water beside them: none on dry
// land.
objBoat::Grounding objBoat::grounding() const {
    Grounding ground;
    if (!place_meeting<objShorePar>(x, y)) return ground;
    constexpr double beside = 24;
    Vec2 off;
    for (const Vec2 own : outline_of(sprite_index, 1)) {
        const Vec2 at = rim_point(own);
        if (floats_at(at)) continue;
        ++ground.parts;
        off = off + polar(0.5, point_direction(at, position()));
        for (int angle = 0; angle < 360; angle += 45)
            if (const Vec2 way = polar(1, angle); floats_at(at + way * beside)) off = off + way;
    }
    if (gt(point_distance({}, off), 0.1)) ground.off = off;
    return ground;
}

void objBoat::glide() {
    move_ahead();
    const double left_alone = 0.05;  // it stops where its pilot can swim back to it
    coast(!onWater ? 0.04 : human.empty() ? left_alone : 0.01, 0.2);
    make_foam();
    rush_or_grind();
    be_blown();
    const double fades = onWater ? 0.05 : 0.1;
    drift(fades, fades);
}

// Behind the engine and where the bow cuts the water. An engine in the air drives nothing.
void objBoat::make_foam() {
    if (!foamTmr.due(gs, foam_steps)) return;
    const Color water = generation().waterCol;
    const double size = kind->hull.splash, faster = spd * 0.05;
    const auto somewhere = [](Vec2 at) { return at + Vec2{random_range(-8, 8), random_range(-8, 8)}; };

    if (onWater && gt(spd, 1)) {  // two crests that run apart, and white water between them
        const Vec2 behind = rim_point({-0.5 * sprite_width(), 0});
        const double way = spd * foam_steps, width = sprite_height() / 80;
        ef_wake(behind, image_angle, way, width, std::min(0.7, spd * 0.1), water);
        ef_wake(behind, image_angle, way, width * 0.45, std::min(1.0, spd * 0.2), water);
    }

    const Vec2 engine = rim_point({kind->engineAlong * sprite_width(), 0});
    const Vec2 stern = somewhere(rim_point({-0.55 * sprite_width(), 0}));
    if (!floats_at(engine))
        engineDry = 6;
    else if (vmove != 0)
        ef_wsplash<objFadeEfWater>(stern, (0.4 + random(0.2) + faster) * size, c_white, water,
                                   clamp(0.1 + faster, 0, 0.25));

    const Vec2 front = rim_point({kind->hull.bow * sprite_width(), 0}), bow = somewhere(front);
    if (gt(spd, 0) && floats_at(front))
        ef_wsplash<objFadeEfWater>(bow, (0.5 + random(0.2) + faster) * size, c_white, water,
                                   std::min(0.25, 0.1 + faster), polar(spd, image_angle + turnspd * 10));
}

void objBoat::rush_or_grind() {
    const double speed = std::fabs(spd);
    const bool moves = gt(speed, 0.2);
    audio_emitter_position(carEm, x, y);
    if (moves && onWater) {
        rushes.play_on(carEm, snd::water_rush, kind->hull.rush * speed, speed * 0.2);
    } else {
        rushes.stop();
    }
    if (moves && !onWater) {
        if (grinds.silent()) grindPitch = 0.8 + look_random().real(0.4);
        grinds.play_on(carEm, snd::hull_scrape, 0.3 * speed, grindPitch);
        leave_scrape();
    } else {
        grinds.stop();
    }
}

void objBoat::leave_scrape() {
    turnspd -= turnspd * eased(0.05, gs);
    if (!scrapeTmr.due(gs, 2)) return;
    xshake = random_range(-0.2, 0.2) * spd;
    yshake = random_range(-0.2, 0.2) * spd;
    const double half = sprite_height() * 0.5;
    ParticleSystems& air = particle_systems();
    for (int i = 0; i < 3; ++i)
        part_particles_create(air.psBelow, random_near(position(), half), air.types.ptSmoke, 1);
    ef_fade<objFadeEfFloor>(position(), spr::scrape_mark, c_black,
                            {.alpha = 0.25, .angle = image_angle, .start = 100, .disSpd = 0.002});
}

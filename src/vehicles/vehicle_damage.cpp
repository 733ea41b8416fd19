// What hurts a vehicle, how that shows, and how it ends.
#include <algorithm>
#include <cmath>

#include "combat/explosion.h"
#include "economy/item_pickup.h"
#include "effects/blast_look.h"
#include "effects/fade_effects.h"
#include "effects/particle_systems.h"
#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "people/aim.h"
#include "people/danger.h"
#include "people/wanted.h"
#include "players/drops.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "sounds/people.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "vehicles/mech.h"
#include "vehicles/outline.h"
#include "vehicles/vehicle.h"
#include "vehicles/wreck.h"
#include "world/debug_switches.h"
#include "world/game_flow.h"
#include "world/game_speed.h"
#include "world/placement.h"
#include "world/players.h"
#include "world/sfx.h"

void objVehiclePar::lose_health(double damage) {
    hp -= damage;
    if (player >= 0) hud().refresh();
}

// ---- Rammed

// The share of its speed with which somebody strikes: of two who drive the same way the difference.
double objVehiclePar::share_of_blow(const GameObject& by) const {
    const double square = by.hs * by.hs + by.vs * by.vs;
    return eq(square, 0) ? 1 : 1 - clamp((hs * by.hs + vs * by.vs) / square, 0, 1);
}

// Of two that meet the lighter one's speed changes more: its share of the change.
double objVehiclePar::yields_to(const objVehiclePar& other) const {
    const double mass = kind->crashWeightM / weightM, its = other.kind->crashWeightM / other.weightM;
    return its / (mass + its);
}

// Up to this pace a blow leaves no trace: that of traffic, but tanks are never much faster.
static double harmless_pace(const GameObject& by) {
    const objVehiclePar* vehicle = as<objVehiclePar>(&by);
    return vehicle ? std::min(objVehiclePar::harmless, vehicle->kind->maxSpd * 0.9) : objVehiclePar::harmless;
}

// Something drove into it: the blow is the other one's speed. People bounce off.
void objVehiclePar::contact(GameObject& by) {
    io = by;
    if (by.typePar == TypePar::creature || !height_check(*this, by)) return;
    const Vec2 blow = Vec2{by.hs, by.vs} * share_of_blow(by);
    const double strength = point_distance(0, 0, blow.x, blow.y);
    if (gt(strength, 4)) {
        if (le(hp, glassHp())) glass_break();
        alarm_people(position(), 250, nullptr);
    }
    if (gt(by.spd, 2) || gt(spd, 2)) count_crash(by);
    if (!crashHurtTmr.running()) take_blow(by, blow);
    if (gt(by.spd, harmless_pace(by)) || gt(spd, harmless))
        add_dent(nearest_rim(by.position()), (by.typePar == TypePar::fixed ? 0.5 : 0.3) + random(0.1));
    death(by);
}

// After some of them civilians lose their temper, and the police reports who drove into it. Cars that drive
// by themselves nudge each other in every jam: that is no attack. However long two push each other, it is one
// crash.
void objVehiclePar::count_crash(GameObject& by) {
    const bool same = aiCrashOver.running();
    aiCrashOver = 20;
    if (same || aiCrazy.running() || ++aiCrashes <= (police ? 5 : 10)) return;
    const objVehiclePar* car = as<objVehiclePar>(&by);
    if (police && gt(std::fabs(by.spd), 2) && !(car && car->ai)) wanted_add(&by, 0.1, 0.1);
    aiCrazy = police ? 50 : out_of_temper;
    aiCrashes = 0;
}

void objVehiclePar::take_blow(GameObject& by, Vec2 blow) {
    const objVehiclePar* rammer = as<objVehiclePar>(&by);
    if (rammer) blow = blow * rammer->kind->crashWeightM;
    double strength = point_distance(0, 0, blow.x, blow.y);
    if (const objMech* mech = dashing_mech(by)) {
        strength = 20;
        if (rammed.dashThrows) blow = polar(strength, mech->dashDir);
    }
    // What has just run into it has lost some of its speed already.
    const double pace = std::max(strength, std::fabs(by.spd) * share_of_blow(by));
    const bool on_purpose = rammer && rammer->aiDriveState == Drive::charge;
    if (on_purpose || gt(pace, harmless_pace(by))) lose_health(strength * rammed.hurts);
    crashHurtTmr = 5;
    const double yields = rammer ? yields_to(*rammer) : weightM;
    hsadd += blow.x * rammed.pushes * yields;
    vsadd += blow.y * rammed.pushes * yields;
    // By how far from the middle they met: bumper to bumper both go straight on.
    constexpr double corner = 30;
    const Vec2 from = by.position() - position();
    const double turn =
        clamp((from.y * blow.x - from.x * blow.y) / corner, -strength, strength) * 0.5 * weightM;
    spin += turn;
    by.spin += turn;
    spd *= 1 - rammed.slows;
}

// ---- Shots, blasts

void objVehiclePar::hurt(GameObject& by) {
    io = by;
    GameObject* attacker = get(by.shooter);
    if (attacker == this) return;
    shake_obj(*this, 6, 1);
    lose_health(by.dmg);

    // A blast throws it away from its middle, a shot along its way.
    Vec2 push{by.hs, by.vs};
    double turn = point_distance(0, 0, push.x, push.y), strength = by.dmg * 0.005 * weightM;
    if (by.explosion) {
        turn = 30 / std::max(1.0, point_distance(by.position(), position()));
        push = polar(turn, point_direction(by.position(), position()));
        strength *= 30;
        glass_break();
    } else {
        sfx_play(x, y, snd::metal_hit, 0.8, 0.8 + random(0.6));
    }
    const bool stray = is_stray_shot(by, *this);
    if (police && attacker && attacker->player >= 0 && !stray && choose(false, true)) hunt(*this, *attacker);
    if (police && kind->turret.shoot && by.explosion && attacker && choose(false, false, true))
        hunt(*this, *attacker);
    if (aiDriveState != Drive::race && !police && !syndi && player < 0 && irandom(6) == 0)
        for (int place = humans() - 1; place >= kind->aiEjectStay; --place)
            get_out_frightened(place, attacker ? *attacker : by);
    if (le(hp, glassHp())) glass_break();
    hsadd += push.x * strength;
    vsadd += push.y * strength;
    spin += choose(turn, -turn) * strength;

    if (igniter.empty() && !stray) igniter = attacker;
    if (!police)
        aiCrazy = 1000;
    else if (active && !stray)
        wanted_add(attacker, 0, 1);
    add_dent(nearest_rim(by.position()), (0.2 + random(0.1)) * (by.explosion ? 3 : 1));
    death(by);
    by.impact();
    by.death(*this);
}

// ---- Glass, dents

// Once, until it is repaired.
void objVehiclePar::glass_break() {
    if (glassBroken) return;
    glassBroken = true;
    windowCol = kind->brokenCol;
    sfx_play(x, y, choose(snd::glass_break_1, snd::glass_break_2), 0.8, 0.7 + random(0.6));
    const Rect box = bbox();
    for (int i = 0; i < 15; ++i) {
        const Vec2 at{random_range(box.left, box.right), random_range(box.top, box.bottom)};
        const Vec2 way = polar(2 + random(5), point_direction(position(), at));
        ef_fade<objFadeEfGround>(at, spr::fx_glass, c_white,
                                 {.frame = static_cast<double>(irandom(2)),
                                  .alpha = 0.9,
                                  .angle = random(360),
                                  .size = 0.5,
                                  .growth = -0.01 - random(0.01),
                                  .speed = way,
                                  .speedM = 0.9,
                                  .spin = choose(45.0, -45.0),
                                  .spinM = 0.98,
                                  .start = 2 + random(3),
                                  .disSpd = 0.01 + random(0.01)});
    }
}

Vec2 objVehiclePar::rim_point(Vec2 own) const { return position() + rot_cord(own.x, own.y, image_angle); }

// Of the painted body: bare metal takes no dents.
Vec2 objVehiclePar::nearest_rim(Vec2 to) const {
    Vec2 nearest = position();
    double best = -1;
    for (const Vec2 own : outline_of(sprite_index, drawnSize, kind->chassiInd)) {
        const Vec2 at = rim_point(own);
        const double distance = point_distance(at, to);
        if (best >= 0 && distance >= best) continue;
        nearest = at;
        best = distance;
    }
    return nearest;
}

void objVehiclePar::add_dent(Vec2 at, double size) {
    constexpr std::size_t most = 50;
    const Vec2 away = at - position();
    if (dents.size() == most) {
        dents.erase(dents.begin());
        repaint = true;
    }
    dents.push_back({rot_cord(away.x, away.y, -image_angle), static_cast<double>(irandom(2)), size,
                     random(360), 0.7 + random(0.1)});
    ++new_dents;
}

void objVehiclePar::smooth_dents() {
    dents.clear();
    repaint = true;
}

// ---- Fire

void objVehiclePar::smoke_and_burn() {
    if (gt(hp, burnHp())) burns.stop();  // somebody repaired it
    if (gt(hp, smokeHp())) return;
    const Vec2 engine = rim_point({sprite_width() * kind->engineAlong, 0});
    ParticleSystems& air = particle_systems();
    constexpr double roofs = 4;  // who flies higher would hide what rises below him
    ParticleSystem& layer = gt(z, roofs) ? air.psAbove : air.psMid;
    const auto puff = [&](const ParticleType& type, double spread) {
        part_particles_create(layer, random_near(engine, spread), type, air.moved);
    };
    puff(air.types.ptSmoke, 10);
    if (billowTmr.due(gs, 6)) billow(engine, 0.7);
    if (gt(hp, burnHp())) return;

    if (aiDriveState != Drive::race && is_down()) jump_out();
    burns.play_on(carEm, snd::burn_loop);
    if (!exploDanger) alarm_people(position(), 400, get(igniter));
    exploDanger = true;
    if (carries_players() && !keep_text(fireWarning))
        fireWarning = show_warning(*this, "It burns: get out!", c_white);
    hp -= gs * 0.04;
    puff(air.types.ptFire, 8);
    death(*this);
}

// Sooner or later everybody leaves a burning vehicle.
void objVehiclePar::jump_out() {
    for (int place = humans() - 1; place >= 0; --place)
        if (irandom(2) == 0) get_out_frightened(place, *this);
}

// Officers come back later, all others run from the danger: this vehicle, or who shoots at it. Players keep
// their seats, also while they are driven.
void objVehiclePar::get_out_frightened(int place, const GameObject& danger) {
    if (human[static_cast<std::size_t>(place)].record.player >= 0) return;
    objHuman& person = vehicle_human_exit(*this, place);
    if (police) {
        person.returnVeh = *this;
        return;
    }
    sfx_play(x, y, choose(snd::scream_1, snd::scream_2, snd::scream_3, snd::scream_4), 1, 0.8 + random(0.6),
             {250, 1000});
    flee_from(person, danger.position(), 500, 400);
    if (&danger == this || choose(false, true)) return;
    const double force = 0.7 + random(0.5);
    person.knock_down(point_direction(position(), person.boarding().out), 5 * force, 10 * force);
}

// Everybody at once. Players get out, but don't run.
void objVehiclePar::occupants_flee(bool players_too) {
    for (int place = 0, left = humans(); left > 0; --left) {
        const bool played = human[static_cast<std::size_t>(place)].record.player >= 0;
        if (!played)
            get_out_frightened(place, *this);
        else if (players_too)
            vehicle_human_exit(*this, place);
        else
            ++place;
    }
}

// ---- End

// Whoever is out of health blows up a moment later, and only once.
void objVehiclePar::death(GameObject& by) {
    io = by;
    if (gt(hp, 0)) return;
    hp = 0;
    if (alarm(explode_now) < 0) set_alarm(explode_now, (10 + random(10)) / game_speed().gsDef);
}

void objVehiclePar::explode_vehicle() {
    sfx_play(x, y, snd::vehicle_explode, 1, 0.8 + random(0.4), {500, 2500});
    GameObject* culprit = get(igniter);
    alarm_people(position(), 1500, culprit);
    if (police) wanted_add(culprit, 0.2, 1);
    if (culprit && culprit->player >= 0) stat_add(Stat::carsDestroyed, 1, culprit->player);

    dmg = 20;
    shooter = nullptr;
    // The blast decides over who sits outside, and over friends, who would wait for the others.
    const bool friends_get_out = players().count > 1 && is_down() && aiDriveState != Drive::start;
    for (int place = humans() - 1; place >= 0; --place) {
        const Occupant& one = human[static_cast<std::size_t>(place)];
        if (!one.rider.empty() || (friends_get_out && one.record.player >= 0)) leave_seat(*this, place);
    }
    explode(*this, 1);
    ef_scrap(position(), 5);
    const double size = clamp(sprite_width() / 105, 0.8, 1.6);  // beside a car
    ef_explode(position(), {size, size});
    leave_wreck();
    for (Occupant& one : human)
        if (one.record.player >= 0 && debug_switches().mortal) {
            leave_belongings(one.record, one.record.player, position());
            game_flow().lastEnd = "Blown up at the wheel";
        }

    if (carries_players() && !debug_switches().mortal) {
        for (int place = humans() - 1; place >= 0; --place)
            if (human[static_cast<std::size_t>(place)].record.player >= 0) vehicle_human_exit(*this, place);
        if (aiDriveState == Drive::start) players_arrived();
    }

    const int tools = choose(1, 2);
    const double first = random(360);
    for (int i = 0; i < tools; ++i)
        drop<Resource::itmTools>(position() + polar(32, first + i * 360.0 / tools));
    instance_destroy(*this);
}

// However it ends: who sits on it goes with it, but for players.
void objVehiclePar::destroy() {
    for (int place = humans() - 1; place >= 0; --place) {
        objHuman* rider = get_alive(human[static_cast<std::size_t>(place)].rider);
        if (!rider) continue;
        if (rider->by_ai())
            instance_destroy(*rider);
        else
            leave_seat(*this, place);
    }
}

void objVehiclePar::leave_wreck() {
    auto& wreck = instance_create<objCarWreck>(x, y);
    wreck.sprite_index = sprite_index;
    wreck.image_index = kind->chassiInd + 1;
    wreck.image_angle = image_angle;
    wreck.image_blend = image_blend;
    wreck.hsadd = hs + random_range(-4, 4);
    wreck.vsadd = vs + random_range(-4, 4);
    wreck.spin = (4 + random(8)) * choose(1, -1);
}

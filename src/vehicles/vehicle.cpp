/*
 * Sets a vehicle up from its kind and then runs it step by step. In a step it finds out what
 * ground it is on, lets drive turn the wishes of a player or the AI into hmove and vmove, moves,
 * and only then seats the crew, shines and aims. Siren and horn share the emitter carEm, and the
 * lamps are pushed to the shared light lists anew in each step. The picture of a dented body is
 * kept from one drawing to the next and changed only when it must be.
 */
#include "vehicles/vehicle.h"

#include <algorithm>
#include <span>

#include "effects/lights.h"
#include "effects/look.h"
#include "effects/world_view.h"
#include "engine/draw.h"
#include "environment/plants.h"
#include "people/wanted.h"
#include "players/controls.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "sounds/people.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "world/day_clock.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/grid.h"
#include "world/sfx.h"
#include "world/weather.h"

// ---- Set-up

void objVehiclePar::create() {
    objAllPar::create();
    gs_init(*this);
    typeObj = TypeObj::vehicle;
    typePar = TypePar::solid;
    typeAiTarget = true;
    active = false;
    canRepair = true;
    layerDisM = 0.13;
    cam.aheadSpdM = 1.2;
    aimA = 0;
    image_speed = 0;
    depth = -9999;
    carEm = audio_emitter_create({200, 1500});
    dress(*choose(&car_adel, &car_vengine, &car_vann, &car_lorry));
}

void objVehiclePar::dress(const VehicleKind& as) {
    kind = &as;
    sprite_index = mask_index = chassiSpr = as.body;
    bottomSpr = as.bottom ? as.bottom : as.body;
    bottomInd = as.bottomInd;
    image_index = as.chassiInd;
    image_xscale = image_yscale = bodySize;
    image_blend = as.paint.mix();
    windowCol = as.windowCol;
    team = as.team;
    doorsLocked = as.doorsLocked;
    typeJumpOver = as.typeJumpOver;
    weightM = as.weightM;
    maxSpdA = as.maxSpd;
    maxHumans = as.maxHumans;
    seat = as.seats;
    door = as.doors;
    // A kind gives door places as shares of the body, and they become pixels here: 0.25 along a
    // body 200 wide is 50. The kind itself stays as it is, since other vehicles may wear it too.
    for (Door& one : door) {
        one.along *= sprite_get_width(as.body);
        one.across *= sprite_get_height(as.body);
    }
    // With maxHpM at 1.5 this is 90, which puts glassHp and smokeHp at 45 and burnHp at 18.
    hp = maxHp = 60 * as.maxHpM;
    smooth_dents();
    glassBroken = false;
}

void objVehiclePar::on_alarm(int number) {
    switch (number) {
        case explode_now:
            explode_vehicle();
            break;
        case close_menu:
            close_menus(*this);
            break;
        case give_back_speed: {  // of what it broke on its way
            // Adds readd to the present motion and keeps only the length, not the direction: 3
            // ahead and 4 sideways make 5 ahead. Clearing readd keeps it from being given back
            // twice.
            const Vec2 way = polar(spd, dir) + readd;
            spd = point_distance(0, 0, way.x, way.y);
            readd = {};
            break;
        }
    }
}

void objVehiclePar::feed_hud(PlayerHud& panel) {
    panel.hudHpP = hp / maxHp;
    panel.hudSpdP = clamp(spd / kind->maxSpd, 0, 1);
    // Who sits outside can fall before it does.
    for (const Occupant& one : human) {
        objHuman* rider = get(one.rider);
        if (!rider || rider->by_ai() || rider->player != panel.slot) continue;
        // Put aside first, since the rider's own feed_hud gets the same panel. The lower share
        // wins: vehicle 0.7 and rider 0.4 show 0.4, with ofVehicle false.
        const double health = panel.hudHpP;
        rider->feed_hud(panel);
        panel.ofVehicle = lt(health, panel.hudHpP);
        panel.hudHpP = std::min(panel.hudHpP, health);
    }
}

// ---- One step

void objVehiclePar::step() {
    gs_step_driven(*this);
    hmove = vmove = 0;
    meet_ground();
    // The ground can be the end of it, as can drive below, and nothing may touch it after that.
    if (!instance_alive(*this)) return;
    count_down();
    if (active) {
        drive();
        if (!instance_alive(*this)) return;
    } else {
        fall_silent();
    }
    move();
    // After move, so that the crew sits where the vehicle is now, not where it was a step ago.
    seat_update(*this, turnspd);
    shine();
    stay_in_bush(*this, carEm, rustles);
    smoke_and_burn();
    const bool on_duty = ai || police || syndi || aiDriveState == Drive::ambu;
    if (borderDest && on_duty && world_view().is_far_from(position()) && !carries_players())
        return instance_destroy(*this);
    aim_gun();
}

void objVehiclePar::drive() {
    run_sirens();
    sound_horn();
    maxSpdA = kind->maxSpd;
    enter_syndicate_ground(*this);
    handbrake = false;
    sound_engine();
    moveM += (1 - moveM) * eased(0.2, gs);
    if (player >= 0)
        follow_controls();
    else if (debug_switches().aiCars)
        ai_car(*this);
    // Comes after the controls, which it overrules. Only the wishes are wiped: obey_controls still
    // runs, and the speed is not reset here.
    if (controlFreeze.holds(gs) || is_held(player))  // or a friend sleeps, and the screen is black
        hmove = vmove = 0;
    obey_controls();
}

void objVehiclePar::count_down() {
    for (Countdown* timer : {&crashHurtTmr, &aiCrashOver, &justDecaled, &complaint.tmr, &aiCrazy,
                             &breakLightA, &shootCool, &gunFlash})
        timer->count(gs);
    stands = lt(std::fabs(spd), 0.5) ? stands + gs : 0;
    syndiEnemy.count(gs);
    cover.step(gs);
}

// ---- Sounds

// The engine hums while somebody is inside. Under load a second sound rises with the speed. Strangers are
// softer, or they bury the street; rain covers them further, most of all who waits or is far away.
void objVehiclePar::sound_engine() {
    audio_emitter_position(carEm, x, y);
    const bool ours = carries_players();
    // At speed 3 the load is 0.3, from 10 on it is 1. The share of strangers falls from 0.55 in
    // the dry to 0.3 at rainA 1, and their reach from 1500 to 600. Their hum drops from 0.2 * 0.55
    // = 0.11 to 0.05 * 0.3 = 0.015, against 0.15 with players aboard.
    const double load = std::min(1.0, std::fabs(spd) * 0.1), covered = ours ? 0 : weather().rainA,
                 share = ours ? 0.75 : 0.55 - 0.25 * covered;
    const Falloff reach{200, 1500 - 900 * covered};
    pulls.play_at(position(), reach, kind->gasSound, std::min(0.5, load) * kind->gasSndM * share, revs(load));
    if (!human.empty()) idles.play_at(position(), reach, kind->engineSound, (0.2 - 0.15 * covered) * share);
}

// One siren for a while, then the other. Two beams turn round it, one against the other.
void objVehiclePar::run_sirens() {
    if (player < 0 && !human.empty() && (!target.empty() || gt(aiHunt.search, 0))) sirens = true;
    if (!sirens) return siren.loop.stop();
    const Lights::Beacon beacon = lights().beacon(position());
    double turn = image_angle + beacon.turn;
    for (const Color colour : {kind->sirenCol1, kind->sirenCol2}) {
        const Vec2 lamp = position() + polar(25, turn), side = position() + polar(75, turn);
        if (beacon.far) {
            lights().light.push_back({spr::light_cone, 0, side.x, side.y, 1.3, 1.5, turn, colour, 0.1});
            lights().beams.push_back({spr::light_cone, 0, lamp.x, lamp.y, 1.7, 1.9, turn, colour, 1});
        }
        lights().light.push_back({spr::light_soft, 0, side.x, side.y, 0.5, 0.5, 0, colour, 0.12});
        turn += 180;
    }
    if (siren.tmr.due(gs, 300)) siren.second = !siren.second;
    siren.loop.play_on(carEm, siren.second ? kind->sirenSnd2 : kind->sirenSnd1, 1, honk.pitch);
}

// Only one of those who wait for players answers a horn: a taxi's customer, who else has something to say to
// it, or the nearest.
objHuman* objVehiclePar::who_hears_horn() {
    if (player < 0 || !is_down()) return nullptr;  // from up there nobody knows whom it means
    constexpr double heard = 400;
    objHuman* best = nullptr;
    std::pair<int, double> least;
    for (objHuman& person : collision_circle_list<objHuman>(x, y, heard)) {
        if (person.quest == QuestKind::none || person.off_its_feet()) continue;
        const bool answers = *horn_deed(person, *this), rides = person.quest == QuestKind::taxi;
        // Pairs compare the class first and the distance second: a taxi customer who answers at
        // 350 is (0, 350) and beats another who answers at 50, (1, 50). Those without an answer
        // rank 2, yet one of them is returned when nobody better is near.
        const std::pair rank(!answers ? 2 : !rides, point_distance(position(), person.position()));
        if (best && rank >= least) continue;
        best = &person;
        least = rank;
    }
    return best;
}

// The alarm outlasts one step, and sound_horn calls again in each, so the giver keeps its honker
// until shortly after the horn falls silent.
void objVehiclePar::call(objHuman& giver) {
    giver.honker = *this;
    giver.set_alarm(objHuman::forget_horn, 2);
}

void objVehiclePar::sound_horn() {
    if (!honk.left.holds(gs)) {
        honk.answered = nullptr;
        return honk.loop.stop();
    }
    if (objHuman* giver = honk.answered.empty() ? who_hears_horn() : get(honk.answered)) {
        // Whoever has an answer is kept until the horn ends. One without is called but not kept,
        // so the next step searches afresh.
        if (*horn_deed(*giver, *this)) honk.answered = giver;
        call(*giver);
    }
    honk.loop.play_on(carEm, snd::horn, 0.8, honk.pitch);
}

void objVehiclePar::fall_silent() {
    sirens = handbrake = false;
    for (Loop* loop : {&idles, &pulls, &siren.loop, &squeals, &honk.loop}) loop->stop();
}

SoundId objVehiclePar::choose_complaint() {
    constexpr SoundId all[] = {snd::driver_angry_1, snd::driver_angry_2, snd::driver_angry_3,
                               snd::driver_angry_4, snd::driver_angry_5, snd::driver_angry_6};
    // 5 is the last index of the six sounds, so a longer list needs a larger number here.
    // Complaint asks once, when the vehicle is built, so its driver keeps one voice.
    return all[irandom(5)];
}

void objVehiclePar::sound_impatient() {
    honk.left = choose(30, 8);
    if (honk.left.steps() < 10 && choose(false, true)) complain();
}

void objVehiclePar::complain() {
    sfx_play(x, y, complaint.snd, 0.6, complaint.pitch + random_range(-0.1, 0.1), {150, 1000});
    complaint.tmr = 20;
}

// ---- Lights

// High walls stop its headlights: the share of their way that they get.
double objVehiclePar::lamp_reach() const {
    constexpr double whole = 400;
    if (!is_down()) return 1;
    const auto is_clear = [this](double share) {
        const Vec2 end = position() + polar(sprite_width() / 2 + share * whole, image_angle);
        return !collision_line_blocker<objObstaclePar>(
            x, y, end.x, end.y, {.exact = false},
            [](const objAllPar& one) { return one.typeObj == TypeObj::wall; });
    };
    if (is_clear(1)) return 1;
    // Feels its way out in ever smaller pieces. With a wall at 0.7 of the way, 0.5 is clear, 0.75
    // is not, 0.625 and 0.685 are, 0.715 is not, so 0.685 comes back.
    double reach = 0;
    for (const double half : {0.5, 0.25, 0.125, 0.06, 0.03})
        if (is_clear(reach + half)) reach += half;
    return std::max(reach, 0.15);
}

void objVehiclePar::shine() {
    if (!active) return;
    const auto lamp = [this](double ahead, double turn, double xs, double ys, Color colour, double alpha) {
        const Vec2 at = position() + polar(sprite_width() * ahead, image_angle + turn);
        lights().light.push_back({spr::light_cone, 0, at.x, at.y, xs, ys, image_angle + turn, colour, alpha});
    };
    const double dark = day_clock().lamps_on();
    const double far = 1.5 + std::min(1.5, z / 10);  // from above it reaches on
    // In full dark the beam is 1.4 long on a clear way and 1.4 * 0.15 = 0.21 right before a wall.
    // By day it is 1, and the search for walls is spared.
    const double reach = dark > 0 ? lerp(1, 1.4 * lamp_reach(), dark) : 1;
    lamp(0.55, 0, far * reach, far, make_colour_rgb(255, 255, 200), lerp(lampByDay, 0.5, dark));
    if (dark > 0) lamp(0.5, 180, 0.35, 0.7, c_red, 0.07 * dark);
    if (breakLightA.running()) lamp(0.5, 180, 0.6, 1, c_red, 0.18);
}

// ---- Gun

Vec2 objVehiclePar::gun_pivot() const {
    return position() + polar(kind->turret.dis, kind->turret.dir + image_angle) + Vec2{xshake, yshake};
}

// Its crew fires at whatever it goes for, as soon as nobody stands between.
void objVehiclePar::aim_gun() {
    const Turret& gun = kind->turret;
    if (!gun.shoot) return;
    // aimDirA closes a share of the gap to aimDir, but muzzle and shot go by aimDir itself, so the
    // turret can lag behind the shot.
    aimDirA += angle_difference(aimDir, aimDirA) * eased(gun.turnRate, gs);
    const Vec2 muzzle = gun_pivot() + polar(gun.reach, aimDir);
    shoot1 = muzzle;

    const GameObject* prey = get(target);
    if (!ai || !prey || angle_difference(aimDir, point_direction(position(), prey->position())) >= 11) return;
    const auto in_the_way = [&](const objAllPar& other) {
        return other.typeBCollision && !one_target(other, *prey);
    };
    const bool hunts_player = prey->player >= 0;
    if (hunts_player && !world_view().shows(position())) return;  // he couldn't answer
    if (shootCool.running() ||
        collision_line_blocker<objAllPar>(muzzle.x, muzzle.y, prey->x, prey->y, {}, in_the_way))
        return;
    gun.shoot(*this, muzzle, aimDir);
    // About one shot in three at a player gets past this. Each vehicle with the same target, this
    // one too, then waits 200 to 400 steps.
    if (!hunts_player || irandom(2) > 0) return;
    const double rest = 200 + random(200);  // he gets time to run, from all of them
    for (objVehiclePar& other : instances<objVehiclePar>())
        if (get(other.target) == prey) other.shootCool = rest;
}

// ---- Looks

// Only who has dents has a picture of its own. New ones are added to it; it is painted afresh when some are
// mended or the colour changes.
void objVehiclePar::body_picture() {
    if (dents.empty()) {
        if (is_painted()) picture_ = {};
        return;
    }
    const int width = static_cast<int>(sprite_get_width(chassiSpr) * drawnSize) + 8;
    const int height = static_cast<int>(sprite_get_height(chassiSpr) * drawnSize) + 8;
    if (picture_.width() != width) picture_ = Picture(width, height);
    const bool afresh = !is_painted() || repaint || painted_in != image_blend;
    if (!afresh && new_dents == 0) return;
    surface_set_target(picture_);
    const Vec2 middle{width * 0.5, height * 0.5};
    if (afresh) {
        draw_clear_alpha(c_black, 0);
        draw_sprite_ext(chassiSpr, kind->chassiInd, middle.x, middle.y, drawnSize, drawnSize, 0, image_blend,
                        1);
        // Clearing took the old holes away too, so all dents are cut again.
        new_dents = dents.size();
    }
    gpu_set_blendmode(Blend::subtract);
    // Takes the newest from the end of the list, so new dents must be added at the back. The min
    // covers a list that has become shorter than the count, since last must not ask for more than
    // there is.
    for (const Dent& dent : std::span(dents).last(std::min(new_dents, dents.size())))
        draw_sprite_ext(spr::decal_dent, dent.ind, middle.x + dent.at.x, middle.y + dent.at.y, dent.size,
                        dent.size, dent.angle, c_black, dent.alpha);
    // Blend mode and target hold for whatever is drawn next, so both must be put back before
    // leaving.
    gpu_set_blendmode(Blend::normal);
    surface_reset_target();
    repaint = false;
    new_dents = 0;
    painted_in = image_blend;
}

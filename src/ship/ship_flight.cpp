// One step of the ship: what its player wants, how it flies, what it runs into, and how it comes down.
#include <algorithm>
#include <cmath>
#include <utility>

#include "effects/fade_effects.h"
#include "effects/lights.h"
#include "effects/particle_systems.h"
#include "engine/input.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "ship/ship.h"
#include "sounds/ship.h"
#include "sounds/vehicles.h"
#include "sprites/effects.h"
#include "sprites/vehicles.h"
#include "vehicles/outline.h"
#include "vehicles/wreck.h"
#include "world/debug_switches.h"
#include "world/game_speed.h"
#include "world/generation.h"
#include "world/placement.h"
#include "world/sfx.h"
#include "world/shore.h"

namespace {
// Sizes are eased toward and not quite reached, so checks leave a margin of 0.01: landing ends
// below 0.91, and the wait between portals begins above 1.29. Ordinary flight aims at 1.
constexpr double landed_size = 0.9, risen_size = 1.3;
}

void objShip::step() {
    gs_step_driven(*this);
    cola -= cola * eased(0.2, gs);
    // Cleared first, so the rear lamp in shine() burns only if turn_guns() or cruise() has set it
    // again in this step.
    engine_glow = 0;
    audio_emitter_position(shipEm, x, y);
    // A goal between portals takes precedence over flying by hand. A ship that has neither stands
    // still, but its colour still fades and it may still smoke.
    if (flyTo)
        follow_flight();
    else if (active)
        fly();
    image_angle = chassiDir;
    shine();
    smoke();
}

void objShip::fly() {
    recover_energy(gs);
    turrCool.count(gs);
    crashHurtTmr.count(gs);
    shieldSz += (shieldSzDef - shieldSz) * eased(0.2, gs);
    // A hit sets shieldA to 0.9 and it eases back to shieldADef from there. Once the shield is
    // used up it drops to 0 at once.
    shieldA = gt(shield, 0) ? shieldA + (shieldADef - shieldA) * eased(0.2, gs) : 0;
    moveM += (1 - moveM) * eased(0.2, gs);
    enter_syndicate_ground(*this);

    use_controls();
    // After the controls the ship may be gone or bound for a portal. In both cases the rest of the
    // step must not steer or move it.
    if (!instance_alive(*this) || flyTo) return;
    if (land) {
        sink_and_land();
        // release_crew() clears active when the ship has come down. Going on would let thrust and
        // gun effects run on a parked ship.
        if (!active) return;
    } else {
        change_height(1, 32);
        spare_bystanders();
    }
    thrust();
    move();
    turn_guns();
}

// It grows as it rises, and may touch who stands beside it. Friends stay there until it sets off.
void objShip::spare_bystanders() {
    constexpr double in_the_air = 20, slow = 2;
    // The height eases from 8 on the ground toward 32, so the ship counts as rising until it has
    // passed 20. Up to then everybody in the circle is spared, afterwards only people with a
    // player slot, and only at a speed of 2 or less.
    const bool rises = le(height, in_the_air), hovers = le(spd, slow);
    if (!rises && !hovers) return;
    for (objHuman& person : collision_circle_list<objHuman>(x, y, 160))
        if (rises || person.player >= 0) person.justShged = 40;
}

// Closes a share of what is left to the goal, so the change is quick at first and then slows down.
// Callers compare the result with a margin instead of waiting for equality.
void objShip::change_height(double size_goal, double height_goal) {
    size += (size_goal - size) * eased(0.05, gs);
    height += (height_goal - height) * eased(0.05, gs);
}

// ---- Controls

void objShip::use_controls() {
    if (debug_switches().showdebug)
        for (const int row : {0, 1})
            if (keyboard_check_pressed('1' + row)) {
                curTur = row;
                fit_weapons();
            }
    // Passengers come before the pilot, whose own release of the same key is left for the landing
    // check below.
    let_passengers_out();
    control_step(*this, true);
    const bool menu_open = hud()[player].hudMenuG != HudMenu::none;
    // Once set, land holds over the following steps until stand_still() clears it, so one release
    // of the key is enough to bring the ship down.
    if (!menu_open && take_release(player, Control::action)) land = true;

    boostAdd = 0;
    // Boost needs a direction to push in and stops while overCharge runs. It lifts the top speed
    // in thrust() from 8 to 13, and its cost is scaled by gs so that it doesn't depend on the pace
    // of the game.
    if (control_held(player, Control::boost) && steers() && !overCharge.running()) {
        boostAdd = 5;
        use_energy(0.3 * gs, 2);
    }
    if (control_held(player, Control::shoot1)) rep_ebullet(*this, *this);
    // Holding charges the turret step by step, and the release fires whatever level it has
    // reached.
    if (control_held(player, Control::shoot2)) work_turret(false);
    if (control_released(player, Control::shoot2)) work_turret(true);
    if (!menu_open && control_pressed(player, Control::action)) act_around(*this, ActionKind::use, 0.5);
}

// Each axis on its own: against its way it may always push.
void objShip::thrust() {
    const double top = 8 + boostAdd, push = (gt(boostAdd, 0) ? 0.6 : 0.3) * gs;
    const auto accelerate = [&](double& speed, double steer) {
        // At top speed an axis takes no more push forward, but still takes push backward, so the
        // ship can brake and turn round.
        if (lt(std::fabs(speed), top) || sign(steer) != sign(speed)) speed += steer * push;
    };
    accelerate(hs, hmove);
    accelerate(vs, vmove);
    spd = point_distance(0, 0, hs, vs);
    // Both axes may be below the top while their sum is above it. With a top of 8, speeds of 8 and
    // 6 make 10, and both are scaled by 0.8 to 6.4 and 4.8. When boost ends, this also cuts 13
    // back to 8 in a single step.
    if (gt(spd, top)) {
        hs *= top / spd;
        vs *= top / spd;
        spd = top;
    }
    thrusts.play_on(shipEm, snd::ship_engine, 0.7, clamp(0.4 + spd * 0.06, 0.4, 1));

    constexpr double friction = 0.05;
    // An axis that is steered keeps its speed, the other runs out. Shoves from outside, in hsadd
    // and vsadd, fade in either case and aren't held to the top speed.
    if (hmove == 0) hs -= hs * eased(friction, gs);
    if (vmove == 0) vs -= vs * eased(friction, gs);
    hsadd -= hsadd * eased(friction, gs);
    vsadd -= vsadd * eased(friction, gs);
}

// The hull follows the way, the guns follow the aim.
void objShip::turn_guns() {
    // Without steering the last goal stays, so a ship let go in mid-turn still finishes it.
    if (steers()) chassiDirG = way_steered();
    const auto turn = [this](double& direction, double goal, double rate) {
        direction = wrap_angle(direction + angle_difference(goal, direction) * eased(rate, gs));
    };
    turn(chassiDir, chassiDirG, gt(boostAdd, 0) ? 0.06 : 0.05);
    turn(repDir, aimDir, 0.3);
    aim_rep(*this, repDir);
    turn(turrDir, aimDir, 0.2);

    // Weighted by the steering, so an axis that only drifts adds nothing: a ship that glides at 8
    // without input shows no flame and no glow.
    const double thrust_speed = point_distance(0, 0, hs * hmove, vs * vmove);
    if (engineEfTmr.due(gs, 1)) burn_engine(thrust_speed, particle_systems().psMidA);
    if (gustTmr.due(gs, 5)) blow_ground();
    engine_glow = thrust_speed * 0.1;

    // Taken after move(), so the muzzles fit the new position. Shots are fired from
    // use_controls(), earlier in the step, and so start where the step before left these points.
    const Vec2 left = position() + polar(32 * looming, repDir + 33),
               right = position() + polar(32 * looming, repDir - 33);
    const Vec2 muzzle = position() + polar(80 * looming, turrDir);
    shoot1 = left;
    shoot1b = right;
    shoot2 = muzzle;
}

void objShip::burn_engine(double speed, ParticleSystem& system) {
    // The slot picks the flame below, so a ship without a player must leave before it is used as
    // an index.
    if (player < 0) return;
    const double back = chassiDir + 180;
    // A copy, as direction, speed and life are changed for this one burst and the shared type must
    // keep its own.
    ParticleType flame = particle_types().ptEngineBurst[static_cast<std::size_t>(player)];
    flame.direction = {back, back, 0, 22};
    flame.speed = {speed * 0.3, speed * 0.45, -1, 5};
    flame.life_min = speed * 0.5916;
    flame.life_max = speed * 1.0563;
    const Vec2 at = position() + polar(engine_reach(), back);
    part_particles_create(system, at.x, at.y, flame, gt(boostAdd, 0) ? 3 : 1);
}

// The jets that carry it sweep the ground, and ruffle water.
void objShip::blow_ground() {
    // One random turn serves all four gusts, which keeps them a quarter circle apart while the
    // pattern differs from one time to the next.
    const double turn = look_random().real(360);
    for (int way = 0; way < 360; way += 90) {
        const Vec2 out = polar(1, turn + way), at = position() + out * 56;
        if (is_open_water(at, 0))
            ef_wsplash<objFadeEfWater>(at, 0.6, c_white, generation().waterCol, 0.3, out * 2);
        else
            ef_blown_dust(at, out * 5, 0.5, 0.25);
    }
}

// Measured on chassi and not on sprite_index, which is empty between portals while the engine
// still burns.
double objShip::engine_reach() const { return sprite_get_width(chassi) * 0.4 * looming; }

// ---- On its way

namespace {
// Creatures are run over, and mechs walk below it. What it stands in already, as after a flight, lets it out.
objAllPar* solid_at(const objShip& ship, Vec2 at) {
    for (objAllPar& other : ship.instance_place_list<objAllPar>(at.x, at.y))
        if (stops_machines(other) && other.typeObj != TypeObj::mech &&
            !ship.place_meeting(ship.x, ship.y, other))
            return &other;
    return nullptr;
}
}  // namespace

// Gives what stopped it.
objAllPar* objShip::move_along(Vec2 way) {
    if (way == Vec2{}) return nullptr;
    const Vec2 goal = position() + way;
    objAllPar* met = solid_at(*this, goal);
    if (!met) {
        x = goal.x;
        y = goal.y;
        return nullptr;
    }
    // Before it counts as stopped, the ship tries to slip past the obstacle. The obstacle is
    // reported only if that fails too, so a grazed corner causes no crash.
    return slip_past(*this, way, [this](Vec2 at) { return !solid_at(*this, at); }) ? nullptr : met;
}

void objShip::move() {
    const Vec2 way = Vec2{hs + hsadd, vs + vsadd} * (moveM * gs);
    // The axes move one after the other, so a wall ahead in x leaves the way in y open and the
    // ship slides along it.
    objAllPar* across = move_along({way.x, 0});
    objAllPar* down = move_along({0, way.y});
    const Vec2 blocked{across ? hs : 0, down ? vs : 0};
    // Only the ship's own speed counts, not shoves. At 1 or less it just rests against the
    // obstacle, without contact, noise or sparks.
    if (gt(std::fabs(blocked.x), 1) || gt(std::fabs(blocked.y), 1)) crash(across, down, blocked);
}

void objShip::crash(objAllPar* across, objAllPar* down, Vec2 blocked) {
    // Held as Refs and looked up one by one, because the contact with the first may remove the
    // second.
    for (const Ref<objAllPar> met : {Ref<objAllPar>(across), Ref<objAllPar>(down)})
        if (objAllPar* other = get(met)) other->contact(*this);
    sfx_play(x, y, lt(spd, 5) ? snd::crash_light : snd::crash_heavy,
             std::min(0.8, spd * 0.5) * crashes.gain(), 0.8 + random(0.4) - spd * 0.02, {300, 1000});
    if (across) hs = 0;
    if (down) vs = 0;
    // The timer holds back the sparks alone. Contact, sound and the loss of speed above happen in
    // every crash.
    if (crashHurtTmr.running()) return;
    crashHurtTmr = 5 + irandom(5);
    spark_along_rim(*this, blocked);
}

void objShip::touch(objAllPar& other) {
    // Mechs walk below the ship, as in solid_at(), so it isn't pushed away from them but still
    // makes contact.
    if (other.typeObj != TypeObj::mech) move_outside_ev(*this, other, 64, 8, 4, {.creatures = true});
    other.contact(*this);
}

// ---- Landing

void objShip::sink_and_land() {
    // Overrides what control_step() read, so thrust() adds no push and its friction slows both
    // axes on top of the braking here.
    hmove = vmove = 0;
    hs -= hs * eased(0.1, gs);
    vs -= vs * eased(0.1, gs);
    change_height(landed_size, 8);
    if (lt(size, landed_size + 0.01)) release_crew();
}

void objShip::stand_still() {
    // Brings back sprite, mask and level if the ship was between portals, and otherwise does
    // nothing. The exact size and height are set below because easing only comes near them.
    end_flight();
    drop_charge();
    active = land = false;
    hs = vs = hsadd = vsadd = 0;
    size = landed_size;
    height = 8;
}

// Where mechs walk out.
Vec2 objShip::hatch() const { return position() + polar(sprite_width() * 0.72 * looming, chassiDir); }

// The first mech walks out with the first person in it. So does every mech that has somebody inside, and all
// others go on foot. Empty mechs stay aboard: their players are elsewhere.
void objShip::release_crew() {
    // Has to come before hatch(), which uses the width of the ship's sprite: that is empty until
    // the flight has ended.
    stand_still();
    const Vec2 ahead = hatch();
    // The list is taken out whole, so that mechs which stay can be put back into the ship's own
    // list during the loop.
    std::vector<MechRecord> bays = std::exchange(mech, {});
    if (!bays.empty() && bays.front().human.empty()) board(bays.front());
    for (const MechRecord& one : bays) {
        if (one.human.empty())
            mech.push_back(one);
        else
            release_mech(*this, one, ahead);
    }
    while (!human.empty()) vehicle_human_exit(*this, 0);
}

// Each by the own key, in flight, too. Only the pilot lands.
void objShip::let_passengers_out() {
    const auto wants_out = [this](int slot) {
        // The key is asked last, so neither an empty slot nor the pilot uses up a release here.
        return slot >= 0 && slot != player && take_release(slot, Control::action);
    };
    // Backwards, because an exit takes its entry out of the list and would shift those still to be
    // checked.
    for (int place = humans() - 1; place >= 0; --place)
        if (wants_out(human[static_cast<std::size_t>(place)].record.player)) vehicle_human_exit(*this, place);
    for (std::size_t place = mech.size(); place-- > 0;) {
        if (mech[place].human.empty() || !wants_out(mech[place].player)) continue;
        // Copied before the erase, which would leave a reference to the entry dangling.
        const MechRecord one = mech[place];
        mech.erase(mech.begin() + static_cast<std::ptrdiff_t>(place));
        release_mech(*this, one, hatch());
    }
}

// Moves the first person aboard into the mech, along with the player slot. It overwrites whoever
// is inside, so callers check that the mech is empty. With nobody left aboard the mech stays as it
// was.
void objShip::board(MechRecord& one) {
    if (human.empty()) return;
    one.human = {human.front().record};
    one.player = human.front().record.player;
    forget_occupant(*this, 0);
}

// ---- Between portals

void objShip::fly_to(Vec2 goal) {
    if (flyTo) return;
    flyTo = goal;
    // follow_flight() marks every ship when one group departs, even those that stay behind. A mark
    // left from then would send this one off before it has risen.
    all_ready = false;
    // The turret isn't worked between portals, so a charge begun before would hang on with its
    // glow or wall.
    drop_charge();
    sprite_index = mask_index = SpriteId();  // it touches nothing up there
}

void objShip::follow_flight() {
    level = Level::top;
    hs = vs = 0;
    change_height(risen_size, 96);
    if (all_ready) return cruise();

    chassiDirG = point_direction(position(), *flyTo);
    chassiDir += angle_difference(chassiDirG, chassiDir) * eased(0.05, gs);
    // Until it has nearly risen the ship doesn't report, and so the other players keep waiting for
    // it.
    if (le(size, risen_size - 0.01)) return;
    report_ready(true);
    const auto waits = [](const Player& one) {  // nobody waits for who has fallen
        // The distance from the first player is the slot, which is also the index into the hud.
        return !one.lives() || hud()[static_cast<int>(&one - players().begin())].flyReady;
    };
    // The last ship to be ready releases all of them together. Until then a press of the action
    // key calls this one's flight off.
    if (std::all_of(players().begin(), players().end(), waits))
        for (objShip& ship : instances<objShip>()) ship.all_ready = true;
    else if (take_press(player, Control::action))
        end_flight();
}

// Fast, but for the last part of the way.
void objShip::cruise() {
    const double left = point_distance(position(), *flyTo);
    if (left < 300)
        flySpd += (8 - flySpd) * eased(0.2, gs);
    else
        flySpd += (32 - flySpd) * eased(0.1, gs);
    burn_engine(flySpd, particle_systems().psMid);
    engine_glow = flySpd * 0.1;
    // Capped by the distance left, so a fast step can't carry the ship beyond its goal.
    const Vec2 way = polar(std::min(left, flySpd * gs), point_direction(position(), *flyTo));
    x += way.x;
    y += way.y;
    // left is the distance before this step. At 8 and normal pace, 11 left becomes 3, which is
    // near enough to stop.
    if (left < flySpd + 4) end_flight();
}

void objShip::end_flight() {
    // Landing and death call this without knowing whether a flight is on. The check keeps them
    // from resetting level and mask of a ship that isn't between portals.
    if (!flyTo) return;
    flyTo.reset();
    all_ready = false;
    report_ready(false);
    sprite_index = chassi;
    mask_index = spr::mask_circle;
    level = Level::mid;
}

// For everybody aboard.
void objShip::report_ready(bool ready) {
    for (int slot = 0; slot < players().count; ++slot)
        if (get(players()[slot].obj) == this) hud()[slot].flyReady = ready;
}

// ---- Lights and smoke

void objShip::shine() {
    if (!active) return;
    const auto lamp = [this](Vec2 at, double turn, double xs, double ys, Color colour, double alpha) {
        lights().light.push_back(
            {spr::light_cone, 0, x + at.x, y + at.y, xs, ys, chassiDir + turn, colour, alpha});
    };
    lamp(polar(sprite_get_width(chassi) * 0.5, chassiDir), 0, 2, 2, chassicol2, 0.5);
    if (gt(engine_glow, 0))
        lamp(polar(engine_reach() * 0.5, chassiDir + 180), 180, 0.8, 1, chassicol1, 0.3 * engine_glow);
}

void objShip::smoke() {
    // Smoke starts at 30% of maxHp, so at 30 of 100. Thin smoke and the rarer billows run on
    // timers of their own but share one scattered point near the engine.
    if (gt(hp, maxHp * 0.3)) return;
    const Vec2 engine = position() + polar(engine_reach() * 0.5, chassiDir + 180);
    const Vec2 at = engine + Vec2{random_range(-10, 10), random_range(-10, 10)};
    ParticleSystems& air = particle_systems();
    if (smokeTmr.due(gs, 1)) part_particles_create(air.psMid, at.x, at.y, air.types.ptSmoke, 1);
    if (billowTmr.due(gs, 4)) billow(at, 0.8);
}

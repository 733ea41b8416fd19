// Getting in, taking over, getting out, and what players do with their controls besides driving.
#include <algorithm>
#include <cmath>

#include "effects/shake.h"
#include "effects/text_boxes.h"
#include "effects/world_view.h"
#include "environment/fence.h"
#include "people/danger.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/controls.h"
#include "players/hud.h"
#include "players/profiles.h"
#include "quests/quests.h"
#include "sounds/vehicles.h"
#include "vehicles/car.h"
#include "vehicles/kinds.h"
#include "vehicles/vehicle.h"
#include "world/game_speed.h"
#include "world/sfx.h"

bool objVehiclePar::is_players() const {
    return player >= 0 || std::ranges::any_of(players(), [this](const Player& one) {
               const objHuman* person = as<objHuman>(get(one.obj));
               return person && get(person->boarding().enterVeh) == this;
           });
}

// Nobody gets in through what stands between him and the vehicle. A garage stands round both.
static bool is_fenced_off(const objVehiclePar& vehicle, const objHuman& person) {
    return person.collision_line_blocker<objAllPar>(
        person.x, person.y, vehicle.x, vehicle.y, {}, [&vehicle](const objAllPar& one) {
            const bool bars = is_fence(one) || one.typeObj == TypeObj::wall || one.typeObj == TypeObj::build;
            return bars && !vehicle.place_meeting(vehicle.x, vehicle.y, one);
        });
}

// Whoever is no player makes way for them.
int objVehiclePar::room_for_players() const { return maxHumans - (player < 0 ? 0 : humans()); }

// Friends who don't all find room read for how many there is.
std::string objVehiclePar::with_room(std::string deed) const {
    const int room = room_for_players();
    if (room >= players_on_foot()) return deed;
    return deed + " (" + std::to_string(room) + (room == 1 ? " seat)" : " seats)");
}

// They read it over those that have room for all.
void objVehiclePar::show_cars_for(int friends) {
    for (objCarParent& car : instances<objCarParent>())
        if (!car.police && !car.doorsLocked && car.room_for_players() >= friends &&
            world_view().rect().contains(car.position()) && !keep_text(car.roomWords))
            car.roomWords = show_text({.text = std::to_string(car.room_for_players()) + " seats",
                                       .top = c_lime,
                                       .bottom = c_white,
                                       .time = 2,
                                       .follow = car});
}

// A friend waits for him in another one near by. Then he means this one only if he stands at it and faces it,
// and not his friend behind it.
static bool is_awaited_elsewhere(const objHuman& person, const objVehiclePar& here) {
    constexpr double reach = 145, at_hand = 36;
    const Vec2 from = person.position(), hand = from + polar(at_hand, person.aimDir);
    const bool faces_it = person.collision_point(hand.x, hand.y, here);
    for (objVehiclePar& car : collision_circle_list<objVehiclePar>(from.x, from.y, reach)) {
        const double aside = angle_difference(person.aimDir, point_direction(from, car.position()));
        if (&car != &here && car.player >= 0 && car.awaits(person) && (!faces_it || std::fabs(aside) < 45))
            return true;
    }
    return false;
}

void objVehiclePar::use(GameObject& by, objPlayerAction& probe) {
    objHuman* person = as<objHuman>(&by);
    if (!person || person->seated()) return;
    // He would be left behind. But whom it was offered to gets in, though it has just driven off.
    const bool offered = get(probe.specificObj) == this;
    const bool passes = !human.empty() && gt(std::fabs(spd), offered ? 4 : 1);
    if (!person->by_ai() && (passes || is_fenced_off(*this, *person))) return;
    if (objHuman* customer = person->by_ai() ? nullptr : who_takes(*this)) return customer->use(by, probe);
    if (has_no_seat_for(*person, *this, probe)) return;
    if (const int friends = players_on_foot(); room_for_players() < friends) show_cars_for(friends);
    const bool shut = is_shut(*this, *person), ride = person->player >= 0 && is_players();
    const bool means_another = person->justOut.running() || (!ride && is_awaited_elsewhere(*person, *this));
    const Turn turn = shut                    ? Turn::others
                      : is_to_be_taken(*this) ? Turn::wanted
                      : means_another         ? Turn::others
                                              : Turn::things;
    const char* deed = ride ? "Ride along" : kind->vehType == VehType::heli ? "Fly" : "Drive";
    if (!probe.claim(turn, shut ? "" : with_room(deed))) return;
    io = by;
    hum_enterveh(*person, *this);
}

bool objVehiclePar::awaits(const objHuman& person) {
    return (player >= 0 || is_to_be_taken(*this)) && lt(std::fabs(spd), 1) && !is_shut(*this, person);
}

bool objVehiclePar::waits_for_crew(const objHuman* boarding) const {
    for (const objHuman& one : instances<objHuman>())
        if (&one != boarding && get(one.returnVeh) == this && !one.seated() &&
            point_distance(one.position(), position()) < (one.target.empty() ? 500 : 200))
            return true;
    return false;
}

// Somebody is about to sit down. `human` still holds only those who were aboard before.
void objVehiclePar::seat_taken(GameObject& by) {
    io = by;
    objHuman* person = as<objHuman>(&by);
    if (!person) return;
    if (player < 0) throw_out_driver(*person);
    parked = false;
    if (person->syndiEnemy.steps() > syndiEnemy.steps()) syndiEnemy = person->syndiEnemy;
    if (!person->by_ai()) {
        if (kind == &car_taxi) follow = nullptr;
        nameShown = show_text({.text = std::string(kind->carName),
                               .x = x,
                               .y = y - 32,
                               .top = kind->carNameCol1,
                               .bottom = kind->carNameCol2 == c_black ? image_blend : kind->carNameCol2,
                               .shake = 1,
                               .scaleShake = 0.01,
                               .time = 30,
                               .driftSpeedY = -0.5,
                               .chat = true},
                              nameShown);
    }
    if (player < 0)
        player = person->player;
    else if (!person->by_ai() && kind->has_windows())
        tell_passenger(person->player, control_name(person->player, Control::shoot1) + " - Shoot");
    if (person->police && human.empty()) {
        target = person->target;
        aiHunt.last = person->soldier.last;
    }
    if (!person->by_ai()) {
        police = false;
        aiDriveState = Drive::civil;
    } else if (person->police && player < 0) {
        police = true;
    }
    if (!person->crippled) active = true;
    if (person->by_ai()) aiBlockedAhead = waits_for_crew(person) ? 300 : 0;
    ai = player < 0;
    hmove = vmove = 0;
}

// It changes hands. A player wants it for himself.
void objVehiclePar::throw_out_driver(objHuman& thief) {
    const bool own = thief.carKey == Ref<GameObject>(*this), returns = get(thief.returnVeh) == this;
    if (!own && !returns && !human.empty()) alarm_people(position(), 300, this);
    if (own) carOwner = thief;
    if (!active && human.empty()) {
        sfx_play(x, y, snd::engine_start, 1, 0.9 + random(0.2));
        shake_obj(*this, 3, 0.1);
    }
    if (thief.by_ai()) return;
    stat_add(Stat::carsStolen, 1, thief.player);
    if (police && !human.empty()) wanted_add(&thief, 0, 0.1);
    for (int place = humans() - 1; place >= 0; --place) {
        const HumanRecord& one = human[static_cast<std::size_t>(place)].record;
        if (one.player < 0) vehicle_human_exit(*this, place, one.police ? one.type : type_of<objCivilian>());
    }
}

// ---- At the wheel

// Who sits inside leans out of his window to shoot, and sits back when he has done with it.
void objVehiclePar::let_passengers_shoot() {
    constexpr double rest = 150;
    for (Occupant& one : human) {
        const int slot = one.record.player;
        if (slot < 0 || one.seat >= 0) continue;
        const bool drives = slot == player;
        const bool armed = one.record.wep != Weapon::none || one.record.wep2 != Weapon::none;
        if (instance_exists(one.rider)) {
            const bool fires = control_held(slot, Control::shoot1) || control_held(slot, Control::shoot2);
            if (fires) one.leansOut = rest;
            if (drives || (!fires && one.leansOut.ends(gs))) sit_back(*this, one);
        } else if (!drives && armed && kind->has_windows() && control_pressed(slot, Control::shoot1)) {
            lean_out(*this, one);
            one.leansOut = rest;
        }
    }
}

void objVehiclePar::tell_passenger(int slot, std::string words) {
    passengerHint = show_text({.text = std::move(words),
                               .top = player_colour(slot),
                               .bottom = player_colour(slot),
                               .time = 100,
                               .follow = *this,
                               .yOffset = -64},
                              passengerHint);
}

// On a gamepad the button that let him in drives.
void objVehiclePar::answer_passengers() {
    for (const Occupant& one : human) {
        const int slot = one.record.player;
        if (slot < 0 || slot == player) continue;
        if (one.seat < 0 && !kind->has_windows() && control_pressed(slot, Control::shoot1))
            tell_passenger(slot, "No window to shoot from");
        else if (players()[slot].device == Device::gamepad && control_pressed(slot, Control::action))
            tell_passenger(slot, control_name(slot, Control::unequip) + " - Get out");
    }
}

void objVehiclePar::follow_controls() {
    work_instruments();
    answer_passengers();
    let_passengers_shoot();
    const bool on_pad = players()[player].device == Device::gamepad;
    const bool menu_open = hud()[player].hudMenuG != HudMenu::none;
    if (on_pad && !menu_open) {
        // A stick that is pushed askew turns the wheel as far as one pushed to its side.
        if (const double farther = std::max(std::fabs(hmove), std::fabs(vmove)); gt(farther, 0))
            hmove = clamp(hmove * point_distance(0, 0, hmove, vmove) / farther, -1, 1);
        vmove = control_held(player, Control::action) ? -1 : 0;
    }
    use_brakes(on_pad && !menu_open);
    rest_after_braking();
    let_players_out([](int slot) {
        const bool has_pad = players()[slot].device == Device::gamepad;
        return take_release(slot, has_pad ? Control::unequip : Control::action);
    });
}

// Too slow for a slide, the handbrake stops a car within half a second and holds it; pressed at rest it
// drives the car backwards. Gamepads have one button for both brakes: without gas it stops a car as quickly
// as the keyboard does.
void objVehiclePar::use_brakes(bool pad) {
    const bool both = pad && control_held(player, Control::reload), rolls = gt(spd, 0);
    if (!both && !control_key_held(player, Control::boost)) {
        handbrakeHolds = false;
        return;
    }
    if (rolls) {
        car_handbrake();
        constexpr double firm = 0.5;  // no thumb brakes quite straight
        if (both && vmove == 0 && std::fabs(hmove) < firm) slide.left = 0;
        if (!handbrake) spd = std::max(0.0, spd - kind->maxSpd * 0.012 * gs);
        handbrakeHolds = !both;
    }
    if (both ? !rolls || vmove == 0 : !rolls && !handbrakeHolds) vmove = 1;
}

// Who brakes to a stop stands for a moment, before the same press drives him back.
void objVehiclePar::rest_after_braking() {
    constexpr double moment = 20;
    if (vmove <= 0) {
        brakeRests = 0;
    } else if (gt(spd, 1)) {
        brakeRests = moment;
    } else if (le(spd, 0) && brakeRests.holds(gs)) {
        spd = vmove = 0;
    }
}

// Whatever it is that they steer.
void objVehiclePar::work_instruments() {
    repair_on_the_spot();
    control_step(*this, opensMenus);
    if (hud()[player].hudMenuG == HudMenu::none) use_lights_and_horn();

    // Slowly, as in traffic: while the key is held, or from one click of the stick to the next.
    const bool on_pad = players()[player].device == Device::gamepad;
    if (on_pad && control_pressed(player, Control::run)) slowToggle = !slowToggle;
    if (on_pad ? slowToggle : control_held(player, Control::run)) maxSpdA = aiDriveMaxSpd - 1;
    if (kind->turret.forPlayers && control_pressed(player, Control::shoot1))
        kind->turret.shoot(*this, shoot1, aimDir);
}

// On the ground the horn also reaches out to what is around: gates open to it. What has sirens sounds those,
// unless somebody beside it waits for a horn.
void objVehiclePar::use_lights_and_horn() {
    constexpr double walking_pace = 3;
    objHuman* giver = lt(std::abs(spd), walking_pace) ? who_hears_horn() : nullptr;
    const char* deed = giver ? horn_deed(*giver, *this) : "";
    prompt.show(player, Control::skill, giver, deed, gs);
    if (kind->hasSirens && !*deed) {
        if (!control_pressed(player, Control::skill)) return;
        sirens = !sirens;
        if (giver) call(*giver);
        return;
    }
    if (!control_held(player, Control::skill)) return;
    honk.left = 2;
    if (is_down()) act_around(*this, ActionKind::use, 0.5);
}

void objVehiclePar::repair_on_the_spot() {
    const bool damaged = lt(hp, maxHp) || !dents.empty();
    if (round_even(spd) != 0 || !damaged || !skill_learned(player, Skill::mechanic)) return;
    if (!repairTmr.due(gs, 30)) return;
    hud().refresh();
    shake_obj(*this, 2, 0.2);
    hp = std::min(hp + 2, maxHp);
    if (!dents.empty()) {
        dents.pop_back();
        repaint = true;
    }
    if (ge(hp, maxHp) && dents.empty()) {
        glassBroken = false;
        windowCol = kind->windowCol;
    }
}

// Each by the own key, which works the menu of who drives while that is open. Nobody stays behind with a
// stranger: when a player leaves, all others who are no players get out, too.
void objVehiclePar::let_players_out(const std::function<bool(int slot)>& wants_out) {
    GameObject* last_out = nullptr;
    for (int place = humans() - 1; place >= 0; --place) {
        const int slot = human[static_cast<std::size_t>(place)].record.player;
        const bool chooses = slot == player && hud()[slot].hudMenuG != HudMenu::none;
        if (slot >= 0 && !chooses && wants_out(slot)) last_out = &vehicle_human_exit(*this, place);
    }
    if (last_out) let_others_out(*last_out);
}

void objVehiclePar::let_others_out(GameObject& leader) {
    for (int place = humans() - 1; place >= 0; --place) {
        if (human[static_cast<std::size_t>(place)].record.player >= 0) continue;
        objHuman& other = vehicle_human_exit(*this, place);
        if (other.aiState == AiState::escort) other.follow = leader;
    }
}

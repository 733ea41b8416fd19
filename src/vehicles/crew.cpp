/*
 * Moves people between the world and a vehicle's list of occupants. hum_enterveh picks a door and
 * sends a person to it; take_seat hands over control and targets, then stows him as a seated rider
 * or, without a free seat, as a bare record. vehicle_human_exit finds a way out and has leave_seat
 * bring him back, while forget_occupant settles who is in charge next. The order of the list
 * matters: place 0 drives, and when an entry is erased those behind it move up.
 */
#include "vehicles/crew.h"

#include <algorithm>

#include "people/hand_over.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "players/action_probe.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "vehicles/car_door.h"
#include "vehicles/mech_record.h"
#include "vehicles/vehicle.h"
#include "world/placement.h"

bool Crew::carries_players() const {
    return std::ranges::any_of(human, [](const Occupant& one) { return one.record.player >= 0; });
}

int players_on_foot() {
    return static_cast<int>(std::ranges::count_if(players(), [](const Player& one) {
        const objHuman* person = as<objHuman>(get(one.obj));
        return person && one.lives() && !person->seated() && !is_away(person->player);
    }));
}

int Crew::patients() const {
    return static_cast<int>(
        std::ranges::count_if(human, [](const Occupant& one) { return one.record.crippled; }));
}

// The lowest free seat: with 0 and 2 taken it is 1. Who rides without a seat is listed with -1 and
// so blocks none.
int Crew::free_seat() const {
    for (int i = 0; i < static_cast<int>(seat.size()); ++i)
        if (std::ranges::none_of(human, [i](const Occupant& one) { return one.seat == i; })) return i;
    return -1;
}

int Crew::player_get_human(int player) const {
    const auto found =
        std::ranges::find_if(human, [player](const Occupant& one) { return one.record.player == player; });
    return found == human.end() ? -1 : static_cast<int>(found - human.begin());
}

// The standing place lies 16 behind the hinge and 16 further out. With along 10, across 12 and
// side 1 the hinge is at (10, -12) and the place at (-6, -28), before both turn with the vehicle.
DoorPlace door_place(const GameObject& vehicle, const Door& door) {
    const double angle = vehicle.image_angle;
    return {vehicle.position() + rot_cord(door.along, -door.across * door.side, angle),
            vehicle.position() + rot_cord(door.along - 16, -(door.across + 16) * door.side, angle)};
}

// A lock yields to the vehicle's own key, and doesn't count on ships and mechs. The other reasons
// hold only for a person who isn't by_ai(), and a full vehicle still takes him while its crew has
// ai set.
bool is_shut(GameObject& vehicle, const objHuman& person) {
    const Crew& crew = *vehicle.crew();
    const bool always_open = vehicle.typeObj == TypeObj::ship || vehicle.typeObj == TypeObj::mech;
    const bool locked = crew.doorsLocked && !always_open && person.carKey != Ref<GameObject>(vehicle);
    const objVehiclePar* car = as<objVehiclePar>(&vehicle);  // a rival is about to get in
    const bool races = car && car->aiDriveState == Drive::race && car->waits_for_crew(&person);
    return locked || (!person.by_ai() && (races || (crew.is_full() && !crew.ai)));
}

void hum_enterveh(objHuman& person, GameObject& vehicle, bool force) {
    if (person.boards()) return;
    Crew& crew = *vehicle.crew();
    const Door* nearest = nullptr;
    double best = 0;
    for (const Door& door : crew.door) {
        const double way = point_distance(person.position(), door_place(vehicle, door).hinge);
        if (nearest && way >= best) continue;
        nearest = &door;
        best = way;
    }
    // Without doors he is sent to (-1, -1), and nothing below happens: no unlocking, no leaf, no
    // notice to the driver.
    person.board(vehicle, nearest ? door_place(vehicle, *nearest).stand : Vec2{-1, -1});
    if (!nearest) return;
    if (force || person.carKey == Ref<GameObject>(vehicle)) crew.doorsLocked = false;
    if (!crew.doorsLocked) open_vehicle_door(vehicle, *nearest, &person);
    if (objVehiclePar* car = as<objVehiclePar>(&vehicle); car && !car->police) car->notice_boarding();
}

// True even if the probe's claim fails: the claim decides only about the hint. A full vehicle
// without players aboard isn't refused here.
bool has_no_seat_for(objHuman& person, GameObject& vehicle, objPlayerAction& probe) {
    const Crew& crew = *vehicle.crew();
    if (person.by_ai() || !crew.is_full() || !crew.carries_players()) return false;
    if (probe.claim(Turn::others, "Ride along (no seat left)")) person.show_hint("No seat left", 60);
    return true;
}

void forget_occupant(GameObject& vehicle, int place) {
    Crew& crew = *vehicle.crew();
    // A copy, since the erase below destroys the entry while its key and player are still needed.
    const HumanRecord gone = crew.human[static_cast<std::size_t>(place)].record;
    crew.human.erase(crew.human.begin() + place);
    const MechBays* bays = vehicle.mech_bays();
    if (crew.human.empty() && bays && bays->has_pilots()) return;  // they fly on
    if (crew.human.empty()) {
        // The last one out locks up if he holds the key to this vehicle; otherwise it is left
        // unlocked.
        crew.doorsLocked = gone.carKey == Ref<GameObject>(vehicle);
        crew.ai = vehicle.active = false;
        if (!crew.keepsOwner) vehicle.player = -1;
    } else if (vehicle.player == gone.player && !crew.keepsOwner) {
        // The first player left in the list takes over. This is also reached when both numbers are
        // -1, so a player who rode along can take over from somebody who was none.
        const auto next =
            std::ranges::find_if(crew.human, [](const Occupant& one) { return one.record.player >= 0; });
        vehicle.player = next == crew.human.end() ? -1 : next->record.player;
        if (vehicle.player >= 0) crew.ai = false;
    }
}

namespace {

// The police goes on after whom its car was after, and searches where the car saw him last.
void take_up_chase(objHuman& officer, const objVehiclePar& car) {
    GameObject* target = get(car.target);
    // Only a target with a wanted value of 0 or more has to be in sight to be fought; below 0 he
    // is attacked at once.
    if (!car.police || !officer.by_ai() || !target) return;
    if (get_wanted(target) < 0 || seen_at(*target))
        fight(officer, *target);
    else
        search_around(officer, car.aiHunt.last);
}

}  // namespace

// ---- Who sits on what

namespace {

// A seated person stands for his vehicle. So a rider and his vehicle, or two riders of the same
// one, count as one target.
const GameObject& whole_target(const GameObject& one) {
    const objHuman* person = as<objHuman>(&one);
    const GameObject* vehicle = person ? person->seated_on() : nullptr;
    return vehicle ? *vehicle : one;
}

// On a free seat if there is one. Inside, only the record is left of a person.
void stow(objHuman& person, GameObject& vehicle) {
    Crew& crew = *vehicle.crew();
    const int seat = crew.free_seat();
    crew.human.push_back({human_compress(person), seat, seat < 0 ? nullptr : &person});
    if (seat < 0)
        instance_destroy(person);
    else
        person.sit_down(vehicle);
}

}  // namespace

bool one_target(const GameObject& one, const GameObject& other) {
    return &whole_target(one) == &whole_target(other);
}

void take_seat(objHuman& person, GameObject& vehicle) {
    Crew& crew = *vehicle.crew();
    if (person.aiLockVehDoorOnEnter) crew.doorsLocked = true;
    const bool flown = crew.keepsOwner && !players_in(vehicle).empty();  // by somebody in a mech aboard
    vehicle.seat_taken(person);
    update_targets(person, vehicle);
    // Only the first one aboard sets player and team. It has to be asked before stow, which adds
    // him to the list.
    if (crew.human.empty() && !flown) {
        vehicle.player = person.player;
        vehicle.team = person.team;
    }
    give_to_player(person.player, vehicle);
    // Comes last: without a free seat stow destroys the person, whom all the steps above still
    // read.
    stow(person, vehicle);
}

void put_aboard(GameObject& vehicle, const HumanRecord& record) {
    Crew& crew = *vehicle.crew();
    // Without a free seat nobody is created, and the record alone joins the list. Unlike
    // take_seat, this leaves the vehicle's player and team as they are.
    if (crew.free_seat() < 0) return crew.human.push_back({.record = record});
    auto& rider = static_cast<objHuman&>(instance_create(record.type, vehicle.x, vehicle.y));
    human_extract(rider, record);
    stow(rider, vehicle);
}

objHuman& leave_seat(GameObject& vehicle, int place, TypeId as_type) {
    // Copied, because forget_occupant erases the entry further down. A rider who is still alive is
    // used as he is; as_type matters only if he must be made anew from his record.
    const Occupant leaves = vehicle.crew()->human[static_cast<std::size_t>(place)];
    objHuman* person = get_alive(leaves.rider);
    if (!person) {
        person = &static_cast<objHuman&>(
            instance_create(as_type ? as_type : leaves.record.type, vehicle.x, vehicle.y));
        human_extract(*person, leaves.record);
    }
    person->stand_up();
    person->syndiEnemy = vehicle.acting().syndiEnemy;

    if (objVehiclePar* car = as<objVehiclePar>(&vehicle)) {
        if (car->aiDriveState == Drive::race) car->aiDriveState = Drive::none;
        take_up_chase(*person, *car);
    }
    give_to_player(person->player, *person);
    if (person->player >= 0 && is<objVehiclePar>(vehicle)) players()[person->player].car = vehicle;
    // Read before forget_occupant, which may change vehicle.player. If player 0 drives and player
    // 1 rides along, the vehicle passes to 1 but drove stays true, so the pursuers follow 0 if he
    // has hp left.
    const bool drove = person->player == vehicle.player;
    forget_occupant(vehicle, place);
    // Who is after the vehicle goes on after who drove it, unless he is dead and others drive on.
    if (vehicle.player < 0 || (drove && gt(person->hp, 0)))
        update_targets(vehicle, *person);
    else if (gt(person->hp, 0))
        quests_change_body(vehicle, *person);
    return *person;
}

// Without its driver a vehicle stands, and nobody stays on it but players.
void fall_from_seat(objHuman& person) {
    GameObject* vehicle = person.seated_on();
    if (!vehicle) return;
    const Crew& crew = *vehicle->crew();
    const auto own = std::ranges::find(crew.human, Ref<objHuman>(person), &Occupant::rider);
    // Has to be known before leave_seat, which erases the entry that own points to.
    const bool drove = own == crew.human.begin();
    leave_seat(*vehicle, static_cast<int>(own - crew.human.begin()));
    // leave_seat may have put another player in charge, and then the rest stay seated. Otherwise
    // place 0 is emptied again and again, as the others move up, until the list is empty.
    if (!drove || vehicle->player >= 0) return;
    vehicle->active = false;
    while (!crew.human.empty()) vehicle_human_exit(*vehicle, 0);
}

// Turns a bare record into a live rider, while his place in the list and his seat of -1 stay the
// same. sit_back is the way back.
void lean_out(GameObject& vehicle, Occupant& one) {
    auto& rider = static_cast<objHuman&>(instance_create(one.record.type, vehicle.x, vehicle.y));
    human_extract(rider, one.record);
    rider.sit_down(vehicle);
    rider.outOfWindow = true;
    rider.pulled = 30;  // with the press that brings him out
    one.rider = rider;
}

// Needs a live rider. Targets and record are taken from him before he is destroyed, and after that
// only the record is read.
void sit_back(GameObject& vehicle, Occupant& one) {
    objHuman& rider = *get(one.rider);
    update_targets(rider, vehicle);
    one.record = human_compress(rider);
    one.rider = nullptr;
    instance_destroy(rider);
    give_to_player(one.record.player, vehicle);
}

Aboard aboard(int slot) {
    GameObject* body = get(players()[slot].obj);
    Crew* crew = body ? body->crew() : nullptr;
    // The result points into the crew's own list, so don't keep it while people get on or off. The
    // rider is null for who has only a record.
    if (const int place = crew ? crew->player_get_human(slot) : -1; place >= 0) {
        Occupant& one = crew->human[static_cast<std::size_t>(place)];
        return {&one.record, get(one.rider)};
    }
    if (MechBays* bays = body ? body->mech_bays() : nullptr)
        for (MechRecord& mech : bays->mech)
            for (HumanRecord& pilot : mech.human)
                if (pilot.player == slot) return {&pilot};
    return {};
}

const GameObject* waiting_car(int slot) {
    const objHuman* person = as<objHuman>(get(players()[slot].obj));
    GameObject* car = get_alive(players()[slot].car);
    return person && !person->seated() && car && car->crew()->human.empty() ? car : nullptr;
}

// With his shoulders out of the window beside his door.
static Seat window(const Crew& crew, std::size_t place) {
    // Places beyond the last door share it: with two doors, place 5 leans out at door 1.
    const Door& door = crew.door[std::min(place, crew.door.size() - 1)];
    return {door.along - 14, -(door.across + 4) * door.side};
}

// Who rides along outside can shoot: his panel shows his guns.
void seat_update(GameObject& vehicle, double turnspd) {
    const Crew& crew = *vehicle.crew();
    for (std::size_t place = 0; place < crew.human.size(); ++place) {
        const Occupant& one = crew.human[place];
        objHuman* rider = get(one.rider);
        if (!rider) continue;
        const bool drives = place == 0;
        // A rider with seat -1 has come out through lean_out, since stow gives those without a
        // seat no body.
        const Seat seat = one.seat < 0 ? window(crew, place) : crew.seat[static_cast<std::size_t>(one.seat)];
        rider->ride(vehicle, seat, turnspd, drives);
        if (const int slot = one.record.player; slot >= 0)
            hud()[slot].hudTypeG = drives ? crew.hudType : HudType::human;
    }
}

// ---- Getting out

namespace {

// The own door, or another one if something stands before it.
const Door* way_out(GameObject& vehicle, int place) {
    const std::vector<Door>& doors = vehicle.crew()->door;
    if (doors.empty()) return nullptr;
    const auto is_free = [&vehicle](const Door& door) {
        const Vec2 out = door_place(vehicle, door).stand;
        // Looks along the line from the vehicle's middle to the standing place. The vehicle and
        // its own riders are one target with it and don't block.
        return !vehicle.collision_line_blocker<objAllPar>(
            vehicle.x, vehicle.y, out.x, out.y, {},
            [&vehicle](const objAllPar& one) { return stops_machines(one) && !one_target(one, vehicle); });
    };
    const Door& own = doors[std::min(static_cast<std::size_t>(place), doors.size() - 1)];
    // If the own door is free no other is sought, and if none is free it is the own one after all.
    // So the result is null only without doors.
    const auto other = is_free(own) ? doors.end() : std::ranges::find_if(doors, is_free);
    return other == doors.end() ? &own : &*other;
}

}  // namespace

// The way out is chosen while the place is still valid, before leave_seat takes the entry off the
// list. Without doors he comes out at the vehicle's middle.
objHuman& vehicle_human_exit(GameObject& vehicle, int place, TypeId as_type) {
    Vec2 out = vehicle.position();
    if (const Door* door = way_out(vehicle, place)) {
        out = door_place(vehicle, *door).stand;
        open_vehicle_door(vehicle, *door, nullptr);
    }
    objHuman& person = leave_seat(vehicle, place, as_type);
    person.walk_off(vehicle, out);
    return person;
}

std::vector<Ref<objHuman>> ai_eject_all(GameObject& vehicle, bool crippled_too) {
    std::vector<Ref<objHuman>> out;
    const TypeId type = vehicle.police ? type_of<objGov>() : type_of<objCivilian>();
    // From the back, so that an exit doesn't shift the places still to come and each keeps his own
    // door. Putting each at the front of the result restores the order: 2, 1, 0 get out, and 0, 1,
    // 2 are returned.
    for (int place = vehicle.crew()->humans() - 1; place >= 0; --place) {
        const HumanRecord& one = vehicle.crew()->human[static_cast<std::size_t>(place)].record;
        if (one.player >= 0 || (one.crippled && !crippled_too)) continue;
        objHuman& person = vehicle_human_exit(vehicle, place, type);
        person.returnVeh = vehicle;
        out.insert(out.begin(), person);
    }
    return out;
}

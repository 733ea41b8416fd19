#include "vehicles/crew.h"

#include <algorithm>

#include "economy/quests.h"
#include "people/hand_over.h"
#include "people/persons.h"
#include "people/wanted.h"
#include "vehicles/car_door.h"
#include "vehicles/vehicle.h"
#include "world/placement.h"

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

DoorPlace door_place(const GameObject& vehicle, const Door& door) {
    const double angle = vehicle.image_angle;
    return {vehicle.position() + rot_cord(door.along, -door.across * door.side, angle),
            vehicle.position() + rot_cord(door.along - 16, -(door.across + 16) * door.side, angle)};
}

void hum_enterveh(objHuman& person, GameObject& vehicle, bool force) {
    if (!person.enterVeh.empty()) return;
    person.enterVeh = vehicle;
    Crew& crew = *vehicle.crew();
    const Door* nearest = nullptr;
    double best = 0;
    for (const Door& door : crew.door) {
        const double way = point_distance(person.position(), door_place(vehicle, door).hinge);
        if (nearest && way >= best) continue;
        nearest = &door;
        best = way;
    }
    if (!nearest) {
        person.enterVehX = person.enterVehY = -1;
        return;
    }
    const Vec2 stand = door_place(vehicle, *nearest).stand;
    person.enterVehX = stand.x;
    person.enterVehY = stand.y;
    if (force || person.carKey == Ref<GameObject>(vehicle)) crew.doorsLocked = false;
    if (!crew.doorsLocked) open_vehicle_door(vehicle, *nearest, &person);
    if (objVehiclePar* car = as<objVehiclePar>(&vehicle); car && !car->police) car->aiBlockedAhead = 50;
}

void forget_occupant(GameObject& vehicle, int place) {
    Crew& crew = *vehicle.crew();
    const HumanRecord gone = crew.human[static_cast<std::size_t>(place)].record;
    crew.human.erase(crew.human.begin() + place);
    if (crew.human.empty()) {
        crew.doorsLocked = gone.carKey == Ref<GameObject>(vehicle);
        crew.ai = vehicle.active = false;
        if (!crew.keepsOwner) vehicle.player = -1;
    } else if (vehicle.player == gone.player && !crew.keepsOwner) {
        const auto next =
            std::ranges::find_if(crew.human, [](const Occupant& one) { return one.record.player >= 0; });
        vehicle.player = next == crew.human.end() ? -1 : next->record.player;
    }
}

namespace {

// The police goes on after whom its car was after.
void take_up_chase(objHuman& officer, GameObject& car) {
    GameObject* target = get(car.acting().target);
    if (car.police && officer.by_ai() && target && le(target->acting().hidden, 0)) officer.target = target;
}

}  // namespace

objHuman& vehicle_human_exit(GameObject& vehicle, int place, TypeId as_type) {
    Crew& crew = *vehicle.crew();
    const Occupant leaves = crew.human[static_cast<std::size_t>(place)];
    objHuman* person = get(leaves.rider);
    if (!person) {
        person = &static_cast<objHuman&>(
            instance_create(as_type ? as_type : leaves.record.type, vehicle.x, vehicle.y));
        human_extract(*person, leaves.record);
    }

    Vec2 out = vehicle.position();
    if (!crew.door.empty()) {
        const int number = std::min(place, static_cast<int>(crew.door.size()) - 1);
        const Door& door = crew.door[static_cast<std::size_t>(number)];
        out = door_place(vehicle, door).stand;
        open_vehicle_door(vehicle, door, nullptr);
    }
    person->get_off(vehicle, out);

    objVehiclePar* car = as<objVehiclePar>(&vehicle);
    if (car && car->aiDriveState == Drive::race) car->aiDriveState = Drive::none;
    if (!person->by_ai()) {
        if (vehicle.acting().carName == "Taxi") --quests().inTaxi;
        hud()[person->player].hudTypeG = HudType::human;
        players()[person->player].obj = person;
    }
    take_up_chase(*person, vehicle);
    forget_occupant(vehicle, place);
    update_targets(vehicle, *person);
    return *person;
}

std::vector<Ref<objHuman>> ai_eject_all(GameObject& vehicle, bool crippled_too) {
    std::vector<Ref<objHuman>> out;
    const TypeId type = vehicle.police ? type_of<objGov>() : type_of<objCivilian>();
    for (int place = vehicle.crew()->humans() - 1; place >= 0; --place) {
        const HumanRecord& one = vehicle.crew()->human[static_cast<std::size_t>(place)].record;
        if (one.player >= 0 || (one.crippled && !crippled_too)) continue;
        objHuman& person = vehicle_human_exit(vehicle, place, type);
        person.returnVeh = vehicle;
        out.insert(out.begin(), person);
    }
    return out;
}

void put_aboard(GameObject& vehicle, const HumanRecord& record) {
    Crew& crew = *vehicle.crew();
    const int seat = crew.free_seat();
    objHuman* rider = nullptr;
    if (seat >= 0) {
        rider = &static_cast<objHuman&>(instance_create(record.type, vehicle.x, vehicle.y));
        human_extract(*rider, record);
        rider->destOutsideView = false;
        rider->sit_down(vehicle, crew.seat[static_cast<std::size_t>(seat)]);
    }
    crew.human.push_back({record, seat, rider});
}

void seat_update(GameObject& vehicle, double turnspd) {
    const Crew& crew = *vehicle.crew();
    for (const Occupant& one : crew.human)
        if (objHuman* rider = one.seat < 0 ? nullptr : get(one.rider))
            rider->ride(vehicle, crew.seat[static_cast<std::size_t>(one.seat)], turnspd);
}

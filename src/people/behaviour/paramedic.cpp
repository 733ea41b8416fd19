// Paramedics bring people who can't walk to their ambulance, and drive on when there is nobody left.
#include "people/behaviour/behaviour.h"
#include "people/markers.h"
#include "vehicles/vehicle.h"

namespace {

bool waits_for_help(const objHuman& patient) {
    return patient.crippled && !get(patient.dragged) && !patient.boards();
}

objHuman* find_patient(const objHuman& medic) {
    objHuman* nearest = nullptr;
    double best = 1000;
    for (const objCrippled& mark : instances<objCrippled>()) {
        objHuman* patient = get(mark.target);
        if (!patient || !waits_for_help(*patient)) continue;
        const double distance = point_distance(medic.position(), patient->position());
        if (distance < best) nearest = patient, best = distance;
    }
    return nearest;
}

constexpr double arm = 48;  // two bodies side by side

// Out at sea, or behind walls without a gate: nobody else comes for this one.
void give_up(objHuman& medic, const objHuman& patient) {
    for (objCrippled& mark : instances<objCrippled>())
        if (get(mark.target) == &patient) instance_destroy(mark);
    medic.dragging = medic.ambuTarget = nullptr;
}

void fetch(objHuman& medic, const objHuman& patient) {
    if (medic.detour.hopeless(patient.position())) return give_up(medic, patient);
    if (const objHuman* helper = get(patient.dragged); helper && helper != &medic) {
        medic.ambuTarget = nullptr;
    } else if (point_distance(medic.position(), patient.position()) > arm) {
        ai_human_move(medic, patient.x, patient.y, HumanMind::aiCiviRunSpd, true);
    } else {
        stand_still(medic);
        if (!get(medic.dragging) && !medic.actionHoldTmr.running()) medic.actionHoldTmr = 1;  // takes hold
    }
}

// To the rear door, which is the last one. If somebody stands in the way there, any side will do.
void bring_in(objHuman& medic, objHuman& patient, objVehiclePar& ambulance) {
    const Vec2 door =
        ambulance.door.empty() ? ambulance.position() : door_place(ambulance, ambulance.door.back()).stand;
    if (medic.detour.hopeless(door)) return give_up(medic, patient);
    const bool held_up = medic.detour.stuck > 60;
    const double way = held_up ? ambulance.distance_to_point(patient.x, patient.y)
                               : point_distance(patient.position(), door);
    if (way > arm) return ai_human_move(medic, door.x, door.y, HumanMind::aiCiviRunSpd, false);
    get_in(patient, ambulance);
    medic.dragging = medic.ambuTarget = nullptr;
    ambulance.aiDriveState = Drive::civil;
}

// Patients whom the crew fetches or lifts in just now.
int on_their_way(const objVehiclePar& ambulance) {
    int patients = 0;
    for (const objHuman& one : instances<objHuman>())
        patients += (get(one.returnVeh) == &ambulance && get(one.ambuTarget)) ||
                    (one.crippled && get(one.boarding().enterVeh) == &ambulance);
    return patients;
}

}  // namespace

void ai_state_ambu(objHuman& medic) {
    objVehiclePar* ambulance = as<objVehiclePar>(get(medic.returnVeh));
    if (!ambulance || is_lost(*ambulance)) {  // there is nothing left to do
        medic.dragging = medic.ambuTarget = nullptr;
        medic.aiState = AiState::wander;
        return;
    }
    objHuman* patient = get(medic.ambuTarget);
    if (!patient) {
        const int coming = on_their_way(*ambulance);
        if (coming < ambulance->room_for_patients()) medic.ambuTarget = patient = find_patient(medic);
        if (!patient) return return_to(medic, *ambulance, coming == 0);
    }
    get(medic.dragging) == patient ? bring_in(medic, *patient, *ambulance) : fetch(medic, *patient);
}

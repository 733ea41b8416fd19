// Paramedics bring people who can't walk to their ambulance, and drive on when there is nobody left.
#include "people/behaviour/behaviour.h"
#include "people/markers.h"
#include "vehicles/vehicle.h"

namespace {

bool waits_for_help(const objHuman& patient) {
    return patient.crippled && !get(patient.dragged) && patient.enterVeh.empty();
}

// While three seats are free: the crew needs its own.
objHuman* find_patient(const objHuman& medic, const Crew& ambulance) {
    if (ambulance.humans() >= ambulance.maxHumans - 2) return nullptr;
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

void fetch(objHuman& medic, const objHuman& patient) {
    if (const objHuman* helper = get(patient.dragged); helper && helper != &medic) {
        medic.ambuTarget = nullptr;
    } else if (point_distance(medic.position(), patient.position()) > arm) {
        ai_human_move(medic, patient.x, patient.y, HumanMind::aiCiviRunSpd, true);
    } else {
        stand_still(medic);
        if (!get(medic.dragging) && le(medic.actionHoldTmr, 0)) medic.actionHoldTmr = 1;  // takes hold
    }
}

// To the rear door, which is the last one.
void bring_in(objHuman& medic, objHuman& patient, objVehiclePar& ambulance) {
    const Vec2 door =
        ambulance.door.empty() ? ambulance.position() : door_place(ambulance, ambulance.door.back()).stand;
    if (point_distance(patient.position(), door) > arm)
        return ai_human_move(medic, door.x, door.y, HumanMind::aiCiviRunSpd, false);
    get_in(patient, ambulance);
    medic.dragging = medic.ambuTarget = nullptr;
    ambulance.aiDriveState = Drive::civil;
}

// Out at sea, or behind walls without a gate: nobody else comes for this one.
void give_up(objHuman& medic, const objHuman& patient) {
    for (objCrippled& mark : instances<objCrippled>())
        if (get(mark.target) == &patient) instance_destroy(mark);
    medic.dragging = medic.ambuTarget = nullptr;
}

bool crew_is_busy(const objVehiclePar& ambulance) {
    for (const objHuman& one : instances<objHuman>())
        if (get(one.returnVeh) == &ambulance && get(one.ambuTarget)) return true;
    return false;
}

}  // namespace

void ai_state_ambu(objHuman& medic) {
    objVehiclePar* ambulance = as<objVehiclePar>(get(medic.returnVeh));
    if (!ambulance) {  // lost: there is nothing left to do
        medic.dragging = medic.ambuTarget = nullptr;
        medic.aiState = AiState::wander;
        return;
    }
    objHuman* patient = get(medic.ambuTarget);
    if (!patient) medic.ambuTarget = patient = find_patient(medic, *ambulance);
    if (patient && medic.detour.hopeless()) return give_up(medic, *patient);
    if (patient)
        get(medic.dragging) == patient ? bring_in(medic, *patient, *ambulance) : fetch(medic, *patient);
    else
        return_to(medic, *ambulance, !crew_is_busy(*ambulance));
}

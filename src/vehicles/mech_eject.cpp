#include "vehicles/mech_eject.h"

#include "effects/blast_look.h"
#include "people/hand_over.h"
#include "players/hud.h"
#include "vehicles/mech.h"

objMechEject& eject_mech(GameObject& carrier, const MechRecord& mech) {
    auto& pod = instance_create<objMechEject>(carrier.x, carrier.y);
    pod.mechArray = mech;
    pod.looks = mech.looks;
    pod.player = mech.player;
    pod.team = mech.team;
    pod.face(carrier.chassiDir);
    update_targets(carrier, pod);
    give_to_player(pod.player, pod);
    return pod;
}

void objMechEject::create() {
    Faller::create();
    typeObj = TypeObj::mech;
    typePar = TypePar::solid;
    gravity = 0.2;
    fallsAt = 10;
    reach = 26;
    armTurn = 90;
    legRunXs1 = legRunXs2 = 1;
}

void objMechEject::face(double dir) {
    chassiDir = headDir = dir;
    legDir = dir + 180;
}

void objMechEject::feed_hud(PlayerHud& panel) {
    panel.hudHpP = mechArray.hp / MechRecord::full_hp;
    panel.hudEnergyP = panel.hudOverChargeP = 0;
}

void objMechEject::land(bool on_closed_ground) {
    if (!on_closed_ground) {
        release_mech(*this, mechArray, position());
        return;
    }
    for (const int way : {0, 120, 240}) ef_explode(position() + polar(16, way));
}

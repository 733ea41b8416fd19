#include "people/hand_over.h"

#include "economy/construction/placement.h"
#include "people/wanted.h"
#include "players/hud.h"
#include "quests/quests.h"
#include "vehicles/crew.h"
#include "world/players.h"

void update_targets(GameObject& old, GameObject& now) {
    const Ref<GameObject> from = old, to = now;
    for (objAllPar& one : instances<objAllPar>()) {
        Acting& acting = one.acting();
        if (acting.target == from) acting.target = to;
        if (acting.follow == from) acting.follow = to;
    }
    for (WantedEntry& entry : wanted().wanted)
        if (entry.player < 0 && entry.offender == from) entry.offender = to;
    construction_changes_owner(old, now);
    quests_change_body(old, now);
}

void give_to_player(int slot, GameObject& body) {
    if (slot < 0) return;
    players()[slot].obj = body;
    wanted_moves(slot, body);
    const Crew* crew = body.crew();
    hud()[slot].hudTypeG = crew                            ? crew->hudType
                           : body.typeObj == TypeObj::mech ? HudType::mech
                                                           : HudType::human;
}
